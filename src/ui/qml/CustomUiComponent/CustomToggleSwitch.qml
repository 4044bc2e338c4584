import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// Chooses between two values that stand at its sides. It is checked while the right one is chosen.
T.Switch {
    id: control

    property string leftValueLabel
    property string rightValueLabel
    property bool animationEnabled

    component Side: PlainLabel {
        property bool value

        color: control.checked === value ? Color.white : Color.caption
        elide: Text.ElideRight
        height: control.height
        verticalAlignment: Text.AlignVCenter
        width: control.width / 2 - 45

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
    implicitWidth: 310
    opacity: enabled ? 1 : 0.4

    indicator: Rectangle {
        anchors.centerIn: parent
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
        horizontalAlignment: Text.AlignRight
        text: control.leftValueLabel
        value: false
        x: 5
    }
    Side {
        text: control.rightValueLabel
        value: true
        x: control.width - width - 5
    }
}
