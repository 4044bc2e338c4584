import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0

// The patients screen: the list of all patients and, above it while open, the page of one.
FocusScope {
    id: page

    required property QtObject patientsViewModel
    readonly property QtObject allPatients: patientsViewModel.allPatients
    readonly property QtObject patientPage: patientsViewModel.patientPage
    readonly property bool isPatientOpen: pages.depth > 1

    signal viewChanged(int currentView) // PatientViewType

    // A patient's page is that of the selected one. Without him the list is shown.
    function changeStackView(viewType) {
        const opens = viewType === PatientViewType.PatientData && patientsViewModel.openSelectedPatient()
        if (!opens) {
            patientsViewModel.refreshList()
            pages.pop(null)
        } else if (!isPatientOpen) {
            pages.push(singlePatient)
        }
        viewChanged(opens ? PatientViewType.PatientData : PatientViewType.AllPatients)
    }

    PageStack {
        id: pages
        anchors { fill: parent; bottomMargin: footer.height }
        focus: true
        initialItem: AllPatientView {
            patientsViewModel: page.patientsViewModel
            onPatientOpened: page.changeStackView(PatientViewType.PatientData)
        }

        onCurrentItemChanged: if (currentItem) currentItem.forceActiveFocus()
    }

    ViewFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width

        FooterButton {
            enabled: page.isPatientOpen ? page.patientPage.isItemSelected
                                        : page.allPatients.selectedCount === 1
            text: "OK"
            onClicked: {
                if (page.isPatientOpen)
                    page.patientPage.showSelected()
                else
                    page.changeStackView(PatientViewType.PatientData)
            }
        }
    }

    Component {
        id: singlePatient

        SinglePatientView {
            patientPage: page.patientPage
            onGoPage: page.changeStackView(viewType)
        }
    }

    Connections {
        target: page.patientsViewModel
        function onViewPatient() { page.changeStackView(PatientViewType.PatientData) }
    }
    Connections {
        target: page.patientPage
        function onPatientDeleted() { page.changeStackView(PatientViewType.AllPatients) }
    }
}
