import QtQuick 2.15
import Styling 1.0

// A tab with a second line that tells what is chosen behind it.
CustomTabButton {
    id: control

    property string buttonDescText

    font.pixelSize: 13

    contentItem: Item {
        implicitHeight: lines.implicitHeight
        implicitWidth: lines.implicitWidth

        Column {
            id: lines
            anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
            spacing: 2

            PlainLabel {
                elide: Text.ElideRight
                face: control.font
                font.pixelSize: control.font.pixelSize
                horizontalAlignment: Text.AlignHCenter
                text: control.text
                width: parent.width
            }
            PlainLabel {
                color: Color.caption
                elide: Text.ElideRight
                font.pixelSize: 12
                horizontalAlignment: Text.AlignHCenter
                text: control.buttonDescText
                width: parent.width
            }
        }
    }
}
