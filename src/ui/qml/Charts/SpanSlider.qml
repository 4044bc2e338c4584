import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0
import Styling 1.0

// A whole time axis in small, with a frame around the part in sight: drag the frame or one of its edges. Children
// are drawn behind it, from one end of the axis to the other.
Item {
    id: slider

    property QtObject axis
    default property alias overview: chart.data

    readonly property real gripWidth: 17
    readonly property real pixelMs: (axis.end - axis.start) / Math.max(1, width - 2 * gripWidth)
    readonly property real leastMs: Math.min(2 * pixelMs, axis.to - axis.from) // to which an edge can narrow the frame

    // An edge pushes the other one.
    function moveStart(ms) {
        const from = Math.max(axis.start, Math.min(ms, axis.end - leastMs))
        axis.show(from, Math.max(axis.to, from + leastMs))
    }
    function moveEnd(ms) {
        const to = Math.min(axis.end, Math.max(ms, axis.start + leastMs))
        axis.show(Math.min(axis.from, to - leastMs), to)
    }

    // Follows the pointer with what it took hold of.
    component Handle: MouseArea {
        property real time // of what is dragged
        property real grabbedMs

        signal dragged(real ms)

        function pointedMs(mouse) { return mapToItem(slider, mouse.x, 0).x * slider.pixelMs }

        anchors.fill: parent
        preventStealing: true

        onPressed: {
            parent.forceActiveFocus(Qt.MouseFocusReason)
            grabbedMs = time - pointedMs(mouse)
        }
        onPositionChanged: dragged(grabbedMs + pointedMs(mouse))
    }

    component Grip: T.Control {
        id: grip

        property string name
        property real time

        signal dragged(real ms)

        focusPolicy: Qt.StrongFocus
        height: slider.height - 4
        hoverEnabled: true
        opacity: enabled ? 1 : 0.4
        width: slider.gripWidth
        y: 2

        Accessible.name: name
        Accessible.role: Accessible.Slider

        Keys.onLeftPressed: dragged(time - (slider.axis.to - slider.axis.from) / 20)
        Keys.onRightPressed: dragged(time + (slider.axis.to - slider.axis.from) / 20)

        background: Rectangle {
            border { width: 1; color: Qt.tint(color, Color.edgeTint) }
            color: grip.hovered || handle.pressed ? Qt.tint(Color.faceQuiet, Color.hoveredTint) : Color.faceQuiet
            radius: 4

            Row {
                anchors.centerIn: parent
                spacing: 3
                Repeater {
                    model: 2
                    Rectangle { color: Color.caption; height: 14; width: 1 }
                }
            }
            FocusRing { anchors.margins: -2; target: grip }
        }

        Handle {
            id: handle
            cursorShape: Qt.SizeHorCursor
            time: grip.time
            onDragged: grip.dragged(ms)
        }
    }

    implicitHeight: 50

    Rectangle {
        id: chart
        anchors { fill: parent; leftMargin: slider.gripWidth; rightMargin: slider.gripWidth }
        color: "black"
    }
    Rectangle {
        color: "#B3000000"
        height: parent.height
        width: start.x + start.width
    }
    Rectangle {
        anchors.right: parent.right
        color: "#B3000000"
        height: parent.height
        width: parent.width - end.x
    }

    T.Control {
        id: frame

        function move(ms) { slider.axis.move(ms - slider.axis.from) }

        anchors.fill: parent
        focusPolicy: Qt.StrongFocus

        Accessible.name: "Time in sight"
        Accessible.role: Accessible.Slider

        Keys.onLeftPressed: slider.axis.move((slider.axis.from - slider.axis.to) / 10)
        Keys.onRightPressed: slider.axis.move((slider.axis.to - slider.axis.from) / 10)
        Keys.onPressed: {
            event.accepted = event.key === Qt.Key_Home || event.key === Qt.Key_End
            if (event.accepted)
                move(event.key === Qt.Key_Home ? slider.axis.start : slider.axis.end)
        }

        Rectangle {
            border { width: frame.visualFocus ? 2 : 1; color: frame.visualFocus ? Color.focus : Color.fieldLine }
            color: Color.transparent
            height: parent.height
            width: end.x - x
            x: start.x + start.width
        }
        Handle {
            cursorShape: Qt.OpenHandCursor
            time: slider.axis.from
            onPressed: {
                // Beside the frame a press brings it there.
                const ms = slider.axis.start + pointedMs(mouse) - slider.gripWidth * slider.pixelMs
                if (ms < slider.axis.from || ms > slider.axis.to)
                    frame.move(ms - (slider.axis.to - slider.axis.from) / 2)
                grabbedMs = slider.axis.from - pointedMs(mouse)
            }
            onDragged: frame.move(ms)
        }
    }

    Grip {
        id: start
        name: "Start of the time in sight"
        time: slider.axis.from
        x: (slider.axis.from - slider.axis.start) / slider.pixelMs
        onDragged: slider.moveStart(ms)
    }
    Grip {
        id: end
        name: "End of the time in sight"
        time: slider.axis.to
        x: slider.gripWidth + (slider.axis.to - slider.axis.start) / slider.pixelMs
        onDragged: slider.moveEnd(ms)
    }
}
