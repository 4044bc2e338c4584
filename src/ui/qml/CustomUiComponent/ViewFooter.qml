import QtQuick 2.15
import Styling 1.0

// The foot of a page, with the maker's mark. What a page puts into it, its buttons, stands at the right.
Item {
    id: footer

    property bool barVisible: true
    default property alias content: row.data

    implicitHeight: 50

    Rectangle {
        anchors.fill: parent
        color: Color.panelDeep
        visible: footer.barVisible

        Rectangle {
            width: parent.width
            height: 1
            color: Color.line
        }
    }

    Artwork {
        anchors { left: parent.left; leftMargin: 17; verticalCenter: parent.verticalCenter }
        source: "qrc:/Images/Extra/logo_Ostrana_Sulkan.svg"
        sourceSize: Qt.size(60, 45)
    }

    Row {
        id: row
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter }
        spacing: 10
    }
}
