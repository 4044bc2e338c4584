import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A spot check among those of a patient. Glyph and hue tell its kind.
SelectableRow {
    id: tile

    property int kind // SpotCheckType, in whose order the next two stand
    readonly property color hue: [Color.zorb, Color.cchd, Color.vitalSign, Color.zazudav][kind]
    readonly property url glyph: [Icons.zorb, Icons.cchd, Icons.vitalSign, Icons.zazudav][kind]

    implicitWidth: 100
    implicitHeight: 112
    padding: 10

    background: Rectangle {
        border {
            width: tile.highlighted ? 2 : 1
            color: tile.highlighted ? Color.lightBlue : Color.separator
        }
        color: tile.highlighted ? Color.facePrimary : Color.field
        radius: 5

        Rectangle {
            anchors.fill: parent
            color: Color.hoveredTint
            radius: parent.radius
            visible: tile.hovered
        }
    }
    contentItem: Item {
        Glyph {
            color: tile.hue
            size: 26
            source: tile.glyph
        }
        Column {
            anchors.bottom: parent.bottom
            spacing: 4

            PlainLabel { face: Typeface.bold; font.pixelSize: 13; text: tile.entry.sessionDate }
            PlainLabel { color: Color.caption; font.pixelSize: 12; text: tile.entry.sessionTime }
        }
    }
}
