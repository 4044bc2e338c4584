import QtQuick 2.15
import Styling 1.0

// A crosshair: an upright line through a plot at the time that is read, with what the chart says there.
Item {
    id: readOut

    property alias plotScale: box.plotScale
    property alias time: box.time
    property alias text: box.text

    anchors.fill: parent

    Rectangle {
        color: Color.readOut
        height: parent.height
        width: 2
        x: Math.round(Math.max(0, Math.min(box.middle - 1, parent.width - width)))
    }
    ReadOutBox {
        id: box
        anchors.verticalCenter: parent.verticalCenter
    }
}
