import QtQuick 2.15
import Styling 1.0

// Whose data a page shows, the way back, and what can be done with the patient.
Item {
    id: header

    property var patient: ({label: "", name: "", id: "", doctor: "", dateOfBirth: ""}) // a PatientHeading
    property string previousViewLabel: "Available data"
    property bool editButtonEnabled: true
    property bool deleteButtonEnabled: true
    default property alias tools: toolRow.data // stand before the buttons

    signal backButtonClicked()
    signal editButtonClicked()
    signal deleteButtonClicked()

    implicitHeight: 60

    GlyphButton {
        anchors.verticalCenter: parent.verticalCenter
        x: (texts.x - width) / 2
        icon.source: Icons.back
        size: 38
        text: header.previousViewLabel
        onClicked: header.backButtonClicked()
    }

    Row {
        id: texts

        readonly property real stretch: (actions.x - x - 20) / 615 // 1 where all have the widths below

        anchors.verticalCenter: parent.verticalCenter
        x: 129
        spacing: 5

        Repeater {
            model: [
                {caption: "LABEL:", value: header.patient.label, width: 146},
                {caption: "NAME:", value: header.patient.name, width: 131},
                {caption: "ID:", value: header.patient.id, width: 95},
                {caption: "DOCTOR:", value: header.patient.doctor, width: 128},
                {caption: "DOB:", value: header.patient.dateOfBirth, width: 95}
            ]

            Column {
                PlainLabel {
                    height: 20
                    color: Color.caption
                    font.pixelSize: 12
                    text: modelData.caption
                    verticalAlignment: Text.AlignVCenter
                }
                PlainLabel {
                    width: modelData.width * texts.stretch
                    height: 34
                    elide: Text.ElideRight
                    face: Typeface.bold
                    fontSizeMode: Text.Fit
                    lineHeight: 0.95
                    minimumPixelSize: 11
                    rightPadding: 8 // one value must not run into the next
                    text: modelData.value
                    wrapMode: Text.Wrap

                    WholeText {}
                }
            }
        }
    }

    Row {
        id: actions
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter }
        spacing: 16

        Row {
            id: toolRow
            anchors.verticalCenter: parent.verticalCenter
            visible: children.length > 0
        }
        GlyphButton {
            enabled: header.editButtonEnabled
            icon.source: Icons.editPatient
            size: 38
            text: "Patient Info"
            onClicked: header.editButtonClicked()
        }
        GlyphButton {
            enabled: header.deleteButtonEnabled
            icon.source: Icons.trash
            size: 38
            text: "Delete Patient"
            onClicked: header.deleteButtonClicked()
        }
    }
}
