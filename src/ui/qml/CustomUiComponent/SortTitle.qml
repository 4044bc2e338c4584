import QtQuick 2.15
import Styling 1.0

// The title of a column or, with `rotate`, of a block that folds. While `selected` it shows the order:
// after a column's text, before a block's, pointing at the text when folded.
PushButton {
    id: header

    property int tag
    property int sortOrder: 0
    property bool rotate: false
    property bool selected: false
    property color highlightTextColor: Color.white
    property color textColor: Color.caption

    font.pixelSize: 12
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    opacity: down ? 0.7 : 1

    contentItem: Item {
        readonly property real orderWidth: header.selected ? triangle.width + row.spacing : 0

        implicitWidth: label.implicitWidth + orderWidth
        implicitHeight: label.implicitHeight

        Row {
            id: row
            anchors.verticalCenter: parent.verticalCenter
            layoutDirection: header.rotate ? Qt.RightToLeft : Qt.LeftToRight
            spacing: 5

            PlainLabel {
                id: label
                width: Math.min(implicitWidth, header.contentItem.width - header.contentItem.orderWidth)
                color: header.selected || header.hovered ? header.highlightTextColor : header.textColor
                elide: Text.ElideRight
                font.pixelSize: header.font.pixelSize
                text: header.text
            }
            SortArrow {
                id: triangle
                anchors.verticalCenter: parent.verticalCenter
                color: label.color
                sortOrder: header.sortOrder
                rotation: header.rotate && header.sortOrder === 0 ? 90 : 0
                visible: header.selected
            }
        }
        FocusRing { // the next title begins where this one's column ends
            anchors { fill: row; margins: -7 }
            target: header
        }
    }
}
