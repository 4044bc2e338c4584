import QtQuick 2.15
import Styling 1.0

// The line under a strip of tabs. It is open where the selected tab goes over into its page.
Item {
    id: line

    property color lineColor: Color.line
    property real emptyLineStartPoint: 0
    property real emptyLineEndPoint: 0

    implicitHeight: 1

    Rectangle {
        width: Math.min(line.emptyLineStartPoint, line.width)
        height: line.height
        color: line.lineColor
    }
    Rectangle {
        x: line.emptyLineEndPoint
        width: Math.max(line.width - x, 0)
        height: line.height
        color: line.lineColor
    }
}
