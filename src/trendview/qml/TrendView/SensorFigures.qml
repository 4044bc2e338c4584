import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// What a sensor of regional oximetry measured, with the switches for baseline and area.
Item {
    id: panel

    required property Item row

    readonly property var sensor: row.chart.details
    readonly property var figures: row.chart.figures
    readonly property QtObject settings: row.trendViewModel.sensorSettings
    // A large figure is half as high again as the others; all shrink where the row is low.
    readonly property real share: Math.min(52, (height - header.height - captions.height - 12) /
                                               figures.reduce((sum, figure) => sum + (figure.isLarge ? 1.5 : 1), 0))

    component Switch: CustomCheckBox {
        required property var line // a ReferenceLine

        checked: line.isSet
        enabled: line.isAvailable
        nextCheckState: () => checkState // it shows what is stored
        visible: panel.row.chart.kind === ChartKind.RegionalOximetry
    }

    Row {
        id: header
        anchors { top: parent.top; topMargin: 6; left: parent.left; leftMargin: 20; right: parent.right }
        height: 20
        spacing: 24

        PlainLabel {
            width: parent.width - 190
            elide: Text.ElideRight
            face: Typeface.bold
            font { capitalization: Font.AllUppercase; pixelSize: 15 }
            text: panel.sensor.name
        }
        Switch {
            line: panel.sensor.baseline
            text: "Baseline"
            onClicked: line.isSet ? panel.settings.removeBaseline(panel.sensor.number)
                                  : panel.settings.setBaseline(panel.sensor.number, line.value)
        }
        Switch {
            line: panel.sensor.areaLimit
            text: "AUC"
            onClicked: line.isSet ? panel.settings.removeAreaLimit(panel.sensor.number)
                                  : panel.settings.setAreaLimit(panel.sensor.number, line.value)
        }
    }
    Column {
        id: list
        anchors { top: header.bottom; topMargin: 2; left: header.left; right: header.right }

        Repeater {
            model: panel.figures

            Item {
                id: entry

                readonly property var figure: modelData

                width: list.width
                height: panel.share * (figure.isLarge ? 1.5 : 1)

                Column {
                    anchors { top: parent.top; topMargin: 3 }

                    PlainLabel {
                        color: entry.figure.color
                        face: Typeface.bold
                        font.pixelSize: 15
                        text: `${entry.figure.name} ${entry.figure.unit}`
                    }
                    PlainLabel {
                        color: entry.figure.color
                        font.pixelSize: 12
                        opacity: 0.7
                        text: "recalculated"
                        visible: entry.figure.isRecalculated
                    }
                }
                PlainLabel {
                    id: range
                    anchors { right: parent.right; rightMargin: 60; bottom: parent.bottom }
                    width: parent.width - 60 - 80
                    color: entry.figure.color
                    font.pixelSize: panel.share * (entry.figure.isLarge ? 1 : 0.7)
                    fontSizeMode: Text.HorizontalFit
                    horizontalAlignment: Text.AlignRight
                    text: entry.figure.range || entry.figure.mean
                }
                PlainLabel {
                    anchors { right: parent.right; baseline: range.baseline }
                    color: entry.figure.color
                    font.pixelSize: 22
                    text: entry.figure.range ? entry.figure.mean : ""
                }
            }
        }
    }
    Item {
        id: captions
        anchors { top: list.bottom; left: list.left; right: list.right }
        height: 16

        PlainLabel {
            anchors { right: parent.right; rightMargin: 60 }
            color: "#8C8C8C"
            font.pixelSize: 12
            text: "RANGE"
        }
        PlainLabel {
            anchors.right: parent.right
            color: "#8C8C8C"
            font.pixelSize: 12
            text: "AVG"
        }
    }
}
