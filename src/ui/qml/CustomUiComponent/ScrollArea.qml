import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15

// Scrolls what is put into it up and down, and brings into sight what the Tab key reaches.
Flickable {
    id: view

    property alias isRead: scrollBar.isTabStop // nothing in it takes the focus
    readonly property Item focused: Window.activeFocusItem

    function showFocused() {
        const tabbed = focused && [Qt.TabFocusReason, Qt.BacktabFocusReason].includes(focused.focusReason)
        let ancestor = tabbed ? focused : null
        while (ancestor && ancestor !== contentItem)
            ancestor = ancestor.parent
        if (!ancestor)
            return
        const top = contentItem.mapFromItem(focused, 0, 0).y
        const shown = Math.min(top, Math.max(contentY, top + focused.height - height))
        contentY = Math.max(0, Math.min(shown, contentHeight - height)) // what lies in a list may be far outside
    }

    boundsBehavior: Flickable.StopAtBounds
    clip: true
    contentHeight: contentItem.childrenRect.height
    flickableDirection: Flickable.VerticalFlick

    ScrollBar.vertical: CustomScrollBar { id: scrollBar }

    onFocusedChanged: Qt.callLater(showFocused) // the reason of the focus is known by then
}
