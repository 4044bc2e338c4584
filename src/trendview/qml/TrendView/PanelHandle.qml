import QtQuick 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Takes a chart by its figures: dropped below the charts, it is put aside.
MouseArea {
    id: handle

    required property Item row

    readonly property Item list: row.view
    property point pressedAt
    property point pointedAt // in the window
    property bool isDragged

    cursorShape: isDragged ? Qt.ClosedHandCursor : Qt.OpenHandCursor
    enabled: row.canMinimize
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
        const isBelow = isDragged && mapToItem(list, mouse.x, mouse.y).y > list.height
        isDragged = false
        if (isBelow)
            list.model.minimize(row.chart.index)
    }
    onCanceled: isDragged = false

    Loader {
        active: handle.isDragged
        sourceComponent: Item {
            PlainLabel {
                parent: handle.Window.contentItem
                x: handle.pointedAt.x - width / 2
                y: handle.pointedAt.y - height / 2
                color: handle.row.chart.color
                face: Typeface.bold
                font.pixelSize: 30
                text: handle.row.chart.name
            }
        }
    }
}
