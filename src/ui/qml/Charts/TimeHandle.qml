import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0
import Styling 1.0

// Stands at a time, which the user moves by dragging it or with the arrow keys.
T.Control {
    id: handle

    property string name
    property real time
    property real msPerPixel
    property real stepMs // of an arrow key
    property color hoveredColor: Qt.tint(Color.faceQuiet, Color.hoveredTint)
    property color lineColor: Color.caption
    property real lineHeight: 14

    signal grabbed
    signal moved(real ms)

    focusPolicy: Qt.StrongFocus
    hoverEnabled: true

    Accessible.name: name
    Accessible.role: Accessible.Slider

    Keys.onLeftPressed: moved(time - stepMs)
    Keys.onRightPressed: moved(time + stepMs)

    background: Rectangle {
        border { width: 1; color: Qt.tint(color, Color.edgeTint) }
        color: handle.hovered || drag.pressed ? handle.hoveredColor : Color.faceQuiet
        radius: 4

        Row {
            anchors.centerIn: parent
            spacing: 3
            Repeater {
                model: Math.floor(handle.width / 8)
                Rectangle { color: handle.lineColor; height: handle.lineHeight; width: 1 }
            }
        }
    }

    TimeDrag {
        id: drag
        anchors.fill: parent
        msPerPixel: handle.msPerPixel
        time: handle.time
        onPressed: handle.grabbed()
        onMoved: handle.moved(ms)
    }
}
