import QtQuick 2.15
import Styling 1.0

// A range slider that stands upright. A handle that is dragged onto the other one pushes it on.
Item {
    id: slider

    property real from: 0 // at the bottom
    property real to: 100
    property int decimals: 0
    property real minValue: from
    property real maxValue: to

    readonly property real stepSize: Math.pow(10, -decimals)

    function rounded(value) {
        return Number(value.toFixed(decimals))
    }
    function dragMin(value) {
        minValue = rounded(Math.max(from, Math.min(value, to - 2 * stepSize)))
        maxValue = rounded(Math.max(maxValue, minValue + 2 * stepSize))
    }
    function dragMax(value) {
        maxValue = rounded(Math.min(to, Math.max(value, from + 2 * stepSize)))
        minValue = rounded(Math.min(minValue, maxValue - 2 * stepSize))
    }

    implicitHeight: 250
    implicitWidth: 196

    Rectangle {
        id: track

        function placeOf(value) {
            return height * (slider.to - value) / (slider.to - slider.from)
        }

        x: 112
        y: 14
        width: 6
        height: slider.height - 28
        color: Color.fieldLine
        radius: 3

        Rectangle {
            y: track.placeOf(slider.maxValue)
            width: parent.width
            height: track.placeOf(slider.minValue) - y
            color: Color.lightBlue
            radius: 3
        }
    }
    Repeater {
        model: 5

        PlainLabel {
            y: track.y + track.height * index / 4 - height / 2
            width: 32
            color: Color.caption
            font.pixelSize: 11
            horizontalAlignment: Text.AlignRight
            text: slider.rounded(slider.to - (slider.to - slider.from) * index / 4)
        }
    }

    // Beside the track, so that neither hides the other.
    component Handle: StepBox {
        id: handle

        property real value
        readonly property real place: track.y + track.placeOf(value) - height / 2
        readonly property bool isHeld: hovered && !drag.pressed // the other arrow must not come to lie there

        signal dragged(real value)

        function follow() {
            if (!isHeld)
                y = place
        }

        leftPadding: 4
        rightPadding: 22
        text: value.toFixed(slider.decimals)
        width: 72

        onIsHeldChanged: follow()
        onPlaceChanged: follow()

        MouseArea {
            id: drag

            property real grip // where the handle is held

            anchors { fill: parent; rightMargin: 24 }
            cursorShape: Qt.SizeVerCursor
            preventStealing: true

            onPressed: {
                handle.forceActiveFocus(Qt.MouseFocusReason)
                grip = mouse.y - height / 2
            }
            onPositionChanged: {
                const place = mapToItem(track, 0, mouse.y - grip).y / track.height
                handle.dragged(slider.to - (slider.to - slider.from) * place)
            }
        }
    }

    Handle {
        anchors { right: track.left; rightMargin: 2 }
        caption: "Lower end"
        downButtonEnabled: slider.rounded(value - slider.stepSize) > slider.from
        upButtonEnabled: slider.rounded(value + slider.stepSize) < slider.maxValue
        value: slider.minValue
        onDownButtonClicked: slider.minValue = slider.rounded(value - slider.stepSize)
        onDragged: slider.dragMin(value)
        onUpButtonClicked: slider.minValue = slider.rounded(value + slider.stepSize)
    }
    Handle {
        anchors { left: track.right; leftMargin: 2 }
        caption: "Upper end"
        downButtonEnabled: slider.rounded(value - slider.stepSize) > slider.minValue
        upButtonEnabled: slider.rounded(value + slider.stepSize) <= slider.to
        value: slider.maxValue
        onDownButtonClicked: slider.maxValue = slider.rounded(value - slider.stepSize)
        onDragged: slider.dragMax(value)
        onUpButtonClicked: slider.maxValue = slider.rounded(value + slider.stepSize)
    }
}
