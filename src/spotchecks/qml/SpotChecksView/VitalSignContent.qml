import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The values of a vital-sign check, channel by channel.
ScrollArea {
    id: view

    required property var content

    contentHeight: column.height

    Column {
        id: column
        width: view.width - 10
        spacing: 6

        ContentTile {
            visible: !!view.content.score

            Row {
                spacing: 20

                PlainLabel {
                    anchors.verticalCenter: parent.verticalCenter
                    face: Typeface.boldItalic
                    font.pixelSize: 16
                    text: "EWS"
                }
                Item {
                    width: 48
                    height: 48

                    Artwork {
                        color: view.content.riskColor
                        source: "qrc:/Images/EwsBorders/ews_container_small.svg"
                        sourceSize: Qt.size(48, 48)
                        visible: view.content.riskColor.valid
                    }
                    PlainLabel {
                        anchors.centerIn: parent
                        font.pixelSize: 26
                        text: view.content.score ? view.content.score.value : ""
                    }
                }
            }
        }
        Repeater {
            model: view.content.channels

            ContentTile {
                PlainLabel {
                    face: Typeface.boldItalic
                    font.pixelSize: 16
                    text: modelData.label
                }
                MeasuredValueGrid {
                    columns: modelData.isManual ? 2 : 3
                    pressure: modelData.pressure
                    values: modelData.values
                }
            }
        }
    }
}
