import QtQuick 2.15
import CustomUiComponent 1.0

// Under the last FigureRow.
Item {
    property bool hasMean: true

    width: parent.width
    height: 18

    component Caption: PlainLabel {
        anchors { right: parent.right; bottom: parent.bottom }
        color: "#8C8C8C"
        font.pixelSize: 12
    }
    Caption { anchors.rightMargin: 66; text: "RANGE" }
    Caption { text: "AVG"; visible: parent.hasMean }
}
