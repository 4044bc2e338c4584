import QtQuick 2.15
import CustomUiComponent 1.0

// One import in the table of all.
StripedRow {
    id: row

    property var columnWidths

    signal calculate()

    contentItem: Row {
        ListCell { width: row.columnWidths[0]; text: model.downloadDate }
        ListCell { width: row.columnWidths[1]; text: model.recordingDateRange }
        Item {
            width: row.columnWidths[2]
            height: parent.height

            TaskButtonResult {
                width: resultLabel ? parent.width - 10 : 100
                anchors.verticalCenter: parent.verticalCenter
                isTabStop: row.ListView.isCurrentItem
                isWorking: model.isCalculating
                resultLabel: model.dataCaptureTime
                taskBtnLabel: "CALCULATE"
                onClicked: row.calculate()
            }
        }
        ListCell { width: row.columnWidths[3]; text: model.numberOfContinuousData }
        ListCell { width: row.columnWidths[4]; text: model.numberOfSpotCheckData }
    }
}
