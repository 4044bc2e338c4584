import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The titles over a list of sessions. A click on START or PATIENT sorts by it and turns the order.
Item {
    id: header

    property QtObject sessions
    property QtObject columns
    property string headerTitle
    property string secondColumn
    property string thirdColumn
    property int startTimeColumn
    property int patientLabelColumn

    PlainLabel {
        anchors.verticalCenter: parent.verticalCenter
        face: Typeface.bold
        font.pixelSize: 12
        text: header.headerTitle
    }
    Repeater {
        model: [
            {text: "START", x: header.columns.start, column: header.startTimeColumn},
            {text: "PATIENT", x: header.columns.patient, column: header.patientLabelColumn}
        ]

        SortTitle {
            x: modelData.x
            height: header.height
            sortOrder: header.sessions.sortOrder
            selected: header.sessions.sortColumn === modelData.column
            text: modelData.text
            onClicked: header.sessions.sortBy(modelData.column)
        }
    }
    Repeater {
        model: [
            {text: header.secondColumn, x: header.columns.second},
            {text: header.thirdColumn, x: header.columns.third}
        ]

        PlainLabel {
            anchors.verticalCenter: parent.verticalCenter
            x: modelData.x
            color: Color.caption
            font.pixelSize: 12
            text: modelData.text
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
