import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The values of a channel, side by side in columns of one width.
Grid {
    id: grid

    property var values: [] // of MeasuredValue
    property var pressure: [] // systolic and diastolic, which are read as one
    property int valueSize: values.some(measured => measured.value.length > 10) ? 16
                            : pressure.length > 0 ? 22 // 200/120 fits on a card
                            : 24
    readonly property real cellWidth: (width - (columns - 1) * columnSpacing) / columns

    width: parent.width
    columns: 3
    columnSpacing: 8
    rowSpacing: 6

    Column {
        width: grid.cellWidth
        visible: grid.pressure.length > 0

        Row {
            Repeater {
                model: grid.pressure

                PlainLabel {
                    color: modelData.color
                    font.pixelSize: grid.valueSize
                    text: (index ? "/" : "") + modelData.value
                }
            }
        }
        PlainLabel {
            color: Color.caption
            font.pixelSize: 12
            text: grid.pressure.map(measured => measured.label).join("/")
        }
    }
    Repeater {
        model: grid.values

        Column {
            width: grid.cellWidth

            PlainLabel {
                width: parent.width
                color: modelData.color
                font.pixelSize: grid.valueSize
                text: modelData.value
                wrapMode: Text.Wrap
            }
            PlainLabel {
                width: parent.width
                color: Color.caption
                font.pixelSize: 12
                text: modelData.label
                wrapMode: Text.Wrap
            }
        }
    }
}
