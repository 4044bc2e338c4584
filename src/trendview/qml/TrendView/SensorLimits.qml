import QtQuick 2.15
import Styling 1.0

// The baseline and the limit that the user set for a sensor, over its chart.
Item {
    id: limits

    required property var chart // the roles of ChannelCharts
    required property QtObject settings // SensorSettings

    readonly property var sensor: chart.details // SensorDetails

    LimitLine {
        anchors.fill: parent
        chart: limits.chart
        color: Color.baseline
        line: limits.sensor.baseline
        name: "baseline"
        onChosen: limits.settings.setBaseline(limits.sensor.number, value)
    }
    LimitLine {
        anchors.fill: parent
        chart: limits.chart
        color: Color.areaLimit
        isAtRight: true
        line: limits.sensor.areaLimit
        name: "AUC Limit"
        onChosen: limits.settings.setAreaLimit(limits.sensor.number, value)
    }
}
