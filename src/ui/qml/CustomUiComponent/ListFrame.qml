import QtQuick 2.15
import Styling 1.0

// What every list lies in: its `titles` stand above the line, in line with the contents of the rows below it.
SunkenFrame {
    id: frame

    default property alias rows: body.data
    property alias titles: band.data
    property alias titled: band.visible

    readonly property real titlesWidth: band.width
    readonly property real edges: body.anchors.topMargin + body.anchors.bottomMargin // beside the rows

    Item {
        id: band
        x: 18
        width: parent.width - 38
        height: 40
    }
    Rectangle {
        x: 1
        y: band.height
        width: parent.width - 2
        height: 1
        color: Color.separator
        visible: band.visible
    }
    Item {
        id: body
        anchors { fill: parent; topMargin: band.height + 1; leftMargin: 8; bottomMargin: 4 }
    }
}
