import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The charts of the current channel, one under the other.
ListView {
    id: list

    required property QtObject trendViewModel
    required property real plotWidth

    clip: true
    model: trendViewModel.charts

    delegate: ChartRow {
        width: list.width
        height: Math.max(140, list.height / list.count)
        plotWidth: list.plotWidth
        trendViewModel: list.trendViewModel
    }
}
