import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A text at a time of a plot, whose ends it never leaves.
Rectangle {
    id: box

    property PlotScale plotScale
    property real time
    property string text

    readonly property real middle: plotScale.placeOf(time)

    border { width: 1; color: Color.readOut }
    color: Color.chart
    height: label.height + 6
    width: label.width + 10
    visible: text
    x: Math.round(Math.max(0, Math.min(middle - width / 2, plotScale.width - width)))

    PlainLabel {
        id: label
        anchors.centerIn: parent
        text: box.text
    }
}
