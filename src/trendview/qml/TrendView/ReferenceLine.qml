import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A value that the user set for a sensor, as a line over its chart. Its handle opens the list of values. Beyond
// the chart's range there is only the handle, at the nearest edge.
Item {
    id: reference

    required property var chart // its range
    required property var line  // a ReferenceLine
    required property string name
    required property color color
    property bool isAtRight // where the handle is

    readonly property bool isSet: line.isSet
    readonly property real position: height * (chart.high - line.value) / (chart.high - chart.low)
    property bool isComplete

    signal chosen(int value)

    function openList() {
        handle.forceActiveFocus()
        handle.popup.open()
    }

    visible: isSet
    onIsSetChanged: if (isSet && isComplete) Qt.callLater(openList) // the user begins with a value of ours
    Component.onCompleted: isComplete = true

    Rectangle {
        y: Math.round(reference.position)
        width: parent.width
        height: 1
        color: reference.color
        visible: reference.position >= 0 && reference.position <= reference.height
    }
    CustomComboBox {
        id: handle

        x: reference.isAtRight ? parent.width + 14 - width : 0
        y: Math.round(Math.max(0, Math.min(reference.position - height / 2, parent.height - height)))
        width: 46
        height: 20
        caption: reference.name
        chosenText: reference.line.value
        customKeyboardNavigation: true
        leftPadding: 4
        popup.y: (height - popup.height) / 2
        popup.x: reference.isAtRight ? -popup.width - 2 : width + 2
        popup.onOpened: popup.contentItem.positionViewAtIndex(currentIndex, ListView.Center)
        model: Array.from({length: reference.line.highest - reference.line.lowest + 1},
                          (_, i) => `${reference.line.lowest + i}`)
        rightPadding: 16

        background: Rectangle {
            color: Color.chart
            opacity: 0.7
            radius: 3

            FocusRing { target: handle }
        }
        contentItem: PlainLabel {
            color: reference.color
            face: Typeface.bold
            font.pixelSize: 16
            text: handle.displayText
            verticalAlignment: Text.AlignVCenter

            Accessible.ignored: true // the control says it
        }
        indicator: Glyph {
            x: handle.width - width
            height: handle.height
            color: reference.color
            opacity: handle.pressed ? 0.7 : 1
            size: 16
            source: reference.isAtRight ? Icons.left : Icons.right
        }

        onActivated: reference.chosen(Number(textAt(index)))

        CustomToolTip {
            text: reference.name
            visible: handle.hovered && !handle.popup.visible
        }
    }
}
