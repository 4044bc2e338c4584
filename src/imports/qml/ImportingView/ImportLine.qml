import QtQuick 2.15
import CustomUiComponent 1.0

// One import in the table of all.
SelectableRow {
    id: row

    property var columnWidths

    signal calculate()

    contentItem: Row {
        ListCell { width: row.columnWidths[0]; text: row.entry.downloadDate }
        ListCell { width: row.columnWidths[1]; text: row.entry.recordingDateRange }
        Item {
            width: row.columnWidths[2]
            height: parent.height

            TaskButtonResult {
                width: resultLabel ? parent.width - 10 : 100
                anchors.verticalCenter: parent.verticalCenter
                isTabStop: row.ListView.isCurrentItem
                isWorking: row.entry.isCalculating
                resultLabel: row.entry.dataCaptureTime
                taskBtnLabel: "CALCULATE"
                onClicked: row.calculate()
            }
        }
        ListCell { width: row.columnWidths[3]; text: row.entry.numberOfContinuousData }
        ListCell { width: row.columnWidths[4]; text: row.entry.numberOfSpotCheckData }
    }
}
