import QtQuick 2.15
import ConnectionConfigView 1.0
import CustomUiComponent 1.0

// Where the user says which instrument to download from, and how to reach it.
FocusScope {
    id: view

    property bool localImportEnabled // from a folder: nobody switches it on yet

    signal importFromInstrument()
    signal importFromFolder(string folder)
    signal cancelImport()

    ScrollArea {
        anchors.fill: parent
        contentHeight: connection.height + 2 * connection.y

        ConnectionConfigView {
            id: connection
            width: Math.min(implicitWidth, view.width - 20)
            x: (view.width - width) / 2
            y: Math.max(8, (view.height - height) / 3)
            compact: view.height < 580
            focus: true
            localImportEnabled: view.localImportEnabled
            onCancel: view.cancelImport()
            onImportFromInstrument: view.importFromInstrument()
            onImportFromFolder: view.importFromFolder(folder)
        }
    }
}
