import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The foot of the report window: at the left the way back, at the right what a page leads to.
Rectangle {
    id: footer

    property alias backText: back.text
    default property alias content: row.data

    signal back()

    color: Color.panelDeep
    implicitHeight: 60

    Rectangle {
        width: parent.width
        height: 1
        color: Color.line
    }
    BlackButton {
        id: back
        anchors.verticalCenter: parent.verticalCenter
        x: 40
        font.pixelSize: 14
        implicitHeight: 40
        implicitWidth: 200
        onClicked: footer.back()
    }
    Row {
        id: row
        anchors { right: parent.right; rightMargin: 40; verticalCenter: parent.verticalCenter }
        spacing: 15
    }
}
