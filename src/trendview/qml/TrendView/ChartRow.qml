import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// One chart and, beside it, its figures.
Item {
    id: row

    required property var model
    property ListView view
    property QtObject trendViewModel
    property real plotWidth

    readonly property QtObject axis: trendViewModel.timeAxis
    readonly property QtObject readOut: trendViewModel.readOut
    readonly property QtObject events: trendViewModel.events
    readonly property var chart: model // the roles of ChannelCharts, `index` too: what the parts below show
    readonly property bool isPosition: chart.kind === ChartKind.Position
    readonly property bool isHighlighted: Boolean(events.highlighted)
                                          && view.model.shows(chart.index, events.highlighted.paramId)
    readonly property bool canMinimize: view.count > 1 && view.model.canMinimize(chart.index)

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

    // What only some kinds of charts have, behind or over their lines and in the place of the usual figures.
    readonly property var behind: ({[ChartKind.Position]: "RestrictedZones.qml"})
    readonly property var over: ({[ChartKind.RegionalOximetry]: "SensorLimits.qml"})
    readonly property var figurePanels: ({
        [ChartKind.RegionalOximetry]: "SensorFigures.qml",
        [ChartKind.HaemoglobinIndices]: "SensorFigures.qml",
        [ChartKind.Position]: "PositionFigures.qml"
    })

    function load(loader, file) {
        if (file)
            loader.setSource(file, {row: row})
    }

    onIsHighlightedChanged: if (isHighlighted) view.positionViewAtIndex(chart.index, ListView.Contain)
    Component.onCompleted: {
        load(behindLines, behind[chart.kind])
        load(overLines, over[chart.kind])
        load(figurePanel, figurePanels[chart.kind] || "ChartFigures.qml")
    }

    Rectangle {
        width: parent.width
        height: parent.height - 6
        color: "black"
    }
    Item {
        id: plot
        width: row.plotWidth
        height: parent.height - 9
        clip: true
        opacity: row.events.highlighted && !row.isHighlighted ? 0.5 : 1

        Loader {
            id: behindLines
            anchors.fill: parent
        }
        component Lines: ChartLines {
            anchors.fill: parent
            from: row.axis.from
            to: row.axis.to
            low: row.chart.low
            high: row.chart.high
        }
        Lines { series: row.chart.series }
        Component {
            id: eventLines
            Lines { series: row.chart.eventLines }
        }
        Loader {
            anchors.fill: parent
            sourceComponent: row.events.areLinesShown ? eventLines : null
        }
        Rectangle {
            x: row.isHighlighted ? (row.events.highlighted.time - row.axis.from) / (row.axis.to - row.axis.from)
                                   * parent.width - 1 : 0
            width: 3
            height: parent.height
            color: "#FC51D3"
            visible: row.isHighlighted
        }
    }
    ChartPointer {
        anchors.fill: plot
        axis: row.axis
        readTime: row.readOut.isShown ? row.readOut.time : NaN
        onRead: row.readOut.show(ms, true)
        onMenuWanted: row.events.openMenu(x, y, ms)
    }
    ValueAxis {
        height: plot.height
        enabled: !row.isPosition
        high: row.chart.axisTexts[0]
        middle: row.chart.axisTexts[1]
        low: row.chart.axisTexts[2]
        isTextBeside: row.isPosition
        textColor: row.isPosition ? "white" : "#8C8C8C"
        textSize: row.isPosition ? 14 : 12
        toolTipText: `Y-axis range of ${row.chart.name}`
        onClicked: rangePopup.setSource("YRangePopup.qml", {charts: row.view.model, index: row.chart.index, parent: row})
    }
    Loader {
        id: rangePopup
        onLoaded: item.open()
    }
    Loader {
        id: overLines
        anchors.fill: plot
    }
    Loader {
        anchors.fill: plot
        active: row.readOut.isShown
        sourceComponent: ReadOutLine {
            axis: row.axis
            time: row.readOut.time
            text: row.view.model.valuesAt(row.chart.index, row.readOut.time, row.events.areLinesShown)
        }
    }
    GlyphButton {
        anchors { right: plot.right; top: plot.top; topMargin: 6 }
        icon.source: Icons.putAside
        opacity: handle.containsMouse || hovered || visualFocus ? 1 : 0 // else it would cover the chart
        size: 26
        toolTipText: `Put ${row.chart.name} aside`
        visible: row.canMinimize
        onClicked: row.view.model.minimize(row.chart.index)
    }
    Repeater {
        model: row.view.marks

        Rectangle {
            x: modelData.x
            y: plot.height
            width: 1
            height: 3
            color: "#4F4F4F"
        }
    }

    PanelHandle {
        id: handle
        anchors.fill: figurePanel
        row: row
    }
    Loader {
        id: figurePanel
        anchors { left: parent.left; leftMargin: row.plotWidth; right: parent.right; rightMargin: 14 }
        enabled: !row.events.isListOpen // which covers it
        height: parent.height - 6
    }
}
