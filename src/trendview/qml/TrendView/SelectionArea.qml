import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// Lies over the charts: here the user drags over a stretch of time, then moves its ends.
Item {
    id: area

    required property QtObject editing // a TrendEditing
    required property PlotScale plotScale
    required property string preview // what would become of the selection: "crop", "cut" or nothing

    readonly property real start: plotScale.placeOf(editing.selectionStart)
    readonly property real end: plotScale.placeOf(editing.selectionEnd)

    function takeFocus() {
        trend.forceActiveFocus()
    }

    component CrossedOut: Rectangle {
        id: crossedOut

        readonly property real angle: Math.atan2(height, width) * 180 / Math.PI

        clip: true
        color: Color.removedTime
        height: area.height

        Repeater {
            model: [crossedOut.angle, -crossedOut.angle]

            Rectangle {
                anchors.centerIn: parent
                width: Math.hypot(crossedOut.width, crossedOut.height)
                height: 1
                antialiasing: true
                color: Color.white
                rotation: modelData
            }
        }
    }

    component Handle: TimeHandle {
        anchors.verticalCenter: parent.verticalCenter
        height: Math.min(55, area.height)
        hoveredColor: Color.facePrimary
        lineColor: Color.white
        lineHeight: 20
        msPerPixel: area.plotScale.msPerPixel
        opacity: area.preview ? 0 : 1 // and in reach of the keyboard
        stepMs: Math.max(2000, msPerPixel)
        wheelEnabled: false
        width: 25

        FocusRing {}
    }

    T.Control {
        id: trend

        anchors.fill: parent
        focusPolicy: Qt.StrongFocus
        wheelEnabled: false // it turns the charts

        Accessible.description: "Space selects all that is in sight."
        Accessible.name: "Trend"
        Accessible.role: Accessible.Graphic

        Keys.onSpacePressed: area.editing.select(area.plotScale.from, area.plotScale.to)

        MouseArea {
            property real anchor
            property bool isSelecting

            anchors.fill: parent
            cursorShape: Qt.IBeamCursor
            preventStealing: true

            onPressed: {
                trend.forceActiveFocus(Qt.MouseFocusReason)
                anchor = mouse.x
                isSelecting = false
            }
            onPositionChanged: {
                isSelecting = isSelecting || Math.abs(mouse.x - anchor) > 3
                if (isSelecting)
                    area.editing.select(area.plotScale.timeAt(anchor), area.plotScale.timeAt(mouse.x))
            }
            onReleased: {
                const isBeside = mouse.x < area.start || mouse.x > area.end
                if (!isSelecting && isBeside)
                    area.editing.clearSelection()
            }
        }
        FocusRing {
            anchors.margins: 1
            radius: 0
            target: trend
        }
    }

    Item {
        anchors.fill: parent
        visible: area.editing.hasSelection

        Rectangle {
            x: area.start
            width: area.end - area.start
            height: parent.height
            color: Color.selectedTime
            visible: !area.preview
        }
        CrossedOut {
            x: area.plotScale.valuesWidth
            width: area.start - x
            visible: area.preview === "crop"
        }
        CrossedOut {
            x: area.end
            width: area.width - area.end
            visible: area.preview === "crop"
        }
        CrossedOut {
            x: area.start
            width: area.end - area.start
            visible: area.preview === "cut"
        }
        Repeater {
            model: 2
            Rectangle { x: index ? area.end : area.start; width: 1; height: area.height; color: Color.lightBlue }
        }
        Handle {
            x: area.start > width ? area.start - width : area.start
            name: "Start of the selection"
            time: area.editing.selectionStart
            onMoved: area.editing.moveStart(ms)
        }
        Handle {
            x: area.end
            name: "End of the selection"
            time: area.editing.selectionEnd
            onMoved: area.editing.moveEnd(ms)
        }
    }
}
