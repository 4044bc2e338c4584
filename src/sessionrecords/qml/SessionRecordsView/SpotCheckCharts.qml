import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// The values of all checks over time, one chart under the other.
ListView {
    id: list

    required property QtObject sessionRecordViewModel

    clip: true
    model: sessionRecordViewModel.charts

    delegate: Item {
        width: list.width
        height: Math.max(130, list.height / list.count)

        ChartLines {
            anchors.fill: parent
            series: model.series
            from: list.sessionRecordViewModel.timeAxis.from
            to: list.sessionRecordViewModel.timeAxis.to
            low: model.low
            high: model.high
        }
    }
}
