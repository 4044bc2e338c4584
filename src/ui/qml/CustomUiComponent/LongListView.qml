import QtQuick 2.15

// A list in which Page Up and Page Down lead on by as many rows as are in sight, Home and End to its ends.
ListView {
    id: list

    function step(key) {
        const page = currentItem ? Math.max(1, Math.floor(height / currentItem.height) - 1) : 1
        switch (key) {
        case Qt.Key_PageUp:
            return -page
        case Qt.Key_PageDown:
            return page
        case Qt.Key_Home:
            return -count
        case Qt.Key_End:
            return count
        default:
            return 0
        }
    }
    function fetchAll() {} // for a list that comes page by page
    function toTop() {
        currentIndex = 0
        positionViewAtBeginning()
    }
    function focusRow() { // from the field above it
        if (!count)
            return
        currentIndex = Math.max(0, currentIndex)
        currentItem.forceActiveFocus(Qt.TabFocusReason)
    }
    function showRowAtTop() { // Qt leaves it out after a long way, until the list moves
        contentY -= 1
        forceLayout()
        contentY += 1
    }

    boundsBehavior: Flickable.StopAtBounds
    clip: true
    highlightMoveDuration: 0 // else the list falls behind a key that is held down

    Keys.onPressed: {
        if (event.key === Qt.Key_End)
            fetchAll()
        const by = step(event.key)
        if (!by || !count)
            return
        currentIndex = Math.max(0, Math.min(currentIndex + by, count - 1))
        if (event.key === Qt.Key_End)
            Qt.callLater(showRowAtTop)
        event.accepted = true
    }
}
