import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One session in a list.
SelectableRow {
    id: row

    property QtObject places

    signal uncombineClicked()

    contentItem: Item {
        PlainLabel {
            anchors.verticalCenter: parent.verticalCenter
            width: 60
            color: Color.caption
            horizontalAlignment: Text.AlignRight
            text: row.entry.index + 1
        }
        ListCell {
            x: row.places.start
            text: row.entry.startDateTimeStr
        }
        ListCell {
            x: row.places.second
            text: row.entry.endDateTimeStr || row.entry.spotCheckType
        }
        ListCell {
            x: row.places.third
            text: row.entry.durationStr
        }
        ListCell {
            x: row.places.patient
            width: (row.entry.isEmpty || !row.entry.isOriginal ? row.places.status : parent.width) - x
            color: row.entry.isAssociatedToPatient || row.highlighted ? Color.white : Color.lightBlue
            elide: Text.ElideMiddle // two labels may differ at the end alone
            text: row.entry.patientLabelStr
        }
        NoValidData {
            anchors.verticalCenter: parent.verticalCenter
            x: row.places.status
            visible: row.entry.isEmpty
        }
        QuietButton {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            focusPolicy: row.ListView.isCurrentItem ? Qt.StrongFocus : Qt.ClickFocus // Tab skips other rows
            text: "UN-COMBINE"
            visible: !row.entry.isOriginal
            onClicked: row.uncombineClicked()
        }
    }
}
