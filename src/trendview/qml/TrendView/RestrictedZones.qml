import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// The positions in which the patient should not lie, behind the line of the position.
Item {
    id: area

    required property var zones // their letters, times and places
    required property PlotScale plotScale

    x: plotScale.left
    width: plotScale.plotWidth
    clip: true

    Repeater {
        model: area.zones

        Rectangle {
            id: zone

            readonly property real begin: Math.max(-2, area.plotScale.placeOf(modelData.from) - area.x)
            readonly property real end: Math.min(area.width + 2, area.plotScale.placeOf(modelData.to) - area.x)

            x: begin
            y: area.height * modelData.top
            width: end - begin
            height: area.height * modelData.height
            border { width: 2; color: pointer.hovered ? Color.restrictedZoneHovered : Color.restrictedZone }
            color: Color.transparent
            visible: end > begin

            Image {
                anchors { fill: parent; margins: 2 }
                fillMode: Image.Tile
                source: "qrc:/Images/Orvane/orvane-nogozone-tile.svg"
            }
            HoverHandler { id: pointer }
            PlainLabel {
                x: Math.max(10 - zone.x, Math.min((zone.width - width) / 2, area.width - zone.x - width - 10))
                anchors.verticalCenter: parent.verticalCenter
                face: Typeface.bold
                font.pixelSize: 15
                text: `RESTRICTED ZONE: ${modelData.letters}`
                visible: pointer.hovered
            }
        }
    }
}
