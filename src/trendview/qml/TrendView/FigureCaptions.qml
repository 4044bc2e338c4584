import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Under the last FigureRow.
Item {
    property bool hasMean: true
    property int meanWidth: 66

    width: parent.width
    height: 18

    component Caption: PlainLabel {
        anchors { right: parent.right; bottom: parent.bottom }
        color: Color.chartText
        font.pixelSize: 12
    }
    Caption { anchors.rightMargin: parent.meanWidth; text: "RANGE" }
    Caption { text: "AVG"; visible: parent.hasMean }
}
