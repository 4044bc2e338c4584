import QtQuick 2.15
import Styling 1.0

// A tab with a text, an icon or one over the other. What lies below continues the surface of the chosen one.
PushButton {
    id: control

    readonly property bool isTextCut: label.truncated

    autoExclusive: true
    checkable: true
    horizontalPadding: 12
    icon { width: 24; height: 24; color: Color.white }
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    spokenRole: Accessible.PageTab
    verticalPadding: 4

    background: Item {
        clip: true
        Rectangle {
            color: Color.lightBlue
            height: parent.height
            radius: 5
            visible: control.checked
            width: parent.width
        }
        Rectangle {
            border { width: 1; color: control.checked ? Color.line : Color.separator }
            color: control.checked ? Color.background
                                   : control.hovered ? Color.hoveredTint : Color.transparent
            height: parent.height + radius
            radius: 5
            width: parent.width
            y: control.checked ? 2 : 0
        }
    }
    contentItem: Item {
        implicitHeight: content.implicitHeight
        implicitWidth: content.implicitWidth
        opacity: control.checked || control.hovered ? 1 : 0.7

        Column {
            id: content
            anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
            anchors.verticalCenterOffset: 1 // the accent lies above

            Glyph {
                anchors.horizontalCenter: parent.horizontalCenter
                color: control.icon.color
                source: control.icon.source
                sourceSize: Qt.size(control.icon.width, control.icon.height)
                visible: control.icon.source != ""
            }
            PlainLabel {
                id: label
                elide: Text.ElideRight
                face: control.font
                font.pixelSize: control.font.pixelSize
                horizontalAlignment: Text.AlignHCenter
                text: control.text
                visible: text
                width: parent.width
            }
        }
    }

    FocusRing { anchors.margins: 1 } // what lies around a tab is cut off
}
