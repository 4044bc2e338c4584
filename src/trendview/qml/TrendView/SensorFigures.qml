import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// What a sensor of regional oximetry measured, with the switches for baseline and area.
Item {
    id: panel

    required property var figures // of ChartFigure
    required property var sensor // SensorDetails
    required property QtObject settings // SensorSettings
    required property bool hasSwitches

    // A large figure is half as high again as the others; all shrink where the row is low.
    readonly property real share: Math.min(52, (height - header.height - captions.height - 13) /
                                               figures.reduce((sum, figure) => sum + (figure.isLarge ? 1.5 : 1), 0))

    component Switch: CustomCheckBox {
        required property var line // a ReferenceLine

        checked: line.isSet
        enabled: line.isAvailable
        nextCheckState: () => checkState // it shows what is stored
        visible: panel.hasSwitches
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
        anchors { top: header.bottom; topMargin: 2; left: header.left; right: header.right }

        Repeater {
            model: panel.figures

            FigureRow {
                figure: modelData
                height: panel.share * (figure.isLarge ? 1.5 : 1)
                isLow: true
                meanWidth: 60
                size: panel.share * (figure.isLarge ? 1 : 0.7)
            }
        }
        FigureCaptions {
            id: captions
            height: 15
            meanWidth: 60
        }
    }
}
