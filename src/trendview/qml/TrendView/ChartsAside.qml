import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The charts that were put aside. A click brings one back, and so does dragging it up to the others.
GridView {
    id: grid

    property QtObject charts // of the current channel

    boundsBehavior: Flickable.StopAtBounds
    cellHeight: 25
    cellWidth: Math.floor((width - 10) / 4)
    clip: true
    model: charts ? charts.aside : null

    ScrollBar.vertical: CustomScrollBar {}

    delegate: PushButton {
        id: cell

        required property int index
        required property string name
        required property color color

        property string toolTipText: `Bring ${name} back` // only spoken

        height: grid.cellHeight
        width: grid.cellWidth
        leftInset: 3 // room for the focus ring
        topInset: 3
        leftPadding: 5
        rightPadding: 2
        topPadding: 3
        z: visualFocus ? 1 : 0

        onClicked: grid.charts.bringBack(index)

        background: ButtonFace { button: cell; radius: 3 }
        contentItem: PlainLabel {
            color: cell.color
            fontSizeMode: Text.HorizontalFit
            horizontalAlignment: Text.AlignHCenter
            text: cell.name
            verticalAlignment: Text.AlignVCenter

            Accessible.ignored: true
        }

        DragHandler {
            id: drag

            property point pointed // in the window

            cursorShape: Qt.ClosedHandCursor
            target: null

            onCentroidChanged: if (active) pointed = centroid.scenePosition
            onActiveChanged: {
                if (!active && grid.mapFromItem(null, pointed.x, pointed.y).y < 0)
                    grid.charts.bringBack(cell.index)
            }
        }
        PlainLabel {
            color: cell.color
            face: Typeface.bold
            font.pixelSize: 30
            parent: cell.Window.contentItem
            text: cell.name
            visible: drag.active
            x: drag.pointed.x - width / 2
            y: drag.pointed.y - height / 2
        }
    }
}
