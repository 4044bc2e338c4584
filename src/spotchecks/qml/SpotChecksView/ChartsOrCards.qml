import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Chooses between the charts of spot checks and their cards.
SunkenFrame {
    property alias areCardsChosen: cards.checked

    signal chartsClicked()
    signal cardsClicked()

    component Side: PushButton {
        id: side

        property string toolTipText // only spoken

        autoExclusive: true
        checkable: true
        height: parent.height
        spokenRole: Accessible.RadioButton
        width: parent.width / 2
        z: visualFocus ? 1 : 0

        background: ButtonFace {
            base: side.checked ? Color.facePrimary : Color.field
            border.width: side.checked ? 1 : 0
            button: side
        }
        contentItem: Item {
            Glyph {
                anchors.centerIn: parent
                source: side.icon.source
            }
        }
    }

    implicitHeight: 40
    implicitWidth: 100

    Row {
        anchors { fill: parent; margins: 3 }
        Side {
            checked: !cards.checked
            icon.source: Icons.trendView
            toolTipText: "Trend"
            onClicked: chartsClicked()
        }
        Side {
            id: cards
            icon.source: Icons.cardView
            toolTipText: "Cards"
            onClicked: cardsClicked()
        }
    }
}
