import QtQuick 2.15
import QtQml.Models 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// The menu of a right click. Place it and open it: where there is no room, it turns up or left.
CustomMenu {
    id: menu

    property var entries: [] // texts

    signal chosen(int place)

    function withRoom(start, length, end) {
        return start + length > end ? Math.max(0, Math.min(start, end) - length) : start
    }

    dim: false
    margins: -1 // with any other, Qt moves the menu before it can turn
    modal: true
    parent: T.Overlay.overlay

    onOpened: {
        x = withRoom(x, implicitWidth, parent.width)
        y = withRoom(y, implicitHeight, parent.height)
    }

    Instantiator {
        delegate: CustomMenuItem {
            text: modelData

            onTriggered: {
                menu.close()
                menu.chosen(index)
            }

            Rectangle {
                anchors { top: parent.top; horizontalCenter: parent.horizontalCenter }
                color: Color.separator
                height: 1
                visible: index > 0
                width: parent.availableWidth
            }
        }
        model: menu.entries

        onObjectAdded: menu.insertItem(index, object)
        onObjectRemoved: menu.removeItem(object)
    }
}
