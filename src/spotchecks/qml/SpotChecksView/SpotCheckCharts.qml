import QtQuick 2.15
import QtQuick.Controls 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// The values of all checks over time, one chart under the other, or the courses that the current check recorded.
Item {
    id: panel

    required property QtObject spotChecksViewModel

    readonly property QtObject charts: spotChecksViewModel.charts
    readonly property PlotScale plotScale: PlotScale {
        axis: panel.spotChecksViewModel.timeAxis
        width: panel.width - 142 // at its right stands what a chart shows
        valuesWidth: 32
        room: 8
    }

    ListView {
        id: list

        readonly property int headingHeight: 30

        anchors { fill: parent; bottomMargin: timeBar.visible ? timeBar.height : 0 }
        boundsBehavior: Flickable.StopAtBounds
        clip: true
        model: panel.charts

        delegate: Column {
            id: row

            required property var model

            width: list.width

            PlainLabel {
                height: list.headingHeight
                face: Typeface.boldItalic
                font.pixelSize: 16
                leftPadding: 10
                text: row.model.heading
                verticalAlignment: Text.AlignVCenter
                visible: text
            }
            SpotCheckChart {
                width: parent.width
                height: Math.max(panel.charts.areCourses ? 0 : 130,
                                 Math.floor((list.height - panel.charts.headingCount * list.headingHeight) * row.model.share))
                chart: row.model
                plotScale: panel.plotScale
                spotChecksViewModel: panel.spotChecksViewModel
            }
        }

        ScrollBar.vertical: CustomScrollBar { isTabStop: true }
    }

    Rectangle {
        id: timeBar
        anchors.bottom: parent.bottom
        width: parent.width
        height: 40
        color: Color.timeBar
        visible: !panel.charts.areCourses

        TimeTicks {
            plotScale: panel.plotScale
        }
        ZoomControl {
            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
            axis: panel.plotScale.axis
        }
        ZoomWheel {
            height: parent.height
            plotScale: panel.plotScale
        }
    }
}
