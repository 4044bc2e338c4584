import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One patient in the list.
StripedRow {
    id: row

    property var columnWidths
    property string patientLabel
    property string patientName
    property string patientMRN
    property string doctor
    property int numOfContinuous
    property int numOfSpotCheck
    property string latestImportDateTime
    readonly property var texts: [patientLabel, patientName, patientMRN, doctor, numOfContinuous,
                                  numOfSpotCheck, latestImportDateTime]

    contentItem: Row {
        Repeater {
            model: row.texts.length

            PlainLabel {
                width: row.columnWidths[index]
                height: row.height
                elide: Text.ElideRight
                rightPadding: 18 // as far as the titles go
                text: row.texts[index]
                verticalAlignment: Text.AlignVCenter
            }
        }
    }
}
