import QtQuick 2.15

// Moves one end of the selection with the mouse, which keeps its distance from it.
MouseArea {
    required property Item surface
    required property real edge

    property real distance

    signal moved(real ms)

    cursorShape: Qt.SizeHorCursor
    hoverEnabled: true
    preventStealing: true

    onPressed: distance = mapToItem(surface, mouse.x, 0).x - edge
    onPositionChanged: if (pressed) moved(surface.timeAt(mapToItem(surface, mouse.x, 0).x - distance))
}
