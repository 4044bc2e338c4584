import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// How long the saturation lay outside its band in each minute.
ScrollArea {
    id: view

    required property var content

    contentHeight: column.height

    Column {
        id: column
        width: view.width - 10
        spacing: 6

        ContentTile {
            PlainLabel {
                face: Typeface.boldItalic
                font.pixelSize: 16
                text: "SpO₂ %"
            }
            Grid {
                width: parent.width
                columns: 2
                columnSpacing: 20

                Repeater {
                    model: ["TIMESPAN", "SEC OUT OF RANGE"]

                    PlainLabel {
                        width: (parent.width - parent.columnSpacing) / 2
                        bottomPadding: 4
                        color: Color.caption
                        font.pixelSize: 12
                        horizontalAlignment: Text.AlignRight
                        text: modelData
                    }
                }
                Repeater {
                    // Label and value of one minute after those of the other.
                    model: [].concat(...view.content.minutes.map(minute => [minute.label, minute.value]))

                    PlainLabel {
                        width: (parent.width - parent.columnSpacing) / 2
                        font.pixelSize: 18
                        horizontalAlignment: Text.AlignRight
                        text: modelData
                    }
                }
            }
        }
        ContentTile {
            PlainLabel {
                face: Typeface.boldItalic
                font.pixelSize: 16
                text: "PR bpm"
            }
            MeasuredValueGrid {
                columns: 2
                values: view.content.pulse
            }
        }
    }
}
