import QtQuick 2.15
import Styling 1.0

// The baseline and the area limit that the user set for a sensor, over its chart.
Item {
    id: lines

    required property var chart // the roles of ChannelCharts
    required property QtObject settings // SensorSettings

    readonly property var sensor: chart.details // SensorDetails

    ReferenceLine {
        anchors.fill: parent
        chart: lines.chart
        color: Color.baseline
        line: lines.sensor.baseline
        name: "baseline"
        onChosen: lines.settings.setBaseline(lines.sensor.number, value)
    }
    ReferenceLine {
        anchors.fill: parent
        chart: lines.chart
        color: Color.areaLimit
        isAtRight: true
        line: lines.sensor.areaLimit
        name: "AUC Limit"
        onChosen: lines.settings.setAreaLimit(lines.sensor.number, value)
    }
}
