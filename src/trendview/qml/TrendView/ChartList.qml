import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// The charts of the current channel, one under the other. Few share the height, many scroll.
ListView {
    id: list

    required property QtObject trendViewModel
    required property PlotScale plotScale

    // Brings into sight what the Tab key reaches.
    readonly property Item focused: Window.activeFocusItem

    function showFocused() {
        let row = focused && [Qt.TabFocusReason, Qt.BacktabFocusReason].includes(focused.focusReason) ? focused : null
        while (row && row.parent !== contentItem)
            row = row.parent
        if (row)
            positionViewAtIndex(row.chart.index, ListView.Contain)
    }

    onTopMarginChanged: contentY = originY - topMargin
    onFocusedChanged: Qt.callLater(showFocused) // the reason of the focus is known by then

    boundsBehavior: Flickable.StopAtBounds
    cacheBuffer: 300 * count
    clip: true
    model: trendViewModel.charts

    delegate: ChartRow {
        width: list.width
        height: Math.max(leastHeight, Math.floor(list.height / list.count))
        enabled: !list.trendViewModel.editing.isOpen // the list itself still turns with the wheel
        canPutAside: list.count > 1 && list.model.canPutAside(chart.index)
        charts: list.model
        plotScale: list.plotScale
        trendViewModel: list.trendViewModel
        onIsHighlightedChanged: if (isHighlighted) list.positionViewAtIndex(chart.index, ListView.Contain)
    }

    ScrollBar.vertical: CustomScrollBar {}
}
