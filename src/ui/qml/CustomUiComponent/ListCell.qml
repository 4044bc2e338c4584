import QtQuick 2.15
import Styling 1.0

// One text in the row of a list. What is not known stands back; what is too long shows whole under the mouse.
PlainLabel {
    id: cell

    height: parent ? parent.height : 0
    color: text === "n/a" ? Color.singleImportHeaderLabel : Color.white
    elide: Text.ElideRight
    rightPadding: 10
    verticalAlignment: Text.AlignVCenter

    HoverHandler {
        id: pointer
        enabled: cell.truncated
    }
    Loader {
        active: pointer.hovered && cell.visible
        sourceComponent: CustomToolTip {
            x: -horizontalPadding
            delay: 400
            text: cell.text
            visible: true
        }
    }
}
