import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One gauge of a Zorb check: how good something was, from red to green, or the range in which Zorb values were
// validated with the limits of agreement around the value.
Item {
    id: item

    required property var modelData // a GaugeContent

    width: parent.width
    height: modelData.isRange ? 46 : 26

    Accessible.name: modelData.label + " " + modelData.value
    Accessible.role: Accessible.Indicator

    PlainLabel {
        anchors { right: bar.left; rightMargin: 12; verticalCenter: bar.verticalCenter }
        font.pixelSize: 13
        text: item.modelData.label
    }
    Rectangle {
        id: bar

        anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
        width: parent.width - 130
        height: 8
        color: Color.separator
        radius: 4

        Row {
            anchors { fill: parent; margins: 2 }
            visible: !item.modelData.isRange

            Repeater {
                model: [{color: Color.warningRed, share: 0.5}, {color: Color.caution, share: 0.25},
                        {color: Color.successGreen, share: 0.25}]

                Rectangle {
                    width: parent.width * modelData.share
                    height: parent.height
                    color: modelData.color
                    opacity: 0.45
                }
            }
        }
        Rectangle {
            anchors.verticalCenter: parent.verticalCenter
            x: item.modelData.lowerMark * parent.width
            width: item.modelData.upperMark * parent.width - x
            height: 3
            color: Color.white
            visible: item.modelData.hasMarks && item.modelData.hasHead
        }
        Rectangle {
            anchors.verticalCenter: parent.verticalCenter
            x: item.modelData.head * parent.width - width / 2
            width: 16
            height: 16
            border { color: Color.list; width: 2 }
            color: item.modelData.headColor
            radius: 8
            visible: item.modelData.hasHead
        }
    }

    // Side by side where the marks stand too close for labels above each.
    PlainLabel {
        id: lower

        readonly property real middle: (item.modelData.lowerMark + item.modelData.upperMark) / 2 * bar.width

        anchors { bottom: bar.top; bottomMargin: 4 }
        x: bar.x + Math.min(item.modelData.lowerMark * bar.width - width / 2, middle - width - 2)
        color: Color.caption
        font.pixelSize: 11
        text: item.modelData.lowerMarkLabel
        visible: item.modelData.hasMarks
    }
    PlainLabel {
        anchors { bottom: bar.top; bottomMargin: 4 }
        x: bar.x + Math.max(item.modelData.upperMark * bar.width - width / 2, lower.middle + 2)
        color: Color.caption
        font.pixelSize: 11
        text: item.modelData.upperMarkLabel
        visible: item.modelData.hasMarks
    }
    PlainLabel {
        anchors { left: bar.left; top: bar.bottom; topMargin: 4 }
        color: Color.caption
        font.pixelSize: 11
        text: item.modelData.lowest
    }
    PlainLabel {
        anchors { right: bar.right; top: bar.bottom; topMargin: 4 }
        color: Color.caption
        font.pixelSize: 11
        text: item.modelData.highest
    }
}
