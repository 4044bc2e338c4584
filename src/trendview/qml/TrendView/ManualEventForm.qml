import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// When something happened, and what: an event of the catalogue or the user's own words.
FormPopup {
    id: form

    required property QtObject editor

    readonly property bool isCustom: editor.kind === ManualEventSource.Custom

    isReady: editor.isReady
    title: "NEW EVENT"

    Row {
        id: moment
        x: 48
        y: 20
        spacing: 24

        Caption {
            text: "Date:"

            DateTimePart {
                editor: form.editor
                implicitWidth: 130
                part: PartOfTime.Date
                text: form.editor.eventDate
            }
        }
        Caption {
            text: "Time:"

            Row {
                spacing: 6

                DateTimePart {
                    editor: form.editor
                    focus: true
                    part: PartOfTime.Hour
                    text: form.editor.time.hours
                }
                Colon {}
                DateTimePart {
                    editor: form.editor
                    part: PartOfTime.Minute
                    text: form.editor.time.minutes
                }
                Colon {}
                DateTimePart {
                    editor: form.editor
                    part: PartOfTime.Second
                    text: form.editor.time.seconds
                }
                Colon { text: form.editor.time.meridiem }
            }
        }
    }
    Row {
        anchors { bottom: moment.bottom; bottomMargin: 2; right: parent.right; rightMargin: 48 }
        spacing: 24

        CustomRadioButton {
            checked: !form.isCustom
            text: "predefined"
            onClicked: form.editor.kind = ManualEventSource.Predefined
        }
        CustomRadioButton {
            checked: form.isCustom
            text: "custom"
            onClicked: form.editor.kind = ManualEventSource.Custom
        }
    }
    Loader {
        anchors { top: moment.bottom; topMargin: 24; bottom: parent.bottom }
        x: 48
        width: parent.width - 96
        sourceComponent: form.isCustom ? custom : predefined

        Component {
            id: predefined
            PredefinedEvents {
                editor: form.editor
                onDecided: form.submit()
            }
        }
        Component {
            id: custom
            CustomEvents {
                editor: form.editor
                onDecided: form.submit()
            }
        }
    }

    component Caption: Column {
        property alias text: caption.text

        spacing: 5

        PlainLabel { id: caption }
    }
    component Colon: PlainLabel {
        height: 28
        text: ":"
        verticalAlignment: Text.AlignVCenter
    }
}
