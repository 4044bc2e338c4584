import QtQuick 2.15
import Styling 1.0

// What SortTitle and FoldTitle have in common: a text to press, with an arrow beside it that tells more.
PushButton {
    id: title

    property alias arrow: arrow // a Glyph
    property alias arrowSide: row.layoutDirection
    property bool hasArrow: true

    font.pixelSize: 12
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    opacity: down ? 0.7 : 1

    contentItem: Item {
        readonly property real arrowWidth: title.hasArrow ? arrow.width + row.spacing : 0

        implicitWidth: label.implicitWidth + arrowWidth
        implicitHeight: label.implicitHeight

        Row {
            id: row
            anchors.verticalCenter: parent.verticalCenter
            spacing: 5

            PlainLabel {
                id: label
                width: Math.min(implicitWidth, title.contentItem.width - title.contentItem.arrowWidth)
                color: title.hasArrow || title.hovered ? Color.white : Color.caption
                elide: Text.ElideRight
                font.pixelSize: title.font.pixelSize
                text: title.text
            }
            Glyph {
                id: arrow
                anchors.verticalCenter: parent.verticalCenter
                color: label.color
                size: 10
                visible: title.hasArrow
            }
        }
        FocusRing { // the next title begins where this one's column ends
            anchors { fill: row; margins: -7 }
            target: title
        }
    }
}
