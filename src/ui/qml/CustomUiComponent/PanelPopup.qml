import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// What wants an answer before the work goes on. It lies in the middle of the window and is closed by whoever
// opened it, never by a press beside it.
T.Popup {
    readonly property size space: parent ? Qt.size(parent.width - 48, parent.height - 48) : Qt.size(770, 600)

    parent: T.Overlay.overlay
    anchors.centerIn: parent
    width: Math.min(770, space.width)
    height: Math.min(600, space.height)
    closePolicy: T.Popup.NoAutoClose
    focus: true
    modal: true

    background: Panel {}
    enter: Transition {
        NumberAnimation { property: "opacity"; from: 0; to: 1; duration: 120 }
    }

    T.Overlay.modal: Rectangle { color: Color.shade }
}
