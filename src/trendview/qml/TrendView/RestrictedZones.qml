import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The positions in which the patient should not lie, behind the line of the position.
Item {
    id: zones

    required property Item row

    readonly property QtObject axis: row.axis

    clip: true

    function place(ms) {
        return (ms - axis.from) / (axis.to - axis.from) * width
    }

    Repeater {
        id: all
        model: zones.row.chart.details

        Rectangle {
            id: zone

            readonly property real begin: Math.max(-2, zones.place(modelData.from))
            readonly property real end: Math.min(zones.width + 2, zones.place(modelData.to))

            x: begin
            y: zones.height * modelData.top
            width: end - begin
            height: zones.height * modelData.height
            border { width: 2; color: pointer.hovered ? "red" : "grey" }
            color: Color.transparent
            visible: end > begin

            Image {
                anchors { fill: parent; margins: 2 }
                fillMode: Image.Tile
                source: "qrc:/Images/Orvane/orvane-nogozone-tile.svg"
            }
            HoverHandler { id: pointer }
            PlainLabel {
                x: Math.max(10 - zone.x, Math.min((zone.width - width) / 2, zones.width - zone.x - width - 10))
                anchors.verticalCenter: parent.verticalCenter
                face: Typeface.bold
                font.pixelSize: 15
                text: `RESTRICTED ZONE: ${modelData.letters}`
                visible: pointer.hovered
            }
        }
    }
}
