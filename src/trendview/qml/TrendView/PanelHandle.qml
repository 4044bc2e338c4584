import QtQuick 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Takes a chart by its figures, to drop it below the list of charts.
MouseArea {
    id: handle

    required property string chartName
    required property color chartColor
    required property Item chartList

    property point pressedAt
    property point pointedAt // in the window
    property bool isDragged

    signal droppedBelow()

    cursorShape: isDragged ? Qt.ClosedHandCursor : Qt.OpenHandCursor
    hoverEnabled: true
    preventStealing: true

    onPressed: pressedAt = Qt.point(mouse.x, mouse.y)
    onPositionChanged: {
        if (!pressed)
            return
        pointedAt = mapToItem(null, mouse.x, mouse.y)
        isDragged = isDragged || Math.hypot(mouse.x - pressedAt.x, mouse.y - pressedAt.y) > 8
    }
    onReleased: {
        const isBelow = isDragged && mapToItem(chartList, mouse.x, mouse.y).y > chartList.height
        isDragged = false
        if (isBelow)
            droppedBelow()
    }
    onCanceled: isDragged = false

    Loader {
        active: handle.isDragged
        sourceComponent: Item {
            PlainLabel {
                parent: handle.Window.contentItem
                x: handle.pointedAt.x - width / 2
                y: handle.pointedAt.y - height / 2
                color: handle.chartColor
                face: Typeface.bold
                font.pixelSize: 30
                text: handle.chartName
            }
        }
    }
}
