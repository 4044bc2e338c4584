import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The ticks below a plot with their times and dates.
Item {
    id: strip

    required property PlotScale plotScale
    property int fewestTicks: 7

    readonly property var ticks: plotScale.axis.ticks(plotScale.from, plotScale.to, width, fewestTicks)
    readonly property Item first: marks.count ? marks.itemAt(0) : null

    implicitHeight: 40
    implicitWidth: plotScale.width

    // Ends at its tick; the first one begins there, and what would touch it is left out.
    component TickText: PlainLabel {
        property Item owner
        property real firstEnd

        rightPadding: 3
        visible: owner === strip.first || owner.x - width >= firstEnd + 4
        x: owner === strip.first ? 3 : -width
    }

    Repeater {
        id: marks
        model: strip.ticks.length

        Item {
            id: mark

            readonly property var tick: strip.ticks[index] || {x: 0, isTall: false, time: "", date: ""}
            readonly property real timeEnd: time.x + time.width
            readonly property real dateEnd: date.x + date.width

            x: Math.round(Math.min(tick.x, strip.width - line.width))

            Rectangle {
                id: line
                color: Color.chartLine
                height: mark.tick.isTall ? 10 : 5
                width: 1
            }
            TickText {
                id: time
                y: 7
                color: Color.tickTime
                firstEnd: strip.first ? strip.first.timeEnd : 0
                owner: mark
                text: mark.tick.time
            }
            TickText {
                id: date
                y: time.y + time.height
                color: Color.chartText
                firstEnd: strip.first ? strip.first.dateEnd : 0
                font.pixelSize: 12
                owner: mark
                text: mark.tick.date
            }
        }
    }
}
