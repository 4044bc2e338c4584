import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// The time axis, the overview of the whole recording with the part in sight, the zoom, and the charts that were
// put aside.
Item {
    id: bar

    required property QtObject trendViewModel
    required property PlotScale plotScale

    readonly property QtObject axis: trendViewModel.timeAxis
    readonly property QtObject events: trendViewModel.events
    readonly property QtObject readOut: trendViewModel.readOut
    readonly property alias eventListButton: eventListButton
    readonly property bool isEndCovered: events.isListOpen // all that stands beside the time axis

    enabled: !trendViewModel.editing.isOpen // else it rests
    implicitHeight: 96

    Rectangle {
        color: Color.timeBar
        height: 40
        width: parent.width

        Rectangle {
            color: Color.chartLine
            height: 1
            width: parent.width
        }
        TimeTicks {
            plotScale: bar.plotScale

            MouseArea {
                function read(mouse) { bar.readOut.show(bar.plotScale.timeAt(mouse.x)) }

                anchors.fill: parent
                onPressed: read(mouse)
                onPositionChanged: read(mouse)
            }
            ReadOutBox {
                plotScale: bar.plotScale
                text: bar.readOut.timeText
                time: bar.readOut.time
            }
        }
        ZoomControl {
            anchors { left: parent.left; leftMargin: bar.plotScale.width + 20; verticalCenter: parent.verticalCenter }
            axis: bar.axis
            enabled: !bar.isEndCovered
        }
        Row {
            anchors { right: parent.right; rightMargin: 10; verticalCenter: parent.verticalCenter }
            enabled: !bar.isEndCovered
            spacing: 8

            GlyphButton {
                icon.source: bar.events.areLinesShown ? Icons.flagOn : Icons.flagOff
                toolTipText: bar.events.areLinesShown ? "Events Off" : "Events Show"
                onClicked: bar.events.areLinesShown = !bar.events.areLinesShown
            }
            GlyphButton {
                id: eventListButton
                icon.source: Icons.eventList
                toolTipText: "Events"
                onClicked: bar.events.isListOpen = !bar.events.isListOpen
            }
        }
    }

    SpanSlider {
        id: slider
        anchors.bottom: parent.bottom
        axis: bar.axis
        width: bar.plotScale.width

        Item {
            readonly property real room: 5 // for whole dots

            anchors { fill: parent; topMargin: room; bottomMargin: room }

            Repeater {
                model: bar.trendViewModel.charts

                PlotLines {
                    plotScale: slider.plotScale
                    room: parent.room
                    lowest: model.low
                    highest: model.high
                    series: model.overview
                }
            }
        }
    }
    ZoomWheel {
        height: parent.height
        plotScale: bar.plotScale
    }

    ChartsAside {
        anchors { left: parent.left; leftMargin: bar.plotScale.width + 12; right: parent.right; bottom: parent.bottom }
        charts: bar.trendViewModel.charts
        enabled: !bar.isEndCovered
        height: 55
    }
}
