import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A continuous session.
StripedRow {
    id: row

    property string commentsText
    property string dateText
    property string durationText
    property string timeText

    contentItem: Row {
        spacing: 10

        Cell { text: row.dateText }
        Cell { text: row.timeText }
        Cell { text: row.durationText }
        PlainLabel {
            width: parent.width - x
            height: parent.height
            elide: Text.ElideRight
            maximumLineCount: 1
            text: row.commentsText
            verticalAlignment: Text.AlignVCenter
        }
    }

    component Cell: PlainLabel {
        width: 140
        height: parent.height
        verticalAlignment: Text.AlignVCenter

        Rectangle {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            width: 1
            height: parent.height / 2
            color: Color.fieldLine
        }
    }
}
