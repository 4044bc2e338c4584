import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// What is known of a patient: the label is required.
FormPopup {
    id: form

    required property QtObject patient

    property bool isDateLeft // the user was told that it is incomplete

    function submit() {
        if (!patient.isComplete()) {
            label.forceActiveFocus()
            required.open()
        } else if (patient.isDateOfBirthIncomplete() && !isDateLeft) {
            Array.from(dateParts.children).find(part => part.chosen < 1).forceActiveFocus(Qt.TabFocusReason)
            isDateLeft = true
            incomplete.open()
        } else {
            accepted()
        }
    }

    heading.face: Typeface.black

    Connections {
        target: form.patient
        function onDateOfBirthChanged() { form.isDateLeft = false }
    }

    ScrollArea {
        anchors { fill: parent; topMargin: 24 }
        contentHeight: fields.height + 22 // with the captions below the date

        Column {
            id: fields
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 20

            Caption {
                text: "LABEL:"

                Field {
                    id: label
                    focus: true
                    maximumLength: 16
                    text: form.patient.patientLabel
                    onTextEdited: form.patient.patientLabel = text

                    PlainLabel {
                        anchors { left: parent.right; leftMargin: 10 }
                        anchors.verticalCenter: parent.verticalCenter
                        color: Color.chosenText
                        font.pixelSize: 13
                        text: "required"
                    }
                    Refusal {
                        id: required
                        text: "This field is required!"
                    }
                }
            }
            Caption {
                text: "FULL NAME:"

                Field {
                    text: form.patient.patientFullName
                    onTextEdited: form.patient.patientFullName = text
                }
            }
            Caption {
                text: "ID:"

                Field {
                    maximumLength: 10
                    text: form.patient.patientMRN
                    onTextEdited: form.patient.patientMRN = text
                }
            }
            Caption {
                text: "DOCTOR:"

                Field {
                    text: form.patient.doctor
                    onTextEdited: form.patient.doctor = text
                }
            }
            Caption {
                text: "DOB:"

                Row {
                    id: dateParts
                    spacing: 10

                    Refusal {
                        id: incomplete
                        text: "The date is incomplete. Press OK again to leave it as it was."
                        timeout: 6000
                    }
                    DatePart {
                        caption: "MONTH"
                        chosen: form.patient.month
                        model: form.patient.monthModel
                        onActivated: form.patient.month = textAt(index)
                    }
                    DatePart {
                        caption: "DAY"
                        chosen: form.patient.day
                        model: form.patient.dayModel
                        onActivated: form.patient.day = textAt(index)
                    }
                    DatePart {
                        width: 150
                        caption: "YEAR"
                        chosen: form.patient.year
                        model: form.patient.yearModel
                        onActivated: form.patient.year = textAt(index)
                    }
                }
            }
        }
    }

    component Caption: Column {
        property alias text: caption.text

        spacing: 6

        PlainLabel {
            id: caption
            color: Color.caption
            font.pixelSize: 12
        }
    }
    component Field: CustomTextField {
        caption: parent ? parent.text : ""
        font.pixelSize: 16
        implicitHeight: 40
        implicitWidth: 500
    }
    component Refusal: CustomToolTip {
        id: refusal

        timeout: 2000

        background: Rectangle {
            border { width: 1; color: Color.warningRed }
            color: Color.toolTip
            radius: 5
        }
        contentItem: PlainLabel {
            color: Color.brightRed
            text: refusal.text
        }
    }
    component DatePart: CustomComboBox {
        id: part

        property int chosen

        function enter(event) {
            event.accepted = !popup.visible
            if (event.accepted)
                form.enter(event)
        }

        chosenText: chosen > 0 ? chosen : ""
        customKeyboardNavigation: true // else typing 12 chooses 2
        implicitWidth: 100

        // Qt keeps them to itself, though they mean nothing here while the list is closed.
        Keys.onEnterPressed: enter(event)
        Keys.onReturnPressed: enter(event)

        PlainLabel {
            anchors { top: parent.bottom; topMargin: 4; horizontalCenter: parent.horizontalCenter }
            color: Color.caption
            font.pixelSize: 12
            text: part.caption
        }
    }
}
