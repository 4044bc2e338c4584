import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The user's own words for an event, new or from those that he used before.
Item {
    id: events

    required property QtObject editor

    signal decided()

    Component.onCompleted: field.forceActiveFocus()

    SunkenFrame {
        anchors { top: parent.top; bottom: field.top; bottomMargin: 12 }
        width: parent.width

        EventChoice {
            id: history
            anchors { fill: parent; margins: 8 }
            chosen: events.editor.history.indexOf(events.editor.text)
            hasTrash: true
            model: events.editor.history
            onChose: events.editor.text = events.editor.history[index]
            onDecided: events.decided()
            onTrashed: {
                field.forceActiveFocus() // the next Enter would choose the row that comes to lie there
                events.editor.deleteCustomEventHistory(index)
            }
        }
        PlainLabel {
            anchors.centerIn: parent
            color: Color.caption
            text: "Events that you enter are offered here again."
            visible: history.count === 0
        }
    }
    CustomTextField {
        id: field
        anchors.bottom: parent.bottom
        width: parent.width
        height: 40
        caption: "Event"
        font.pixelSize: 16
        placeholderText: "new custom event"
        text: events.editor.text
        onTextEdited: events.editor.text = text
    }
}
