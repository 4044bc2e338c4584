import QtQuick 2.15

// Put into a label, it shows the whole text under the mouse where the label has to cut it.
Item {
    id: whole

    anchors.fill: parent

    HoverHandler {
        id: pointer
        enabled: whole.parent.truncated
    }
    Loader {
        active: pointer.hovered && whole.visible
        sourceComponent: CustomToolTip {
            x: -horizontalPadding
            delay: 400
            text: whole.parent.text
            visible: true
        }
    }
}
