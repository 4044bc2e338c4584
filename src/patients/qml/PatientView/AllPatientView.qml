import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The list of all patients with its filter, over a PatientsViewModel.
FocusScope {
    id: view

    required property QtObject patientsViewModel
    readonly property QtObject allPatients: patientsViewModel.allPatients

    readonly property var columns: [
        {title: "LABEL", column: PatientColumn.Label, role: "label",
            share: 0.16, filterHint: "Part of the label"},
        {title: "NAME", column: PatientColumn.Name, role: "name",
            share: 0.165, filterHint: "Part of the name"},
        {title: "ID", column: PatientColumn.Mrn, role: "identificationNumber",
            share: 0.11, filterHint: "Part of the ID"},
        {title: "DOCTOR", column: PatientColumn.Doctor, role: "doctor",
            share: 0.13, filterHint: "Part of the doctor's name"},
        {title: "CONTINUOUS DATA", column: PatientColumn.ContinuousData, role: "continuousSessions",
            share: 0.14, filterHint: "Number of continuous sessions"},
        {title: "SPOT CHECK", column: PatientColumn.SpotCheckData, role: "spotChecks",
            share: 0.11, filterHint: "Number of spot checks"},
        {title: "MOST RECENT IMPORT", column: PatientColumn.MostRecentImport, role: "mostRecentImport",
            share: 0.185, filterHint: "Choose another column to filter"}
    ]
    readonly property bool isFilterEnabled: allPatients.sortColumn !== PatientColumn.MostRecentImport
    readonly property bool isCountFiltered:
        [PatientColumn.ContinuousData, PatientColumn.SpotCheckData].includes(allPatients.sortColumn)

    signal patientOpened() // the selected one

    function createPatient() {
        (filter.enabled ? filter : patients).forceActiveFocus() // one Enter too many must not open another form
        patientsViewModel.createPatient()
    }

    PlainLabel {
        anchors { bottom: filter.top; bottomMargin: 4; left: filter.left }
        color: Color.caption
        font.pixelSize: 12
        text: "FILTER"
    }
    FilterField {
        id: filter
        anchors { bottom: newPatient.bottom; left: frame.left }
        enabled: view.isFilterEnabled
        list: view.allPatients
        maximumLength: 21
        placeholderText: header.selected.filterHint
        rows: patients
        validator: view.isCountFiltered ? count : null

        RegularExpressionValidator {
            id: count
            regularExpression: /[0-9]{0,7}/
        }
    }
    PlainLabel {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: newPatient.verticalCenter }
        font.pixelSize: 18
        text: "ALL PATIENTS"
    }
    GlyphButton {
        id: newPatient
        anchors { right: parent.right; rightMargin: 20 }
        y: 12
        icon.source: Icons.newPatient
        size: 38
        text: "NEW PATIENT"
        onClicked: view.createPatient()
    }

    ListFrame {
        id: frame
        anchors { fill: parent; topMargin: 80; leftMargin: 20; rightMargin: 20; bottomMargin: 20 }
        titled: patients.count + view.allPatients.filterText.length > 0
        titles: TableTitles {
            id: header
            height: parent.height
            columns: view.columns
            list: view.allPatients
            widths: columns.map(column => Math.floor(column.share * frame.titlesWidth))
            onSorted: {
                filter.apply()
                if (!byKey && filter.enabled) { // whoever looks for a doctor goes on with his name
                    filter.forceActiveFocus()
                    filter.selectAll()
                }
            }
        }

        PagedListView {
            id: patients

            property real place: -1 // while the list is read again

            anchors.fill: parent
            model: view.allPatients
            delegate: PatientLine {
                columns: view.columns
                entry: model
                list: view.allPatients
                widths: header.widths
                onOpened: view.patientOpened()
                onRightClicked: {
                    view.allPatients.rightClick(index)
                    view.patientsViewModel.openMenu(mouseX, mouseY)
                }
            }

            // Who comes back or changed a patient stays where he was, with the selected patient in sight.
            Connections {
                target: view.allPatients
                function onModelAboutToBeReset() { patients.place = patients.contentY }
                function onReloaded() {
                    if (patients.place < 0)
                        return
                    const selected = view.allPatients.firstSelected()
                    patients.currentIndex = selected >= 0 ? selected : Math.max(0, patients.currentIndex)
                    patients.forceLayout()
                    const lowest = Math.max(0, patients.contentHeight - patients.height)
                    patients.contentY = Math.min(patients.place, lowest)
                    if (selected >= 0)
                        patients.positionViewAtIndex(selected, ListView.Contain)
                    patients.place = -1
                }
            }
        }

        NoMatchNote {
            column: header.selected.title
            visible: view.allPatients.isNothingFound && view.allPatients.filterText
        }
        EmptyNote {
            glyph: Icons.patients
            text: "They come with the imports, and you can add them here."
            title: "There are no patients yet"
            visible: view.allPatients.isNothingFound && !view.allPatients.filterText

            FooterButton {
                anchors.horizontalCenter: parent.horizontalCenter
                text: "New Patient"
                onClicked: view.createPatient()
            }
        }
    }
}
