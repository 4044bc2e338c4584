import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// One chart and, beside it, its figures.
Item {
    id: row

    property QtObject trendViewModel
    property real plotWidth

    readonly property QtObject axis: trendViewModel.timeAxis
    readonly property var chart: model // the roles of ChannelCharts, `index` too: what the parts below show

    // What only some kinds of charts have, behind or over their lines and in the place of the usual figures.
    readonly property var behind: ({[ChartKind.Position]: "RestrictedZones.qml"})
    readonly property var over: ({[ChartKind.RegionalOximetry]: "SensorLimits.qml"})
    readonly property var figurePanels: ({
        [ChartKind.BloodPressure]: "PressureFigures.qml",
        [ChartKind.RegionalOximetry]: "SensorFigures.qml",
        [ChartKind.HaemoglobinIndices]: "SensorFigures.qml",
        [ChartKind.Position]: "PositionFigures.qml"
    })

    function load(loader, file) {
        if (file)
            loader.setSource(file, {row: row})
    }

    Component.onCompleted: {
        load(behindLines, behind[chart.kind])
        load(overLines, over[chart.kind])
        load(figurePanel, figurePanels[chart.kind] || "ChartFigures.qml")
    }

    Rectangle {
        width: row.plotWidth
        height: parent.height - 10
        color: "black"

        Loader {
            id: behindLines
            anchors.fill: parent
        }
        ChartLines {
            anchors.fill: parent
            series: row.chart.series
            from: row.axis.from
            to: row.axis.to
            low: row.chart.low
            high: row.chart.high
        }
        Loader {
            id: overLines
            anchors.fill: parent
        }
    }

    Loader {
        id: figurePanel
        anchors { left: parent.left; leftMargin: row.plotWidth; right: parent.right }
        height: parent.height
    }
}
