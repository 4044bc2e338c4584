import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

GallerySection {
    id: section
    title: "WHAT LIES ALONG A TIME AXIS, AND THE CHART ABOVE IT"

    readonly property QtObject axis: timeAxis // of the example

    Rectangle {
        color: "black"
        height: 180
        width: 664

        ChartLines {
            anchors.fill: parent
            from: section.axis.from
            to: section.axis.to
            low: 0
            high: 100
            series: exampleSeries
        }
        ValueAxis { height: parent.height; high: "100"; middle: "50"; low: "0" }
        ValueAxis {
            enabled: false
            height: parent.height
            high: "R"
            middle: "S"
            low: "L"
            isTextBeside: true
            textColor: "white"
            textSize: 14
            x: 60
        }
        ReadOutLine {
            axis: section.axis
            text: "97 SpO₂ %"
            time: axis.from + (axis.to - axis.from) * 0.4
        }
        ZoomWheel { anchors.fill: parent; axis: section.axis }
    }
    Rectangle {
        color: "#1F1F1F"
        height: 40
        width: 664

        TimeScale { axis: section.axis; width: parent.width }
        ReadOutBox { axis: section.axis; text: section.axis.dateTimeText(time); time: axis.from }
    }
    SpanSlider {
        axis: section.axis
        width: 664

        ChartLines {
            anchors.fill: parent
            from: section.axis.start
            to: section.axis.end
            low: 0
            high: 100
            series: exampleSeries
        }
    }
    Row {
        spacing: 20
        ZoomControl { axis: section.axis }
        SpanSlider { axis: section.axis; enabled: false; width: 300 }
    }
}
