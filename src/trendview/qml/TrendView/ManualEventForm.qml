import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// When something happened, and what: an event of the catalogue or the user's own words.
PanelPopup {
    id: form

    required property QtObject editor

    readonly property bool isCustom: editor.kind === ManualEventSource.Custom

    signal accepted()
    signal rejected()

    function submit() {
        if (editor.isReady)
            accepted()
    }

    contentItem: Item {
        Keys.onEscapePressed: form.rejected()
        Keys.onEnterPressed: if (!event.isAutoRepeat) form.submit()
        Keys.onReturnPressed: if (!event.isAutoRepeat) form.submit()

        PlainLabel {
            id: heading
            y: 24
            anchors.horizontalCenter: parent.horizontalCenter
            face: Typeface.light
            font.pixelSize: 24
            text: "NEW EVENT"
        }
        Row {
            id: moment
            anchors { top: heading.bottom; topMargin: 20 }
            x: 48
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
            anchors { top: moment.bottom; topMargin: 24; bottom: buttons.top; bottomMargin: 20 }
            x: 48
            width: parent.width - 96
            sourceComponent: form.isCustom ? custom : predefined

            Component {
                id: predefined
                PredefinedEvents { editor: form.editor }
            }
            Component {
                id: custom
                CustomEvents { editor: form.editor }
            }
        }
        Row {
            id: buttons
            anchors { bottom: parent.bottom; bottomMargin: 24; horizontalCenter: parent.horizontalCenter }
            spacing: 24

            BlackButton {
                text: "Cancel"
                onClicked: form.rejected()
            }
            BlueButton {
                enabled: form.editor.isReady
                text: "OK"
                onClicked: form.accepted()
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
