import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// Covers the window, or the item it is given as parent, while something is worked out. What lies below takes
// neither clicks nor keys.
T.Popup {
    id: popup

    property string titleText
    property string contentText: "loading..."
    property bool fillScreen: false // or leave the tab strip in sight
    property color backgroundColor: Color.transparent

    parent: T.Overlay.overlay
    width: parent ? parent.width : 0
    height: parent ? parent.height : 0
    closePolicy: T.Popup.NoAutoClose
    dim: false
    focus: true
    modal: true
    topPadding: fillScreen ? 0 : 81

    background: Rectangle {
        color: popup.backgroundColor
    }
    contentItem: Item {
        ViewBackground {
            anchors.fill: parent
        }
        ViewFooter {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            visible: !popup.fillScreen
        }
        PlainLabel {
            anchors { bottom: indicator.top; bottomMargin: 60; horizontalCenter: parent.horizontalCenter }
            width: parent.width - 80
            face: Typeface.black
            font.pixelSize: 30
            horizontalAlignment: Text.AlignHCenter
            text: popup.titleText
            wrapMode: Text.Wrap
        }
        CustomBusyIndicator {
            id: indicator
            anchors.centerIn: parent
        }
        PlainLabel {
            anchors { top: indicator.bottom; topMargin: 40; horizontalCenter: parent.horizontalCenter }
            width: parent.width - 80
            font.pixelSize: 20
            horizontalAlignment: Text.AlignHCenter
            text: popup.contentText
            wrapMode: Text.Wrap
        }
    }
}
