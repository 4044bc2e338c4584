import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The range and the mean of one parameter, in large figures under its name.
Item {
    id: entry

    property var figure // a ChartFigure
    property int size: 50

    readonly property int meanWidth: 66

    width: parent.width
    height: 20 + Math.round(size * 0.85)

    PlainLabel {
        color: entry.figure.color
        face: Typeface.bold
        font.pixelSize: 15
        text: `${entry.figure.name} ${entry.figure.unit}`
    }
    PlainLabel {
        anchors { left: parent.left; right: parent.right; rightMargin: entry.meanWidth; baseline: parent.bottom }
        color: entry.figure.color
        font.pixelSize: entry.size
        fontSizeMode: Text.HorizontalFit
        horizontalAlignment: Text.AlignRight
        text: entry.figure.range
    }
    PlainLabel {
        anchors { right: parent.right; baseline: parent.bottom }
        color: entry.figure.color
        font.pixelSize: 22
        text: entry.figure.mean
    }
}
