import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The ticks below a plot with their times and dates.
Item {
    id: strip

    required property PlotScale plotScale

    readonly property var ticks: plotScale.ticks
    readonly property Item first: marks.count ? marks.itemAt(0) : null
    readonly property Item last: marks.count ? marks.itemAt(ticks.length - 1) : null

    implicitHeight: 40
    implicitWidth: plotScale.width

    // Ends at its tick; the first one begins there. What would touch that one or the last one is left out.
    component TickText: PlainLabel {
        property Item owner
        property real firstEnd
        property real lastStart

        rightPadding: 3
        visible: owner === strip.first
                 || owner.x - width >= firstEnd + 4 && (owner === strip.last || owner.x <= lastStart - 4)
        x: owner === strip.first ? 3 : -width
    }

    Repeater {
        id: marks
        model: strip.plotScale.mostTicks

        Item {
            id: mark

            readonly property var tick: strip.ticks[index] || {ms: 0, isTall: false, time: "", date: ""}
            readonly property real timeStart: x + time.x
            readonly property real timeEnd: timeStart + time.width
            readonly property real dateStart: x + date.x
            readonly property real dateEnd: dateStart + date.width

            x: Math.round(Math.min(strip.plotScale.placeOf(tick.ms), strip.width - line.width))
            visible: index < strip.ticks.length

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
                lastStart: strip.last ? strip.last.timeStart : 0
                owner: mark
                text: mark.tick.time
            }
            TickText {
                id: date
                y: time.y + time.height
                color: Color.chartText
                firstEnd: strip.first ? strip.first.dateEnd : 0
                lastStart: strip.last ? strip.last.dateStart : 0
                font.pixelSize: 12
                owner: mark
                text: mark.tick.date
            }
        }
    }
}
