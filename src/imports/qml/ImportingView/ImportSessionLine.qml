import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One session in a list.
StripedRow {
    id: row

    property var session // the roles of its row
    property QtObject columns

    signal uncombineClicked()

    highlighted: session.selected

    contentItem: Item {
        PlainLabel {
            anchors.verticalCenter: parent.verticalCenter
            width: 60
            color: Color.caption
            horizontalAlignment: Text.AlignRight
            text: row.session.index + 1
        }
        ListCell {
            x: row.columns.start
            text: row.session.startDateTimeStr
        }
        ListCell {
            x: row.columns.second
            text: row.session.endDateTimeStr || row.session.spotCheckType
        }
        ListCell {
            x: row.columns.third
            text: row.session.durationStr
        }
        ListCell {
            x: row.columns.patient
            width: (row.session.isEmpty || !row.session.isOriginal ? row.columns.status : parent.width) - x
            color: row.session.isAssociatedToPatient || row.highlighted ? Color.white : Color.lightBlue
            elide: Text.ElideMiddle // two labels may differ at the end alone
            text: row.session.patientLabelStr
        }
        Row {
            anchors.verticalCenter: parent.verticalCenter
            x: row.columns.status
            spacing: 6
            visible: row.session.isEmpty

            Glyph {
                anchors.verticalCenter: parent.verticalCenter
                color: Color.caution
                size: 16
                source: Icons.noValidData
            }
            PlainLabel {
                color: Color.caution
                text: "No Valid Data"
            }
        }
        QuietButton {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            focusPolicy: row.ListView.isCurrentItem ? Qt.StrongFocus : Qt.ClickFocus // Tab skips other rows
            text: "UN-COMBINE"
            visible: !row.session.isOriginal
            onClicked: row.uncombineClicked()
        }
    }
}
