import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A text for each line of a chart: one, or those of a pressure, the systolic one over the diastolic one and the mean
// beside them.
Row {
    id: texts

    property var lines: [] // of MeasuredValue
    property string part // "label" or "value"
    property int size: 24

    component LineText: PlainLabel {
        property var line

        color: line.color
        font.pixelSize: texts.lines.length > 1 ? texts.size * 0.8 : texts.size
        text: line[texts.part]
    }

    spacing: 8

    Column {
        id: pair
        anchors.verticalCenter: parent.verticalCenter

        Repeater {
            model: texts.lines.slice(0, 2)

            Column {
                anchors.horizontalCenter: parent.horizontalCenter

                Rectangle {
                    width: pair.width
                    height: 1
                    color: Color.caption
                    visible: index > 0
                }
                LineText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    line: modelData
                }
            }
        }
    }
    Repeater {
        model: texts.lines.slice(2)

        LineText {
            anchors.verticalCenter: parent.verticalCenter
            line: modelData
        }
    }
}
