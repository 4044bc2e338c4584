import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0
import Styling 1.0

// The range of a chart, beside its Y axis. Closing it applies what it shows.
T.Popup {
    id: popup

    required property QtObject charts // a ChannelCharts
    required property int index

    closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnReleaseOutside // not by the second press of a double click
    dim: false
    focus: true
    height: 350
    margins: 10 // from the window's edges
    modal: true
    padding: 16
    width: 236
    x: 40
    y: parent ? (parent.height - height) / 2 : 0

    // No bindings: once closed, it may outlive the charts.
    Component.onCompleted: {
        const range = charts.yRangeOf(index)
        mark.color = range.color
        name.text = range.name
        slider.decimals = range.decimals
        slider.from = range.lowest
        slider.to = range.highest
        slider.minValue = range.low
        slider.maxValue = range.high
    }
    onClosed: charts.setYRange(index, slider.minValue, slider.maxValue)

    background: Panel {}
    contentItem: Item {
        Rectangle {
            id: mark
            width: 4
            height: heading.height
            radius: 2
        }
        Column {
            id: heading
            x: 12
            spacing: 4

            PlainLabel {
                id: name
                face: Typeface.bold
            }
            PlainLabel {
                color: Color.caption
                text: "y-Axis"
            }
        }
        VerticalSlider {
            id: slider
            anchors { top: heading.bottom; topMargin: 12; bottom: parent.bottom; horizontalCenter: parent.horizontalCenter }
        }
    }
}
