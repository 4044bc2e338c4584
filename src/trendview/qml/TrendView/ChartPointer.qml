import QtQuick 2.15
import Charts 1.0

// What the mouse does on a chart: a click reads it, a drag takes it along, and with Ctrl a drag or the wheel zooms
// around the time under the pointer. Where the chart is being read, a drag reads on.
MouseArea {
    id: pointer

    required property QtObject axis
    required property QtObject readOut

    property real pressedX
    property real lastX
    property bool isDragged
    property bool isReading

    signal menuWanted(real x, real y, real ms) // at a point of the window

    function timeAt(x) {
        return axis.from + x / width * (axis.to - axis.from)
    }

    acceptedButtons: Qt.LeftButton | Qt.RightButton
    cursorShape: !pressed || !isDragged ? Qt.ArrowCursor : isReading ? Qt.SizeHorCursor : Qt.ClosedHandCursor
    preventStealing: true

    onPressed: {
        const lineX = (readOut.time - axis.from) / (axis.to - axis.from) * width
        isReading = readOut.isShown && Math.abs(mouse.x - lineX) < 8
        isDragged = false
        pressedX = lastX = mouse.x
    }
    onPositionChanged: {
        isDragged = isDragged || pressedButtons & Qt.LeftButton && Math.abs(mouse.x - pressedX) > 4
        if (!isDragged)
            return
        const step = mouse.x - lastX
        lastX = mouse.x
        if (isReading)
            readOut.show(timeAt(mouse.x), true)
        else if (mouse.modifiers & Qt.ControlModifier)
            axis.scaleAround(timeAt(pressedX), 2 ** (-step / 100))
        else
            axis.move(-step / width * (axis.to - axis.from))
    }
    onClicked: {
        if (isDragged)
            return
        const ms = timeAt(mouse.x)
        if (mouse.button === Qt.LeftButton) {
            readOut.show(ms, true)
        } else {
            const point = mapToItem(null, mouse.x, mouse.y)
            menuWanted(point.x, point.y, ms)
        }
    }

    ZoomWheel {
        anchors.fill: parent
        axis: pointer.axis
        modifiers: Qt.ControlModifier
    }
}
