import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// What wants an answer before the work goes on. It lies in the middle of the window and is closed by whoever
// opened it, never by a press beside it.
T.Popup {
    property bool answerable: true // else there is nothing to press yet

    signal accepted()
    signal rejected()

    parent: T.Overlay.overlay
    anchors.centerIn: parent
    closePolicy: T.Popup.NoAutoClose
    focus: true
    implicitWidth: 770
    implicitHeight: 600
    margins: 24
    modal: true

    background: Panel {}
    enter: Transition {
        NumberAnimation { property: "opacity"; from: 0; to: 1; duration: 120 }
    }
    exit: Transition {
        NumberAnimation { property: "opacity"; to: 0; duration: 100 }
    }

    T.Overlay.modal: Rectangle { color: Color.shade }
}
