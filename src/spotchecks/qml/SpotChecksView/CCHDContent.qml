import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The result of a newborn screening, and the values of hand and foot.
ScrollArea {
    id: view

    required property var content

    contentHeight: column.height

    Column {
        id: column
        width: view.width - 10
        spacing: 6

        ContentTile {
            visible: view.content.result !== ""

            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 8
                visible: view.content.warning !== ""

                Glyph {
                    anchors.verticalCenter: parent.verticalCenter
                    color: Color.caution
                    size: 22
                    source: Icons.caution
                }
                PlainLabel {
                    face: Typeface.bold
                    font.pixelSize: 16
                    text: view.content.warning
                }
            }
            PlainLabel {
                width: parent.width
                color: view.content.resultColor
                face: Typeface.bold
                font.pixelSize: 20
                horizontalAlignment: Text.AlignHCenter
                text: view.content.result
                wrapMode: Text.Wrap
            }
        }
        ContentTile {
            Flow {
                width: parent.width

                Repeater {
                    model: [
                        {icon: "mom", who: "Mother", label: view.content.motherLabel},
                        {icon: "baby", who: "Child", label: view.content.childLabel}
                    ]

                    Row {
                        width: parent.width / (name.implicitWidth < parent.width / 2 - 46 ? 2 : 1)
                        spacing: 8

                        Artwork {
                            source: "qrc:/Images/Icons/icon_CCHD_" + modelData.icon + "_light.svg"
                            sourceSize: Qt.size(30, 30)

                            Accessible.name: modelData.who
                            Accessible.role: Accessible.Graphic
                        }
                        PlainLabel {
                            id: name
                            anchors.verticalCenter: parent.verticalCenter
                            width: parent.width - 46
                            face: Typeface.bold
                            font.pixelSize: 16
                            text: modelData.label
                            wrapMode: Text.Wrap // twins differ at its end alone
                        }
                    }
                }
            }
        }
        Repeater {
            model: view.content.sites

            ContentTile {
                PlainLabel {
                    face: Typeface.boldItalic
                    font.pixelSize: 16
                    text: modelData.label
                }
                Item {
                    width: parent.width
                    height: values.height

                    Artwork {
                        anchors.verticalCenter: parent.verticalCenter
                        x: 12
                        source: modelData.icon
                        sourceSize: Qt.size(36, 36)
                    }
                    MeasuredValueGrid {
                        id: values
                        anchors.right: parent.right
                        width: parent.width - 70
                        columns: 2
                        valueSize: 30
                        values: modelData.values
                    }
                }
            }
        }
    }
}
