import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The titles over a list of sessions. A click on one that has a `column` sorts by it and turns the order.
Item {
    id: header

    property QtObject sessions
    property QtObject places
    property string kind
    property var titles

    PlainLabel {
        anchors.verticalCenter: parent.verticalCenter
        face: Typeface.bold
        font.pixelSize: 12
        text: header.kind
    }
    Repeater {
        model: header.titles.filter(each => each.column !== undefined)

        SortTitle {
            x: header.places[modelData.place]
            height: header.height
            sortOrder: header.sessions.sortOrder
            selected: header.sessions.sortColumn === modelData.column
            text: modelData.title
            onClicked: header.sessions.sortBy(modelData.column)
        }
    }
    Repeater {
        model: header.titles.filter(each => each.column === undefined)

        PlainLabel {
            anchors.verticalCenter: parent.verticalCenter
            x: header.places[modelData.place]
            color: Color.caption
            font.pixelSize: 12
            text: modelData.title
        }
    }
    QuietButton {
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        text: header.sessions.isAllSelected ? "UNSELECT ALL" : "SELECT ALL"
        onClicked: {
            if (header.sessions.isAllSelected)
                header.sessions.clearSelection()
            else
                header.sessions.selectAll()
        }
    }
}
