import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// One chart with the values of the current check, and what it shows beside it.
Item {
    id: row

    required property var chart // the roles of SpotCheckChartList
    required property PlotScale plotScale
    required property real plotX
    required property QtObject spotChecksViewModel

    readonly property QtObject charts: spotChecksViewModel.charts
    readonly property int check: spotChecksViewModel.currentCheck
    readonly property real time: charts.timeOf(check)
    readonly property var values: charts.valuesAt(chart.index, check)

    readonly property int room: 8 // around the plot, for dots at its edges
    readonly property real valuePerPixel: (chart.high - chart.low) / plot.height

    Rectangle {
        width: parent.width
        height: parent.height - 4
        color: Color.chart
    }
    Item {
        id: plot
        x: row.plotX
        y: row.room
        width: row.plotScale.width
        height: parent.height - 4 - 2 * row.room

        Rectangle {
            id: readLine
            x: Math.round(row.plotScale.placeOf(row.time)) - 1
            y: -row.room
            width: 2
            height: parent.height + 2 * row.room
            color: Color.readOut
            visible: row.values.length > 0 && row.time >= row.plotScale.from && row.time <= row.plotScale.to
        }
        ChartLines {
            anchors { fill: parent; margins: -row.room }
            series: row.chart.series
            from: row.plotScale.timeAt(-row.room)
            to: row.plotScale.timeAt(width - row.room)
            low: row.chart.low - row.room * row.valuePerPixel
            high: row.chart.high + row.room * row.valuePerPixel
        }
        Rectangle { // in the half where the dots of the check are not
            x: Math.round(Math.max(-row.room, Math.min(readLine.x + 1 - width / 2, parent.width + row.room - width)))
            y: row.charts.isLow(row.chart.index, row.check) ? 0 : parent.height - height
            width: readOut.width + 12
            height: readOut.height + 4
            border { width: 1; color: readLine.color }
            color: Color.chart
            radius: 2
            visible: readLine.visible

            ChartTexts {
                id: readOut
                anchors.centerIn: parent
                lines: row.values
                part: "value"
            }
        }
        ChartPointer {
            anchors { fill: parent; margins: -row.room }
            enabled: !row.charts.areCourses
            acceptedButtons: Qt.LeftButton
            plotScale: row.plotScale
            reach: row.room
            onRead: row.spotChecksViewModel.chooseNearest(ms)
        }
    }
    ValueAxis {
        y: plot.y
        height: plot.height
        enabled: false
        high: row.chart.high
        low: row.chart.low
    }

    Column {
        anchors { left: plot.right; leftMargin: 2 * row.room; right: parent.right; verticalCenter: plot.verticalCenter }

        Artwork {
            source: row.chart.icon
            sourceSize: Qt.size(60, 60)
            visible: row.chart.icon
        }
        ChartTexts {
            lines: row.chart.labels
            part: "label"
        }
        PlainLabel {
            color: Color.caption
            text: row.chart.unit
        }
    }
}
