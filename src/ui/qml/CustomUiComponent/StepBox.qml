import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// A spin box: a value that changes in steps, such as a number, or the hour of a time. A click on it may offer a
// list. The arrows beside it and the arrow keys ask for the next value, again and again while they are held.
PushButton {
    id: control

    property string caption // what it is the value of, for screen readers
    property bool upButtonEnabled: true
    property bool downButtonEnabled: true
    property T.Popup valueList // a click opens it; a step closes it, for then it may offer others

    signal upButtonClicked()
    signal downButtonClicked()

    function enter(event) { event.accepted = false } // it is for the form; Space clicks

    implicitHeight: 28
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    leftPadding: 8
    rightPadding: 28

    onClicked: if (valueList) valueList.open()
    onDownButtonClicked: if (valueList) valueList.close()
    onUpButtonClicked: if (valueList) valueList.close()

    Keys.onDownPressed: if (downButtonEnabled) downButtonClicked()
    Keys.onUpPressed: if (upButtonEnabled) upButtonClicked()

    background: SunkenFrame {
        border.color: control.hovered ? Color.lightBlue : Color.fieldLine
        FocusRing { target: control }
    }
    contentItem: PlainLabel {
        color: control.enabled ? Color.white : Color.textDisabled
        face: control.font
        font.pixelSize: control.font.pixelSize
        horizontalAlignment: Text.AlignHCenter
        text: control.text
        verticalAlignment: Text.AlignVCenter
    }

    component Arrow: T.AbstractButton {
        id: arrow

        anchors.right: parent.right
        autoRepeat: enabled // else Qt begins to repeat a press that reached the limit
        autoRepeatDelay: 250
        autoRepeatInterval: 100
        focusPolicy: Qt.NoFocus
        height: control.height / 2
        hoverEnabled: true
        visible: enabled
        width: 24

        contentItem: Item {
            Glyph {
                anchors.centerIn: parent
                color: arrow.pressed || arrow.hovered ? Color.lightBlue : Color.caption
                size: 10
                source: arrow.icon.source
            }
        }
    }

    Arrow {
        enabled: control.upButtonEnabled
        icon.source: Icons.up

        Accessible.name: "Next"

        onPressed: control.upButtonClicked()
    }
    Arrow {
        anchors.bottom: parent.bottom
        enabled: control.downButtonEnabled
        icon.source: Icons.down

        Accessible.name: "Previous"

        onPressed: control.downButtonClicked()
    }
}
