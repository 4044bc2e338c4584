import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// The circle is as high as the control. `text` stands beside it.
T.RadioButton {
    id: control

    font { family: Typeface.regular.family; pixelSize: 14 }
    hoverEnabled: true
    implicitHeight: 24
    implicitWidth: text ? implicitContentWidth : height
    opacity: enabled ? 1 : 0.4
    spacing: 8

    Accessible.name: text

    contentItem: PlainLabel {
        face: control.font
        font.pixelSize: control.font.pixelSize
        leftPadding: control.height + control.spacing
        text: control.text
        verticalAlignment: Text.AlignVCenter
        visible: text

        Accessible.ignored: true // the control says it
    }
    indicator: Rectangle {
        border {
            width: 1
            color: control.hovered ? Color.white : control.checked ? Color.lightBlue : Color.fieldLine
        }
        color: Color.field
        height: width
        radius: width / 2
        width: control.height

        Rectangle {
            anchors { fill: parent; margins: Math.round(parent.width / 4) }
            color: Color.lightBlue
            radius: width / 2
            visible: control.checked
        }
        FocusRing { radius: width / 2; target: control }
    }
}
