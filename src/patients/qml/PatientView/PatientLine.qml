import QtQuick 2.15
import CustomUiComponent 1.0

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

            PatientCell {
                width: row.columnWidths[index]
                text: row.texts[index]
            }
        }
    }
}
