import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// The menus of a window: give it CustomMenus.
T.MenuBar {
    id: bar

    implicitWidth: contentWidth + leftPadding + rightPadding
    implicitHeight: 26
    leftPadding: 4

    background: Rectangle { color: Color.menuBar }
    contentItem: Row {
        Repeater { model: bar.contentModel }
    }
    delegate: T.MenuBarItem {
        id: title

        // Qt keeps the title under the pointer lit when its menu closes, and then opens the next menu without a
        // click. No pointer is over what is hidden.
        function rest() {
            if (!highlighted || pressed || menu.visible)
                return
            visible = false
            menu.aboutToHide()
            visible = true
        }

        implicitWidth: implicitContentWidth + leftPadding + rightPadding
        implicitHeight: bar.availableHeight
        horizontalPadding: 12

        Accessible.name: text.replace("&", "")

        background: Rectangle {
            color: title.highlighted || title.down || title.hovered ? Color.facePrimary : Color.transparent
            radius: 3
        }
        contentItem: MnemonicLabel {
            font.pixelSize: 13
            text: title.text
        }

        Connections {
            target: title.menu
            function onClosed() { Qt.callLater(title.rest) } // when a click on the title has arrived there
        }
    }
}
