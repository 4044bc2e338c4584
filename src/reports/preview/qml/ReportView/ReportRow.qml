import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One report: a box that switches it on, and behind its title what can be chosen for it.
Rectangle {
    id: row

    required property QtObject panel // a ReportPanel

    property bool isOpen: panel.view === "PositionPanel" && !panel.isForceDisabled

    border { width: 1; color: isOpen ? Color.line : Color.separator }
    color: Color.panel
    implicitHeight: header.height + (isOpen ? content.height + 36 : 0)
    radius: 5

    CustomCheckBox {
        id: box
        x: 15
        anchors.verticalCenter: header.verticalCenter
        height: 22
        checked: row.panel.reportEnabled
        enabled: !row.panel.isForceDisabled
        nextCheckState: () => checkState // it shows what the report says

        Accessible.name: "Generate " + row.panel.title

        onClicked: {
            const isWanted = !checked
            row.panel.reportEnabled = isWanted
            if (isWanted && !row.panel.reportEnabled)
                row.isOpen = true // something has to be chosen first
        }
    }
    PushButton {
        id: header

        x: box.x + box.width
        width: row.width - x
        height: 38
        enabled: !row.panel.isForceDisabled
        leftPadding: 10
        rightPadding: 15

        onClicked: row.isOpen = !row.isOpen

        background: Rectangle {
            color: header.hovered ? Color.hoveredTint : Color.transparent
            radius: row.radius

            FocusRing { anchors.margins: 2; target: header }
        }
        contentItem: Item {
            Row {
                anchors.verticalCenter: parent.verticalCenter
                spacing: 8

                PlainLabel {
                    color: row.panel.reportEnabled ? Color.lightBlue : Color.white
                    opacity: header.enabled ? 1 : 0.4
                    text: row.panel.title
                }
                PlainLabel {
                    color: Color.caption
                    text: "(Disabled due to missing Trend event data required by this report)"
                    visible: row.panel.isForceDisabled
                }
            }
            Glyph {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                size: 12
                source: row.isOpen ? Icons.up : Icons.down
                visible: header.enabled
            }
        }
    }
    Loader {
        id: content
        active: row.isOpen
        anchors.top: header.bottom
        anchors.topMargin: 10
        x: 40
        width: row.width - 2 * x
        opacity: row.panel.reportEnabled ? 1 : 0.65 // none of it will be printed, but all can be chosen

        Component.onCompleted: setSource(`${row.panel.view}.qml`, { panel: row.panel })
    }
}
