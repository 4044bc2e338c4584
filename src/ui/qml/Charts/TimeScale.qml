import QtQuick 2.15
import CustomUiComponent 1.0

// The ticks of a time axis with their times and dates.
Item {
    id: strip

    property QtObject axis
    property int fewestTicks: 7

    readonly property var ticks: axis.ticks(axis.from, axis.to, width, fewestTicks)

    implicitHeight: 40

    Repeater {
        model: strip.ticks.length

        Item {
            id: mark

            readonly property var tick: strip.ticks[index] || {x: 0, isTall: false, time: "", date: ""}

            x: Math.round(Math.min(tick.x, strip.width - line.width))

            Rectangle {
                id: line
                color: "#4F4F4F"
                height: mark.tick.isTall ? 10 : 5
                width: 1
            }
            Column { // ends at its tick; the first one begins there
                x: index === 0 ? 3 : -width
                y: 7

                PlainLabel {
                    anchors.right: index === 0 ? undefined : parent.right
                    color: "#B2B2B2"
                    text: mark.tick.time
                    rightPadding: 3
                }
                PlainLabel {
                    anchors.right: index === 0 ? undefined : parent.right
                    color: "#8C8C8C"
                    font.pixelSize: 12
                    text: mark.tick.date
                    rightPadding: 3
                }
            }
        }
    }
}
