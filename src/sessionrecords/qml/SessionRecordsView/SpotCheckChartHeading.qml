import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The channel to which the charts below belong.
Item {
    property alias text: title.text
    property alias icon: logo.source

    Artwork {
        id: logo
        anchors.verticalCenter: parent.verticalCenter
        x: 10
        sourceSize: Qt.size(90, 25)

        Accessible.name: title.text
        Accessible.role: Accessible.Graphic
    }
    PlainLabel {
        id: title
        anchors.verticalCenter: parent.verticalCenter
        x: 10
        face: Typeface.boldItalic
        font.pixelSize: 16
        visible: !logo.source.toString()
    }
}
