import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// The box is as high as the control. `text` stands beside it.
T.CheckBox {
    id: control

    property bool isForceChecked // shown as checked, and not for the user to change
    readonly property bool countsEachClick: true // as in a PushButton

    font { family: Typeface.regular.family; pixelSize: 14 }
    hoverEnabled: true
    implicitHeight: 20
    implicitWidth: text ? implicitContentWidth : height
    nextCheckState: isForceChecked ? () => checkState : undefined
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
        readonly property bool marked: control.checked || control.isForceChecked

        border { width: 1; color: control.hovered && !control.isForceChecked ? Color.white : Color.fieldLine }
        color: control.isForceChecked ? Color.fieldLine : marked ? Color.lightBlue : Color.field
        height: width
        radius: 4
        width: control.height

        Glyph {
            anchors.centerIn: parent
            color: Color.list
            size: parent.width - 6
            source: Icons.checked
            visible: parent.marked
        }
        FocusRing { target: control }
    }
}
