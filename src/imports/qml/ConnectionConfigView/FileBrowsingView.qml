import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A folder that holds what was downloaded before.
Item {
    id: panel

    required property QtObject connection

    PlainLabel { y: 2; color: Color.caption; font.pixelSize: 12; text: "DIRECTORY:" }
    CopyableText {
        y: 22
        width: 300
        height: 64
        caption: "DIRECTORY:"
        text: panel.connection.folderPath
    }
    BlueButton {
        y: 98
        width: 138
        height: 38
        font.pixelSize: 14
        text: "Browse"
        onClicked: folders.propose(panel.connection.folderUrl)
    }

    FolderDialog {
        id: folders
        onAccepted: panel.connection.folderUrl = chosen
    }
}
