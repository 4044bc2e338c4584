import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// An entry of a CustomMenu, which makes one for each of its Actions.
T.MenuItem {
    id: item

    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: 36
    horizontalPadding: 21

    Accessible.name: text.replace("&", "")

    background: Rectangle {
        color: item.highlighted ? Color.facePrimary : Color.transparent
        radius: 3
    }
    contentItem: MnemonicLabel { text: item.text }
}
