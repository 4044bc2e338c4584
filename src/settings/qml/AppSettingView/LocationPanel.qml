import QtQuick 2.15
import CustomUiComponent 1.0

// A folder, and the way to another one.
Column {
    required property QtObject setting

    spacing: 20

    SunkenFrame {
        width: parent.width
        height: Math.max(90, path.height + 24)

        PlainLabel {
            id: path
            x: 12
            y: 12
            width: parent.width - 2 * x
            font.pixelSize: 18
            lineHeight: 1.2
            text: setting.folderPath
            wrapMode: Text.WrapAnywhere
        }
    }
    BlueButton {
        anchors.right: parent.right
        width: 120
        height: 44
        text: "Change"
        onClicked: folders.propose(setting.folderUrl)
    }

    FolderDialog {
        id: folders
        onAccepted: setting.folderPath = chosen
    }
}
