import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0

// Follows a job to its outcome. There is nothing to press while the job runs; every outcome brings an OK.
PanelPopup {
    id: dialog

    required property QtObject progressModel
    property string text: "Importing Data"

    property bool running: true
    property bool ranged: true // the job tells how far it is
    property var resultText // undefined: what the model describes stands

    signal accepted() // a success
    signal rejected()

    function setupResultScreen(title, text, type) {
        message.titleText = title
        message.type = type
        resultText = text
        running = false
    }

    contentItem: MessageItem {
        id: message
        answerable: !dialog.running
        contentText: dialog.resultText ?? dialog.progressModel.progressDescription
        titleText: dialog.text
        onAccepted: type === MessageOverlayType.Success ? dialog.accepted() : dialog.rejected()

        CustomBusyIndicator {
            visible: dialog.running && !dialog.ranged
        }
        CustomProgressBar {
            implicitWidth: 500
            value: dialog.progressModel.value
            visible: dialog.running && dialog.ranged
            PlainLabel {
                anchors { left: parent.right; leftMargin: 16; verticalCenter: parent.verticalCenter }
                font.pixelSize: 20
                text: `${dialog.progressModel.value} %`
            }
        }
    }

    Connections {
        target: dialog.progressModel

        function onTitleChanged(text) {
            message.titleText = text
        }
        function onLoadStarted() {
            dialog.ranged = false
        }
        function onReadSuccess() {
            dialog.setupResultScreen("Import Successful", target.statusDescription,
                                     MessageOverlayType.Success)
        }
        function onTransferFailed() {
            if (dialog.ranged)
                onTransferCanceled()
            else
                dialog.setupResultScreen("Import Failed", target.statusDescription,
                                         MessageOverlayType.Fail)
        }
        function onTransferCanceled() {
            dialog.setupResultScreen("ERROR", target.statusDescription, MessageOverlayType.Caution)
        }
        function onLoadSuccess() {
            dialog.setupResultScreen("Successful", undefined, MessageOverlayType.Success)
        }
        function onLoadFailed() {
            dialog.setupResultScreen("Failed", undefined, MessageOverlayType.Fail)
        }
        // An outcome stays until it has been read.
        function onClose() {
            if (dialog.running)
                dialog.rejected()
        }
    }
}
