import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0

// One patient with all sessions.
FocusScope {
    id: page

    required property QtObject singlePatientViewModel

    signal goPage(int viewType) // PatientViewType

    NavigationHeader {
        id: header
        width: parent.width
        height: 70
        patient: page.singlePatientViewModel.patient
        previousViewLabel: "ALL PATIENTS"
        onBackButtonClicked: page.goPage(PatientViewType.AllPatients)
        onDeleteButtonClicked: page.singlePatientViewModel.onDeletePatient()
        onEditButtonClicked: page.singlePatientViewModel.onEditPatient()
    }
    SinglePatientContentView {
        anchors { top: header.bottom; topMargin: 8; bottom: parent.bottom }
        width: parent.width
        viewModel: page.singlePatientViewModel
    }
}
