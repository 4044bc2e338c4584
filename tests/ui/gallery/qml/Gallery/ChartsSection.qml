import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

GallerySection {
    id: section
    title: "WHAT LIES ALONG A TIME AXIS, AND THE CHART ABOVE IT"

    readonly property PlotScale plotScale: PlotScale { // of the example
        axis: timeAxis
        width: 664
        valuesWidth: 32
        room: 6
    }

    Rectangle {
        color: Color.chart
        height: 180
        width: 664

        Item {
            height: parent.height - 2 * y
            y: section.plotScale.room

            PlotLines { plotScale: section.plotScale; lowest: 0; highest: 100; series: exampleSeries }
        }
        ValueAxis {
            height: parent.height
            high: "100"
            middle: "50"
            low: "0"
            verticalPadding: section.plotScale.room
        }
        ValueAxis {
            enabled: false
            height: parent.height
            verticalPadding: section.plotScale.room
            high: "R"
            middle: "S"
            low: "L"
            isTextBeside: true
            textColor: Color.white
            textSize: 14
            x: 60
        }
        ReadOutLine {
            plotScale: section.plotScale
            text: "97 SpO₂ %"
            time: plotScale.timeAt(0.4 * plotScale.width)
        }
        ZoomWheel { height: parent.height; plotScale: section.plotScale }
    }
    Rectangle {
        color: Color.timeBar
        height: 40
        width: 664

        TimeTicks { plotScale: section.plotScale }
        ReadOutBox { plotScale: section.plotScale; text: timeAxis.dateTimeText(time); time: plotScale.from }
    }
    SpanSlider {
        axis: timeAxis
        width: 664

        ChartLines {
            anchors.fill: parent
            from: timeAxis.start
            to: timeAxis.end
            low: 0
            high: 100
            series: exampleSeries
        }
    }
    Row {
        spacing: 20
        ZoomControl { axis: timeAxis }
        SpanSlider { axis: timeAxis; enabled: false; width: 300 }
    }
}
