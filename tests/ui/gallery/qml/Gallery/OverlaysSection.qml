import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

GallerySection {
    title: "OVERLAYS, PROGRESS AND WATERMARK"

    Grid {
        columns: 2
        spacing: 12
        Repeater {
            model: [
                { type: MessageOverlayType.Normal, title: "SETTINGS", text: "Nothing but a text." },
                { type: MessageOverlayType.Success, title: "DATA EXPORT", text: "Done." },
                { type: MessageOverlayType.Fail, title: "ERROR", text: "A long message.\n".repeat(30) },
                { type: MessageOverlayType.Deletion, title: "DELETE PATIENT",
                  text: "Removing this patient will render their data as 'unassociated'", isQuestion: true }
            ]
            Item { // half as large as on screen
                width: 374
                height: 300
                Panel {
                    width: 748
                    height: 600
                    scale: 0.5
                    transformOrigin: Item.TopLeft
                    MessageItem {
                        anchors.fill: parent
                        contentText: modelData.text
                        needAnswer: modelData.isQuestion === true
                        titleText: modelData.title
                        type: modelData.type
                    }
                }
            }
        }
    }
    Row {
        spacing: 24
        CustomBusyIndicator {}
        CustomBusyIndicator { width: 32; height: 32 }
        Column {
            anchors.verticalCenter: parent.verticalCenter
            spacing: 12
            Repeater {
                model: [0, 1, 40, 100]
                CustomProgressBar { value: modelData }
            }
        }
        ViewBackground {
            width: 270
            height: 80
            CustomWaterMark { anchors.fill: parent }
        }
    }
}
