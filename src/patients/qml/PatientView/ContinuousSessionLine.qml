import QtQuick 2.15
import CustomUiComponent 1.0

// A continuous session.
SelectableRow {
    id: row

    contentItem: Row {
        ListCell { width: 140; text: row.entry.sessionDate }
        ListCell { width: 140; text: row.entry.sessionTime }
        ListCell {
            width: 140
            text: row.entry.isEmpty ? "" : row.entry.sessionDuration

            NoValidData {
                anchors.verticalCenter: parent.verticalCenter
                visible: row.entry.isEmpty
            }
        }
        ListCell {
            width: parent.width - x
            text: row.entry.sessionComments
        }
    }
}
