import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The card of a spot check. Glyph and hue tell its kind.
SelectableRow {
    id: card

    property int cardType // SpotCheckType, in whose order the next two stand
    readonly property color hue: [Color.zorb, Color.cchd, Color.vitalSign, Color.zazudav][cardType]
    readonly property url glyph: [Icons.zorb, Icons.cchd, Icons.vitalSign, Icons.zazudav][cardType]

    implicitWidth: 100
    implicitHeight: 112
    padding: 10

    background: Rectangle {
        border {
            width: card.highlighted ? 2 : 1
            color: card.highlighted ? Color.lightBlue : Color.separator
        }
        color: card.highlighted ? Color.facePrimary : Color.field
        radius: 5

        Rectangle {
            anchors.fill: parent
            color: Color.hoveredTint
            radius: parent.radius
            visible: card.hovered
        }
    }
    contentItem: Item {
        Glyph {
            color: card.hue
            size: 26
            source: card.glyph
        }
        Column {
            anchors.bottom: parent.bottom
            spacing: 4

            PlainLabel { face: Typeface.bold; font.pixelSize: 13; text: card.entry.sessionDate }
            PlainLabel { color: Color.caption; font.pixelSize: 12; text: card.entry.sessionTime }
        }
    }
}
