import QtQuick 2.15

// An upright line through a chart at the time that is read, with what the chart says there.
Item {
    id: readOut

    property alias axis: box.axis
    property alias time: box.time
    property alias text: box.text

    anchors.fill: parent

    Rectangle {
        color: "#1199C3"
        height: parent.height
        width: 2
        x: Math.round(Math.max(0, Math.min(box.middle - 1, parent.width - width)))
    }
    ReadOutBox {
        id: box
        anchors.verticalCenter: parent.verticalCenter
    }
}
