import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0
import Styling 1.0

// A range slider: a whole time axis in small, with a frame around the part in sight. Drag the frame or one of its
// edges. Children are drawn behind it, from one end of the axis to the other.
Item {
    id: slider

    property QtObject axis
    default property alias overview: chart.data

    readonly property real gripWidth: 17
    readonly property PlotScale plotScale: PlotScale {
        axis: slider.axis
        width: slider.width - 2 * slider.gripWidth
        from: axis.start
        to: axis.end
    }
    readonly property real inSightMs: axis.to - axis.from
    readonly property real leastMs: Math.min(2 * plotScale.msPerPixel, inSightMs) // to which an edge can narrow the frame

    // An edge pushes the other one.
    function moveStart(ms) {
        const from = Math.max(axis.start, Math.min(ms, axis.end - leastMs))
        axis.show(from, Math.max(axis.to, from + leastMs))
    }
    function moveEnd(ms) {
        const to = Math.min(axis.end, Math.max(ms, axis.start + leastMs))
        axis.show(Math.min(axis.from, to - leastMs), to)
    }

    component Grip: TimeHandle {
        height: slider.height - 4
        msPerPixel: slider.plotScale.msPerPixel
        opacity: enabled ? 1 : 0.4
        stepMs: slider.inSightMs / 20
        width: slider.gripWidth
        y: 2
        onGrabbed: forceActiveFocus(Qt.MouseFocusReason)

        FocusRing { anchors.margins: -2 }
    }

    implicitHeight: 50

    Rectangle {
        id: chart
        anchors { fill: parent; leftMargin: slider.gripWidth; rightMargin: slider.gripWidth }
        color: Color.chart
    }
    Rectangle {
        color: Color.outOfSight
        height: parent.height
        width: start.x + start.width
    }
    Rectangle {
        anchors.right: parent.right
        color: Color.outOfSight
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

        Keys.onLeftPressed: slider.axis.move(-slider.inSightMs / 10)
        Keys.onRightPressed: slider.axis.move(slider.inSightMs / 10)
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
        TimeDrag {
            anchors.fill: parent
            cursorShape: pressed ? Qt.ClosedHandCursor : Qt.OpenHandCursor
            msPerPixel: slider.plotScale.msPerPixel
            time: slider.axis.from
            onPressed: {
                frame.forceActiveFocus(Qt.MouseFocusReason)
                // Beside the frame a press brings it there.
                const ms = slider.plotScale.timeAt(mouse.x - slider.gripWidth)
                if (ms >= slider.axis.from && ms <= slider.axis.to)
                    return
                frame.move(ms - slider.inSightMs / 2)
                grabbedMs = slider.axis.from - pointedMs(mouse)
            }
            onMoved: frame.move(ms)
        }
    }

    Grip {
        id: start
        name: "Start of the time in sight"
        time: slider.axis.from
        x: slider.plotScale.placeOf(time)
        onMoved: slider.moveStart(ms)
    }
    Grip {
        id: end
        name: "End of the time in sight"
        time: slider.axis.to
        x: slider.gripWidth + slider.plotScale.placeOf(time)
        onMoved: slider.moveEnd(ms)
    }
}
