import QtQuick 2.15
import Styling 1.0

// A form: its title, what there is to fill in, and its answer. Enter means OK, unless the focus is on another button.
PanelPopup {
    id: form

    default property alias contents: content.data
    property alias heading: heading
    property alias title: heading.text
    property alias submitText: ok.text
    property alias isReady: ok.enabled

    function submit() { accepted() }
    function enter(event) {
        if (isReady && !event.isAutoRepeat)
            submit()
    }

    contentItem: FocusScope {
        focus: true

        Keys.onEscapePressed: form.rejected()
        Keys.onEnterPressed: form.enter(event)
        Keys.onReturnPressed: form.enter(event)

        PlainLabel {
            id: heading
            y: 24
            anchors.horizontalCenter: parent.horizontalCenter
            face: Typeface.light
            font.pixelSize: 24
        }
        Item {
            id: content
            anchors { top: heading.bottom; bottom: buttons.top; bottomMargin: 20 }
            width: parent.width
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
                id: ok
                text: "OK"
                onClicked: form.submit()
            }
        }
    }
}
