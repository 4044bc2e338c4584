import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0
import Styling 1.0

// One way into the program: a large square with its name below.
T.Button {
    id: tile

    implicitWidth: 150
    implicitHeight: 184
    hoverEnabled: true

    Keys.onReturnPressed: clicked()
    Keys.onEnterPressed: clicked()

    background: Panel {
        width: tile.width
        height: tile.width
        border.color: tile.hovered || tile.visualFocus ? Color.lightBlue : Color.line
        opacity: tile.down ? 0.7 : 1

        Glyph {
            anchors.centerIn: parent
            color: tile.hovered ? Color.lightBlue : Color.white
            size: 64
            source: tile.icon.source
        }
        FocusRing { target: tile }
    }

    contentItem: PlainLabel {
        font.pixelSize: 16
        horizontalAlignment: Text.AlignHCenter
        text: tile.text
        verticalAlignment: Text.AlignBottom
    }
}
