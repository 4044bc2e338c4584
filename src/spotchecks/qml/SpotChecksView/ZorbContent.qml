import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Total haemoglobin with the gauges that say how far it can be trusted.
ScrollArea {
    id: view

    required property var content

    contentHeight: column.height

    Column {
        id: column
        width: view.width - 10
        spacing: 6

        ContentTile {
            Row {
                width: parent.width

                Repeater {
                    model: [
                        {caption: "GENDER:", value: view.content.gender},
                        {caption: "PREGNANCY:", value: view.content.pregnancy},
                        {caption: "KIDNEY DISEASE:", value: view.content.kidneyDisease}
                    ]

                    Captioned {
                        width: parent.width / 3
                        caption: modelData.caption
                        captionSize: 11

                        PlainLabel { text: modelData.value }
                    }
                }
            }
        }
        ContentTile {
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 30

                Column {
                    PlainLabel {
                        anchors.horizontalCenter: parent.horizontalCenter
                        color: view.content.zorb.color
                        face: Typeface.bold
                        font.pixelSize: 56
                        text: view.content.zorb.value
                    }
                    PlainLabel {
                        anchors.horizontalCenter: parent.horizontalCenter
                        color: Color.caption
                        text: view.content.zorb.label
                    }
                }
                Column {
                    spacing: 4
                    visible: view.content.exception !== ""

                    Artwork {
                        anchors.horizontalCenter: parent.horizontalCenter
                        source: "qrc:/Images/ZorbBadges/zorb_badge_"
                                + (view.content.isOutOfRange ? "out_of_valid_range" : "low_vqs") + ".svg"
                        sourceSize: Qt.size(56, 56)
                    }
                    PlainLabel {
                        width: 100
                        color: Color.caption
                        font.pixelSize: 11
                        horizontalAlignment: Text.AlignHCenter
                        text: view.content.exception
                        wrapMode: Text.Wrap
                    }
                }
            }
        }
        ContentTile {
            visible: view.content.gauges.length > 0

            Repeater {
                model: view.content.gauges

                ZorbGauge {}
            }
        }
        ContentTile {
            visible: view.content.values.length > 0

            MeasuredValueGrid { values: view.content.values }
        }
    }
}
