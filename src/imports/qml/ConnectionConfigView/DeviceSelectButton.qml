import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One instrument: its picture and its name. The selected one is `checked`.
PushButton {
    id: control

    property url picture

    autoExclusive: true
    checkable: true
    font.pixelSize: 16
    implicitWidth: 150
    implicitHeight: 150
    spokenRole: Accessible.RadioButton

    background: Rectangle {
        border {
            width: control.checked ? 3 : 1
            color: control.checked ? Color.lightBlue : control.hovered ? Color.line : Color.transparent
        }
        color: control.checked ? Color.panelDeep : Color.stripe
        radius: 10

        Rectangle {
            anchors.fill: parent
            color: control.down ? Color.pressedTint : control.hovered ? Color.hoveredTint : Color.transparent
            radius: parent.radius
        }
        FocusRing { radius: 12; target: control }
    }
    contentItem: Item {
        Artwork {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 10
            source: control.picture
            sourceSize: Qt.size(1.16 * (control.height - 50), control.height - 50)
        }
        PlainLabel {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 12 }
            face: control.checked ? Typeface.bold : Typeface.regular
            font.pixelSize: control.font.pixelSize
            text: control.text
        }
    }
}
