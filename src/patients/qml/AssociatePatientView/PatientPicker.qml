import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import PatientView 1.0
import Styling 1.0

// The patients, to pick the one to whom data belongs, or to make a new one.
FormPopup {
    id: picker

    required property QtObject patients
    required property string sessions // what gets the patient, and whose it is until then

    readonly property var columns: [
        {title: "LABEL", column: PatientColumn.Label, role: "label",
            width: 146, filterHint: "Part of the label"},
        {title: "NAME", column: PatientColumn.Name, role: "name",
            width: 172, filterHint: "Part of the name"},
        {title: "ID", column: PatientColumn.Mrn, role: "identificationNumber",
            width: 98, filterHint: "Part of the ID"},
        {title: "DOB", column: PatientColumn.Dob, role: "dateOfBirth",
            width: 96},
        {title: "DOCTOR", column: PatientColumn.Doctor, role: "doctor",
            width: 140, filterHint: "Part of the doctor's name"}
    ]

    isReady: patients.selectedCount > 0
    submitText: "Associate"
    title: "Please choose a patient to associate data with."

    PlainLabel {
        id: described
        y: 4
        anchors.horizontalCenter: parent.horizontalCenter
        width: parent.width - 80
        horizontalAlignment: Text.AlignHCenter
        text: picker.sessions
        wrapMode: Text.Wrap
    }
    PlainLabel {
        id: filterCaption
        anchors { left: frame.left; top: described.bottom; topMargin: 4 }
        color: Color.caption
        font.pixelSize: 12
        text: "FILTER"
    }
    FilterField {
        id: filter
        anchors { left: frame.left; top: filterCaption.bottom; topMargin: 4 }
        list: picker.patients
        maximumLength: 100
        placeholderText: header.selected.filterHint
                         || "Date of birth, as in " + picker.patients.dateOfBirthExample
        rows: list
    }
    GlyphButton {
        anchors { right: frame.right; bottom: filter.bottom }
        icon.source: Icons.newPatient
        size: 38
        text: "NEW PATIENT"
        onClicked: {
            filter.forceActiveFocus() // one Enter too many must not open another form
            picker.patients.newPatient()
        }
    }
    ListFrame {
        id: frame
        anchors { top: filter.bottom; topMargin: 16; bottom: parent.bottom }
        x: 40
        width: parent.width - 80
        titles: TableTitles {
            id: header
            height: parent.height
            columns: picker.columns
            list: picker.patients
            widths: columns.map(column => column.width)
            onSorted: {
                filter.apply()
                if (!byKey) {
                    filter.forceActiveFocus()
                    filter.selectAll()
                }
            }
        }

        PagedListView {
            id: list
            anchors.fill: parent
            model: picker.patients

            delegate: PatientLine {
                columns: picker.columns
                entry: model
                list: picker.patients
                widths: header.widths
                onOpened: picker.accepted()
            }
        }
        NoMatchNote {
            column: header.selected.title
            visible: picker.patients.isNothingFound
        }
    }

    Connections {
        target: picker.patients
        function onPatientSelected(row) {
            list.currentIndex = row
            list.positionViewAtIndex(row, ListView.Center)
        }
    }
}
