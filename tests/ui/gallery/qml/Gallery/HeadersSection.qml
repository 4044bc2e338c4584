import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0
import Styling 1.0

GallerySection {
    title: "HEADERS, FOOTERS AND ROWS"

    NavigationHeader {
        width: 740
        patient: ({
            label: "NICU 4 B",
            name: "Alexandra Johansson",
            id: "4711-08",
            doctor: "Dr. Ines Baumgart",
            dateOfBirth: "Apr 8, 2019"
        })
        deleteButtonEnabled: false
    }

    TopBorderLine {
        width: 740
        emptyLineStartPoint: 129
        emptyLineEndPoint: 240
    }

    Row {
        spacing: 20

        SunkenFrame {
            width: 464
            height: 210

            ColumnTitles {
                id: columns
                x: 8
                y: 5
                minimumComponentWidth: 110
                model: ["DATE/TIME", "DESCRIPTION", "DURATION"]
                orderRoleIndicatorVisible: true
            }
            ListView {
                anchors { fill: parent; topMargin: 30; leftMargin: 8; bottomMargin: 5 }
                clip: true
                model: 40
                ScrollBar.vertical: CustomScrollBar {}

                delegate: StripedRow {
                    implicitHeight: 30
                    highlighted: index === 2
                    leftPadding: 5
                    striped: index % 2
                    contentItem: Row {
                        Repeater {
                            model: ["8 Apr 15:32", "SpO₂ low limit", "12 s"]
                            PlainLabel {
                                height: parent.height
                                text: modelData
                                verticalAlignment: Text.AlignVCenter
                                width: columns.itemWidthList[index]
                            }
                        }
                    }
                }
            }
        }

        Column {
            spacing: 5

            Repeater {
                model: ["Change Data Library", "Date & Time Format", "Threshold Format"]
                ArrowMenuRow {
                    highlighted: index === 0
                    text: modelData
                }
            }
            SortTitle { text: "MOST RECENT IMPORT" }
            SortTitle { sortOrder: 1; selected: true; text: "NAME" }
            FoldTitle { isOpen: false; text: "CONTINUOUS DATA" }
            FoldTitle { text: "SPOT CHECKS" }
        }
    }

    ViewFooter {
        width: 740
        FooterButton { text: "Associate" }
        FooterButton { text: "Show"; enabled: false }
    }
    ViewFooter {
        width: 740
        barVisible: false
    }
}
