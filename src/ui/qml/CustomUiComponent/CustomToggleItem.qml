import QtQuick 2.15
import Styling 1.0

// Chooses between the trend of spot checks, at the left, and their cards. It is checked while cards are chosen.
SunkenFrame {
    id: control

    property bool checked

    signal leftClicked()
    signal rightClicked()

    component Side: PushButton {
        property bool value
        readonly property bool chosen: control.checked === value

        height: parent.height
        width: parent.width / 2

        onClicked: control.checked = value

        background: ButtonFace {
            base: parent.chosen ? Color.facePrimary : Color.field
            border.width: parent.chosen ? 1 : 0
            button: parent
        }
        contentItem: Item {
            Glyph {
                anchors.centerIn: parent
                source: icon.source
            }
        }
    }

    implicitHeight: 40
    implicitWidth: 100

    Row {
        anchors { fill: parent; margins: 3 }
        Side {
            icon.source: Icons.trendView
            onClicked: control.leftClicked()
        }
        Side {
            icon.source: Icons.cardView
            value: true
            onClicked: control.rightClicked()
        }
    }
}
