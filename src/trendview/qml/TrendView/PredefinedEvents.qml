import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The catalogue of manual events: a tab for each care area, then a category, then the event.
Item {
    id: events

    required property QtObject editor

    signal decided()

    Row {
        id: tabs
        spacing: 5

        Repeater {
            model: events.editor.typeList

            CustomTabButton {
                width: (events.width - 3 * tabs.spacing) / 4
                height: 34
                checked: index === events.editor.typeIndex
                font.pixelSize: 16
                text: modelData
                onClicked: events.editor.typeIndex = index
            }
        }
    }
    TopBorderLine {
        readonly property Item tab: tabs.children[Math.max(0, events.editor.typeIndex)]

        anchors.top: tabs.bottom
        width: parent.width
        emptyLineStartPoint: events.editor.typeIndex < 0 ? width : tab.x + 1
        emptyLineEndPoint: events.editor.typeIndex < 0 ? width : tab.x + tab.width - 1
    }
    PlainLabel {
        anchors.centerIn: parent
        color: Color.caption
        text: "Choose a care area."
        visible: events.editor.typeIndex < 0
    }

    EventChoice {
        id: categories
        anchors { top: tabs.bottom; topMargin: 10; bottom: parent.bottom }
        width: 180
        chosen: events.editor.categoryIndex
        model: events.editor.categoryList
        rowHeight: 40
        onChose: events.editor.categoryIndex = index
    }
    EventChoice {
        anchors { top: categories.top; bottom: parent.bottom; left: categories.right; leftMargin: 20 }
        anchors.right: parent.right
        chosen: events.editor.eventIndex
        model: events.editor.eventList
        onChose: events.editor.eventIndex = index
        onDecided: events.decided()
    }
}
