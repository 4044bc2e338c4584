import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Lies over the charts: here the user drags over a stretch of time, then moves its ends.
FocusScope {
    id: area

    required property Item surface
    required property string preview // what would become of the selection: "crop", "cut" or nothing

    readonly property QtObject editing: surface.editing
    readonly property real start: surface.placeOf(editing.selectionStart)
    readonly property real end: surface.placeOf(editing.selectionEnd)

    activeFocusOnTab: true

    Accessible.name: "Selection on the trend"
    Accessible.role: Accessible.Slider

    Keys.onSpacePressed: editing.select(surface.axis.from, surface.axis.to)

    component CrossedOut: Rectangle {
        id: crossedOut

        readonly property real diagonal: Math.sqrt(width * width + height * height)
        readonly property real angle: Math.atan2(height, width) * 180 / Math.PI

        clip: true
        color: "#26FF0000"
        height: area.height

        Repeater {
            model: [crossedOut.angle, -crossedOut.angle]

            Rectangle {
                anchors.centerIn: parent
                width: crossedOut.diagonal
                height: 1
                antialiasing: true
                color: Color.white
                rotation: modelData
            }
        }
    }
    component Handle: Rectangle {
        id: handle

        property real edge
        property string name

        signal moved(real ms)

        activeFocusOnTab: true
        anchors.verticalCenter: parent.verticalCenter
        border { width: 1; color: Color.fieldLine }
        color: dragging.containsMouse || dragging.pressed ? Color.lightBlue : Color.faceQuiet
        height: Math.min(55, area.height)
        radius: 4
        width: 25

        Accessible.name: name
        Accessible.role: Accessible.Slider

        Keys.onLeftPressed: moved(surface.timeAt(edge) - Math.max(2000, surface.msPerPixel))
        Keys.onRightPressed: moved(surface.timeAt(edge) + Math.max(2000, surface.msPerPixel))

        Row {
            anchors.centerIn: parent
            spacing: 3

            Repeater {
                model: 3
                Rectangle { width: 1; height: 20; color: Color.white }
            }
        }
        EdgeDrag {
            id: dragging
            anchors.fill: parent
            edge: handle.edge
            surface: area.surface
            onMoved: handle.moved(ms)
        }
    }

    MouseArea {
        property real anchor
        property bool isSelecting

        anchors.fill: parent
        cursorShape: Qt.IBeamCursor
        preventStealing: true

        onPressed: {
            anchor = mouse.x
            isSelecting = false
        }
        onPositionChanged: {
            if (Math.abs(mouse.x - anchor) > 3)
                isSelecting = true
            if (isSelecting)
                area.editing.select(area.surface.timeAt(anchor), area.surface.timeAt(mouse.x))
        }
        onReleased: if (!isSelecting) area.editing.clearSelection()
    }

    Item {
        anchors.fill: parent
        visible: area.editing.hasSelection

        Rectangle {
            x: area.start
            width: area.end - area.start
            height: parent.height
            color: "#8027AFE1"
            visible: !area.preview

            MouseArea { anchors.fill: parent }
        }
        CrossedOut {
            width: area.start
            visible: area.preview === "crop"
        }
        CrossedOut {
            x: area.end
            width: area.width - area.end
            visible: area.preview === "crop"
        }
        CrossedOut {
            x: area.start
            width: area.end - area.start
            visible: area.preview === "cut"
        }
        Repeater {
            model: [area.start, area.end]

            Rectangle { x: modelData; width: 1; height: area.height; color: Color.lightBlue }
        }
        Handle {
            x: area.start > width ? area.start - width : area.start
            edge: area.start
            name: "Start of the selection"
            visible: !area.preview
            onMoved: area.editing.moveStart(ms)
        }
        Handle {
            x: area.end
            edge: area.end
            name: "End of the selection"
            visible: !area.preview
            onMoved: area.editing.moveEnd(ms)
        }
    }
}
