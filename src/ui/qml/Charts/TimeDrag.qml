import QtQuick 2.15

// Moves a time along its axis with the mouse. It may lie in what it moves.
MouseArea {
    property real time
    property real msPerPixel
    property real grabbedMs

    signal moved(real ms)

    function pointedMs(mouse) {
        return mapToItem(null, mouse.x, 0).x * msPerPixel
    }

    cursorShape: Qt.SizeHorCursor
    hoverEnabled: true
    preventStealing: true

    onPressed: grabbedMs = time - pointedMs(mouse)
    onPositionChanged: if (pressed) moved(grabbedMs + pointedMs(mouse))
}
