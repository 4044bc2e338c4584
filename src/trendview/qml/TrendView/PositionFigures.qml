import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// How long the patient lay on each side: in all, and on average before the next turn.
Column {
    id: panel

    required property var figures // a ChartFigure for each side

    leftPadding: 20

    component Time: Column {
        property alias caption: caption.text
        property alias size: time.font.pixelSize
        property alias text: time.text

        anchors.right: parent.right

        PlainLabel {
            id: time
            anchors.right: parent.right
            face: Typeface.bold
        }
        PlainLabel {
            id: caption
            anchors.right: parent.right
            color: Color.chartText
            face: Typeface.bold
            font.pixelSize: Math.min(12, panel.height * 0.04)
        }
    }

    Repeater {
        model: panel.figures

        Item {
            width: panel.width - panel.leftPadding
            height: panel.height / 3

            Rectangle {
                width: parent.width
                height: 1
                color: Color.chartLine
                visible: index > 0
            }
            PlainLabel {
                anchors.verticalCenter: parent.verticalCenter
                face: Typeface.bold
                font.pixelSize: 20
                text: modelData.name
            }
            Column {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }

                Time { caption: "TOTAL TIME (H:M:S)"; size: Math.min(40, panel.height * 0.13); text: modelData.total }
                Time { caption: "AVG TIME IN POS (H:M:S)"; size: 20; text: modelData.mean }
            }
        }
    }
}
