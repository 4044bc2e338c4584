import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The range and the mean of one parameter, in large figures under its name. In a low row the name stands beside them.
Item {
    id: entry

    property var figure // a ChartFigure
    property real size: 50 // of the range
    property int meanWidth: 66
    property bool isLow

    width: parent.width
    height: 20 + Math.round(size * 0.85)

    PlainLabel {
        id: name
        y: entry.isLow ? 3 : 0
        color: entry.figure.color
        face: Typeface.bold
        font.pixelSize: 15
        text: `${entry.figure.name} ${entry.figure.unit}`
    }
    PlainLabel {
        anchors.top: name.bottom
        color: entry.figure.color
        font.pixelSize: 12
        opacity: 0.7
        text: "recalculated"
        visible: entry.figure.isRecalculated
    }
    PlainLabel {
        id: range
        anchors { right: parent.right; rightMargin: entry.meanWidth }
        y: parent.height - (entry.isLow ? height : baselineOffset)
        width: parent.width - entry.meanWidth - (entry.isLow ? 80 : 0)
        color: entry.figure.color
        font.pixelSize: entry.size
        fontSizeMode: Text.HorizontalFit
        horizontalAlignment: Text.AlignRight
        text: entry.figure.range || entry.figure.mean
    }
    PlainLabel {
        anchors { right: parent.right; baseline: range.baseline }
        color: entry.figure.color
        font.pixelSize: 22
        text: entry.figure.range ? entry.figure.mean : ""
    }
}
