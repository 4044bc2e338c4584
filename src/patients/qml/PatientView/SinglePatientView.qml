import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0

// One patient with all sessions.
FocusScope {
    id: page

    required property QtObject patientPage

    signal goPage(int viewType) // PatientViewType

    NavigationHeader {
        id: header
        width: parent.width
        height: 70
        patient: page.patientPage.patient
        previousViewLabel: "ALL PATIENTS"
        onBackButtonClicked: page.goPage(PatientViewType.AllPatients)
        onDeleteButtonClicked: page.patientPage.deletePatient()
        onEditButtonClicked: page.patientPage.editPatient()
    }
    SinglePatientContentView {
        anchors { top: header.bottom; topMargin: 8; bottom: parent.bottom }
        width: parent.width
        patientPage: page.patientPage
    }
}
