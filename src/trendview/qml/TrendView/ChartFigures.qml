import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Range and mean of what a chart shows.
Column {
    id: panel

    required property Item row

    leftPadding: 15

    Repeater {
        model: panel.row.chart.figures

        PlainLabel {
            color: modelData.color
            text: modelData.name + " " + modelData.unit + "  " + modelData.range + "  " + modelData.mean
        }
    }
}
