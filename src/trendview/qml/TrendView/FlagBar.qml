import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// A flag for each time with manual events, along the time axis. A press reads the charts there. Without flags the
// charts have its place, and only an event that is chosen in the list shows its own.
Item {
    id: bar

    required property QtObject trendViewModel
    required property PlotScale plotScale

    readonly property QtObject events: trendViewModel.events
    readonly property QtObject readOut: trendViewModel.readOut
    readonly property bool areShown: events.areLinesShown

    Item {
        id: flags
        anchors.fill: parent
        clip: true

        Repeater {
            model: bar.events.flags

            Glyph {
                readonly property bool isChosen: time === bar.events.chosenFlag
                readonly property real ms: time
                readonly property real poleX: bar.plotScale.placeOf(time)

                x: poleX - 0.16 * width
                anchors.verticalCenter: parent.verticalCenter
                color: isUserAdded ? Color.lightBlue : Color.white
                opacity: isChosen || !bar.events.hasChosen ? 1 : 0.2
                size: isChosen ? 20 : 16
                source: Icons.flagOn
                z: isChosen ? 1 : 0
                transform: Scale { // at the end of the axis it flies to the left
                    origin.x: poleX - x
                    xScale: x + width > bar.width ? -1 : 1
                }
                visible: (bar.areShown || isChosen) && bar.plotScale.shows(time)

                Accessible.name: label
                Accessible.role: Accessible.Graphic
            }
        }
    }
    MouseArea {
        anchors.fill: parent
        enabled: bar.areShown
        onPressed: read(mouse.x)
        onPositionChanged: read(mouse.x)

        function read(x) {
            const flag = flags.childAt(x, height / 2) // wherever it is touched, its event is meant
            bar.readOut.show(flag ? flag.ms : bar.plotScale.timeAt(x))
        }
    }

    Rectangle {
        readonly property var labels: visible ? bar.events.manualEventsAt(bar.readOut.time) : []

        x: Math.max(0, Math.min(bar.plotScale.placeOf(bar.readOut.time) - width / 2, bar.width - width))
        anchors.bottom: parent.bottom // several lines reach over the charts
        width: text.width + 10
        height: Math.max(text.height, 0.8 * bar.height)
        border { width: 1; color: Color.highlightingBlue }
        color: Color.chart
        visible: bar.areShown && bar.readOut.isShown

        PlainLabel {
            id: text
            anchors.centerIn: parent
            text: (bar.readOut.isOnChart ? parent.labels.slice(0, 1) : parent.labels).join("\n") || "-"
        }
    }
}
