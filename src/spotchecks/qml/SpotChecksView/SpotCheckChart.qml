import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// One chart with the values of the current check, and what it shows beside it.
Item {
    id: row

    required property var chart // the roles of SpotCheckChartList
    required property PlotScale plotScale
    required property QtObject spotChecksViewModel

    readonly property QtObject charts: spotChecksViewModel.charts
    readonly property int check: spotChecksViewModel.currentCheck
    readonly property real time: charts.timeOf(check)
    readonly property var values: charts.valuesAt(chart.index, check)

    Rectangle {
        width: parent.width
        height: parent.height - 4
        color: Color.chart
    }
    Item {
        id: plot
        y: row.plotScale.room
        width: row.plotScale.width
        height: parent.height - 4 - 2 * y

        Rectangle {
            id: readLine
            x: Math.round(row.plotScale.placeOf(row.time)) - 1
            y: -plot.y
            width: 2
            height: parent.height + 2 * plot.y
            color: Color.readOut
            visible: row.values.length > 0 && row.plotScale.shows(row.time)
        }
        PlotLines {
            plotScale: row.plotScale
            lowest: row.chart.low
            highest: row.chart.high
            series: row.chart.series
        }
        Rectangle { // in the half where the dots of the check are not
            x: Math.round(Math.max(row.plotScale.valuesWidth, Math.min(readLine.x + 1 - width / 2, parent.width - width)))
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
            y: -plot.y
            width: parent.width
            height: parent.height + 2 * plot.y
            enabled: !row.charts.areCourses
            acceptedButtons: Qt.LeftButton
            plotScale: row.plotScale
            onRead: row.spotChecksViewModel.chooseNearest(ms)
        }
    }
    ValueAxis {
        height: plot.height + 2 * plot.y
        verticalPadding: plot.y
        enabled: false
        high: row.chart.high
        low: row.chart.low
    }

    Column {
        anchors { left: plot.right; leftMargin: row.plotScale.room; right: parent.right; verticalCenter: plot.verticalCenter }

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
