import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0

GallerySection {
    title: "MENUS"

    CustomMenuBar {
        width: 760

        CustomMenu { title: "&File" }
        CustomMenu { title: "&About" }
    }
    Item {
        implicitWidth: 760
        implicitHeight: 130

        CustomMenu {
            closePolicy: Popup.NoAutoClose
            visible: true

            onOpened: currentIndex = 0

            Action { text: "Settings" }
            MenuSeparator {}
            Action { text: "Exit" }
        }
        CustomMenu {
            closePolicy: Popup.NoAutoClose
            visible: true
            x: 230

            Action { enabled: false; text: "Nelvar, version 1.0.0.0 (development)" }
            MenuSeparator {}
            Action { enabled: false; text: "Build 1" }
        }
        ContextMenu {
            closePolicy: Popup.NoAutoClose
            entries: ["View patient's data", "Edit patient's info", "Delete patient"]
            modal: false
            parent: menuPlace
            visible: true
        }
        Item { id: menuPlace; x: 540; width: 220; height: 130 }
    }
}
