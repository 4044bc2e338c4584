import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Lies over the left edge of a chart and names its highest, middle and lowest value. It can be clicked while it is
// enabled.
PushButton {
    id: axis

    property string high
    property string middle
    property string low
    property color textColor: Color.chartText
    property int textSize: 12
    property bool isTextBeside // right of the grey strip, in large letters

    property string toolTipText: "Y-axis range" // only spoken

    component Tick: Rectangle {
        width: 10
        height: 2
        color: Color.chartText
    }
    component Value: PlainLabel {
        color: axis.textColor
        face: axis.isTextBeside ? Typeface.bold : Typeface.regular
        font.pixelSize: axis.textSize
        style: Text.Outline // legible where a line of the chart runs behind it
        styleColor: Color.chart
        x: axis.isTextBeside ? 20 : 3
        width: axis.isTextBeside ? implicitWidth : parent.width - x
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 9
        verticalAlignment: Text.AlignVCenter

        Accessible.ignored: true
    }

    implicitWidth: 32

    background: Rectangle {
        color: axis.hovered && axis.enabled ? Color.valueAxisHovered : Color.valueAxis

        FocusRing { anchors.margins: 0; target: axis }
    }
    contentItem: Item {
        Tick { anchors.verticalCenter: parent.top }
        Tick { anchors.verticalCenter: parent.verticalCenter; width: 5 }
        Tick { anchors.verticalCenter: parent.bottom }

        Value { text: axis.high; y: axis.isTextBeside ? 0 : 3 }
        Value { anchors.verticalCenter: parent.verticalCenter; text: axis.middle; x: axis.isTextBeside ? 15 : 8 }
        Value { anchors { bottom: parent.bottom; bottomMargin: axis.isTextBeside ? 0 : 3 } text: axis.low }
    }
}
