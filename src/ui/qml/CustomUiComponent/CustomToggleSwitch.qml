import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// Chooses between two values that stand at its sides. It is checked while the right one is chosen.
T.Switch {
    id: control

    property string leftValueLabel
    property string rightValueLabel
    property bool animationEnabled
    readonly property bool countsEachClick: true // as in a PushButton

    component Side: PlainLabel {
        property bool value

        color: control.checked === value ? Color.white : Color.caption
        height: control.height
        verticalAlignment: Text.AlignVCenter

        MouseArea {
            anchors.fill: parent
            onClicked: {
                if (control.checked === parent.value)
                    return
                control.toggle()
                control.toggled()
            }
        }
    }

    hoverEnabled: true
    implicitHeight: 34
    implicitWidth: left.width + indicator.width + right.width
    opacity: enabled ? 1 : 0.4

    Accessible.name: rightValueLabel // checked or not

    indicator: Rectangle {
        anchors { centerIn: parent; horizontalCenterOffset: (left.width - right.width) / 2 }
        border { width: 1; color: control.hovered ? Color.white : Color.fieldLine }
        color: Color.field
        height: 28
        radius: height / 2
        width: 60

        Rectangle {
            x: 3 + control.visualPosition * (parent.width - width - 6)
            anchors.verticalCenter: parent.verticalCenter
            color: control.down ? Color.highlightingBlue : Color.lightBlue
            height: 22
            radius: height / 2
            width: height

            Behavior on x {
                enabled: control.animationEnabled && !control.pressed
                NumberAnimation { duration: 100; easing.type: Easing.InOutQuad }
            }
        }
        FocusRing { radius: height / 2; target: control }
    }

    Side {
        id: left
        anchors.right: control.indicator.left
        rightPadding: 10
        text: control.leftValueLabel
        value: false
    }
    Side {
        id: right
        anchors.left: control.indicator.right
        leftPadding: 10
        text: control.rightValueLabel
        value: true
    }
}
