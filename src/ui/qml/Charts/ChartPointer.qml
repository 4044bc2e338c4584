import QtQuick 2.15

// What the mouse does on a chart: a click reads it, a drag takes it along, and with Ctrl a drag or the wheel zooms
// around the time under the pointer. Where the chart is being read, a drag reads on.
MouseArea {
    id: pointer

    required property PlotScale plotScale
    property real readTime: NaN // at which a read-out can be grabbed

    property real pressedX
    property real lastX
    property bool isDragged
    property bool isReading

    signal read(real ms)
    signal menuWanted(real x, real y, real ms) // at a point of the window

    acceptedButtons: Qt.LeftButton | Qt.RightButton
    cursorShape: !pressed || !isDragged ? Qt.ArrowCursor : isReading ? Qt.SizeHorCursor : Qt.ClosedHandCursor
    preventStealing: true

    onPressed: {
        isReading = Math.abs(mouse.x - plotScale.placeOf(readTime)) < 8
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
            read(plotScale.timeAt(mouse.x))
        else if (mouse.modifiers & Qt.ControlModifier)
            plotScale.axis.scaleAround(plotScale.timeAt(pressedX), 2 ** (-step / 100))
        else
            plotScale.axis.move(-step * plotScale.msPerPixel)
    }
    onClicked: {
        if (isDragged)
            return
        const ms = plotScale.timeAt(mouse.x)
        if (mouse.button === Qt.LeftButton) {
            read(ms)
        } else {
            const point = mapToItem(null, mouse.x, mouse.y)
            menuWanted(point.x, point.y, ms)
        }
    }

    ZoomWheel {
        anchors.fill: parent
        modifiers: Qt.ControlModifier
        plotScale: pointer.plotScale
    }
}
