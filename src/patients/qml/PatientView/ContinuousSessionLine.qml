import QtQuick 2.15
import CustomUiComponent 1.0

// A continuous session.
StripedRow {
    id: row

    property string commentsText
    property string dateText
    property string durationText
    property string timeText

    contentItem: Row {
        ListCell { width: 140; text: row.dateText }
        ListCell { width: 140; text: row.timeText }
        ListCell { width: 140; text: row.durationText }
        ListCell {
            width: parent.width - x
            text: row.commentsText
        }
    }
}
