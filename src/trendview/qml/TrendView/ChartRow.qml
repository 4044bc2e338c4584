import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// One chart and, beside it, its figures.
Item {
    id: row

    required property var model
    required property QtObject charts // the ChannelCharts of which it is a row
    required property QtObject trendViewModel
    required property PlotScale plotScale
    required property bool canPutAside

    readonly property QtObject readOut: trendViewModel.readOut
    readonly property QtObject events: trendViewModel.events
    readonly property var chart: model // the roles of ChannelCharts, `index` too
    readonly property bool isPosition: chart.kind === ChartKind.Position
    readonly property bool isHighlighted: Boolean(events.highlighted)
                                          && charts.shows(chart.index, events.highlighted.paramId)

    // So that the figures have room.
    readonly property int leastHeight: {
        switch (chart.kind) {
        case ChartKind.BloodPressure:
            return 300
        case ChartKind.Position:
            return 270
        case ChartKind.RegionalOximetry:
            return Math.max(180, 30 + 50 * chart.figures.length) // the area below a limit is one more
        case ChartKind.HaemoglobinIndices:
            return 180
        case ChartKind.GasPair:
            return chart.figures[0].isLarge ? 270 : 180
        default:
            return 140
        }
    }

    Rectangle {
        width: parent.width
        height: parent.height - 6
        color: Color.chart
    }
    Item {
        id: plot
        y: row.plotScale.room
        width: row.plotScale.width
        height: parent.height - 9 - 2 * y
        opacity: row.events.highlighted && !row.isHighlighted ? 0.5 : 1

        Loader {
            active: row.isPosition
            sourceComponent: RestrictedZones {
                height: plot.height
                plotScale: row.plotScale
                zones: row.chart.details
            }
        }
        Rectangle { // where the patient lies on the back
            anchors { left: parent.left; leftMargin: row.plotScale.valuesWidth; right: parent.right; verticalCenter: parent.verticalCenter }
            height: 1
            opacity: 0.3
            visible: row.isPosition
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: 0.2; color: Color.white }
                GradientStop { position: 1; color: Color.chartText }
            }
        }
        component Lines: PlotLines {
            plotHeight: plot.height
            plotScale: row.plotScale
            lowest: row.chart.low
            highest: row.chart.high
        }
        Lines { series: row.chart.series }
        Loader {
            active: row.events.areLinesShown
            sourceComponent: Lines { series: row.chart.eventLines }
        }
        Rectangle {
            readonly property real time: row.isHighlighted ? row.events.highlighted.time : NaN

            x: row.plotScale.placeOf(time) - 1
            y: -plot.y
            width: 3
            height: parent.height + 2 * plot.y
            color: Color.event
            visible: row.plotScale.shows(time)
        }
    }
    ChartPointer {
        id: pointer
        width: plot.width
        height: plot.height + 2 * plot.y
        plotScale: row.plotScale
        readTime: row.readOut.isShown ? row.readOut.time : NaN
        onRead: row.readOut.show(ms, true)
        onMenuWanted: row.events.openMenu(x, y, ms)
    }
    ValueAxis {
        height: pointer.height
        verticalPadding: plot.y
        enabled: !row.isPosition
        high: row.chart.axisTexts[0]
        middle: row.chart.axisTexts[1]
        low: row.chart.axisTexts[2]
        isTextBeside: row.isPosition
        textColor: row.isPosition ? Color.white : Color.chartText
        textSize: row.isPosition ? 14 : 12
        toolTipText: `Y-axis range of ${row.chart.name}`
        onClicked: rangePopup.setSource("YRangePopup.qml", {charts: row.charts, index: row.chart.index, parent: row})
    }
    Loader {
        id: rangePopup
        onLoaded: item.open()
    }
    Loader {
        anchors.fill: plot
        active: row.chart.kind === ChartKind.RegionalOximetry
        sourceComponent: SensorLines {
            chart: row.chart
            settings: row.trendViewModel.sensorSettings
        }
    }
    Loader {
        anchors.fill: pointer
        active: row.readOut.isShown
        sourceComponent: ReadOutLine {
            plotScale: row.plotScale
            time: row.readOut.time
            text: row.charts.valuesAt(row.chart.index, row.readOut.time, row.events.areLinesShown)
        }
    }
    GlyphButton {
        anchors { right: pointer.right; top: pointer.top; topMargin: 6 }
        icon.source: Icons.putAside
        opacity: handle.containsMouse || hovered || visualFocus ? 1 : 0 // else it would cover the chart
        size: 26
        toolTipText: `Put ${row.chart.name} aside`
        visible: row.canPutAside
        onClicked: row.charts.putAside(row.chart.index)
    }
    Repeater {
        model: row.plotScale.mostTicks

        Rectangle {
            readonly property var tick: row.plotScale.ticks[index]

            x: tick ? Math.round(row.plotScale.placeOf(tick.ms)) : 0
            y: pointer.height
            width: 1
            height: 3
            color: Color.chartLine
            visible: Boolean(tick) && tick.isTall
        }
    }

    PanelHandle {
        id: handle
        anchors.fill: figures
        chartColor: row.chart.color
        chartName: row.chart.name
        chartList: row.ListView.view
        enabled: row.canPutAside
        onDroppedBelow: row.charts.putAside(row.chart.index)
    }
    Loader {
        id: figures
        anchors { left: plot.right; right: parent.right; rightMargin: 14 }
        enabled: !row.events.isListOpen // which covers it
        height: parent.height - 6
        sourceComponent: {
            switch (row.chart.kind) {
            case ChartKind.Position:
                return positionFigures
            case ChartKind.RegionalOximetry:
            case ChartKind.HaemoglobinIndices:
                return sensorFigures
            default:
                return chartFigures
            }
        }
    }
    Component {
        id: chartFigures
        ChartFigures { figures: row.chart.figures }
    }
    Component {
        id: positionFigures
        PositionFigures { figures: row.chart.figures }
    }
    Component {
        id: sensorFigures
        SensorFigures {
            figures: row.chart.figures
            sensor: row.chart.details
            settings: row.trendViewModel.sensorSettings
            hasSwitches: row.chart.kind === ChartKind.RegionalOximetry
        }
    }
}
