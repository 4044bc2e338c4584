import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// A list of Actions and MenuSeparators that opens from a menu bar. It is as wide as its longest entry needs.
T.Menu {
    id: menu

    // Known before the list is laid out, so that a menu can be placed when it opens.
    readonly property size entriesSize: {
        let [width, height] = [0, 0]
        for (let i = 0; i < count; ++i) {
            width = Math.max(width, itemAt(i).implicitWidth)
            height += itemAt(i).implicitHeight
        }
        return Qt.size(width, height)
    }

    implicitWidth: Math.max(210, entriesSize.width + leftPadding + rightPadding)
    implicitHeight: entriesSize.height + topPadding + bottomPadding
    margins: 4
    padding: 4

    background: Rectangle {
        border { width: 1; color: Color.separator }
        color: Color.list
        radius: 5
    }
    contentItem: ListView {
        clip: true
        currentIndex: menu.currentIndex
        focus: true // else it has none of the keys until the menu was opened before
        implicitHeight: menu.entriesSize.height
        interactive: contentHeight > height
        model: menu.contentModel

        // Qt wants Alt with the underlined letter, also while the menu is open.
        Keys.onPressed: {
            for (let i = 0; i < menu.count; ++i) {
                const item = menu.itemAt(i)
                if (item.enabled && item.action && event.text
                    && item.text.toLowerCase().includes("&" + event.text.toLowerCase())) {
                    event.accepted = true
                    menu.dismiss()
                    item.action.trigger(item)
                    return
                }
            }
        }
    }
    delegate: CustomMenuItem {}
}
