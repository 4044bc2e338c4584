import QtQuick 2.15

// A message, or a question that can be cancelled.
PanelPopup {
    id: popup

    property alias type: message.type
    property alias titleText: message.titleText
    property alias contentText: message.contentText
    property alias needAnswer: message.needAnswer

    contentItem: MessageItem {
        id: message
        needAnswer: true
        onAccepted: popup.accepted()
        onRejected: popup.rejected()
    }
}
