import QtQuick 2.15
import Styling 1.0

// The baseline and the limit that the user set for a sensor, over its chart.
Item {
    id: limits

    required property Item row

    readonly property var sensor: row.chart.details
    readonly property QtObject settings: row.trendViewModel.sensorSettings

    LimitLine {
        anchors.fill: parent
        chart: limits.row.chart
        color: "#93E800"
        line: limits.sensor.baseline
        name: "baseline"
        onChosen: limits.settings.setBaseline(limits.sensor.number, value)
    }
    LimitLine {
        anchors.fill: parent
        chart: limits.row.chart
        color: "orange"
        isAtRight: true
        line: limits.sensor.areaLimit
        name: "AUC Limit"
        onChosen: limits.settings.setAreaLimit(limits.sensor.number, value)
    }
}
