import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One way into the program: a large square with its name below.
PushButton {
    id: tile

    implicitWidth: 150
    implicitHeight: 184

    background: Panel {
        width: tile.width
        height: tile.width
        border.color: tile.hovered ? Color.lightBlue : Color.line

        Rectangle {
            anchors.fill: parent
            color: tile.down ? Color.pressedTint : tile.hovered ? Color.hoveredTint : Color.transparent
            radius: parent.radius

            Behavior on color { ColorAnimation { duration: 100 } }
        }
        Glyph {
            anchors.centerIn: parent
            size: 64
            source: tile.icon.source
        }
        FocusRing { radius: 10; target: tile }
    }

    contentItem: PlainLabel {
        font.pixelSize: 16
        horizontalAlignment: Text.AlignHCenter
        text: tile.text
        verticalAlignment: Text.AlignBottom
    }
}
