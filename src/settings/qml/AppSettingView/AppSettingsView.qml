import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The settings screen, over a SettingsMenu: the settings, and beside them the panel of the chosen one. It has
// no button to confirm, for a panel stores what is changed.
FocusScope {
    id: view

    required property QtObject settingsMenu
    readonly property QtObject setting: settingsMenu.chosenSetting

    signal goBack()

    focus: true

    onSettingChanged: panel.setSource(settingsMenu.chosenPanel, {setting: setting})

    ViewBackground { anchors.fill: parent }

    Item {
        id: header
        width: parent.width
        height: 76
        visible: !view.settingsMenu.isBusy

        GlyphButton {
            x: 20
            anchors.verticalCenter: parent.verticalCenter
            icon.source: Icons.back
            size: 38
            toolTipText: "Back"
            visible: header.visible && !view.settingsMenu.isLocked
            onClicked: view.goBack()
        }
        PlainLabel {
            anchors.centerIn: parent
            font.pixelSize: 18
            text: "SETTINGS"
        }
    }

    SunkenFrame {
        id: frame
        anchors { fill: parent; topMargin: header.height; leftMargin: 20; rightMargin: 20; bottomMargin: 70 }

        Column {
            id: menu
            x: 20
            y: 20
            width: 230
            spacing: 4

            Repeater {
                id: rows

                function focusRow(index) {
                    if (itemAt(index))
                        itemAt(index).forceActiveFocus(Qt.TabFocusReason)
                }

                model: view.settingsMenu.titles
                ArrowMenuRow {
                    width: menu.width
                    height: Math.min(40, (frame.height - 2 * menu.y) / rows.count - menu.spacing)
                    activeFocusOnTab: highlighted // the arrow keys reach the others
                    focus: highlighted
                    highlighted: view.settingsMenu.chosenIndex === index
                    text: modelData
                    onClicked: view.settingsMenu.choose(index)

                    Keys.onDownPressed: rows.focusRow(index + 1)
                    Keys.onUpPressed: rows.focusRow(index - 1)
                }
            }
        }

        Panel {
            anchors { fill: parent; leftMargin: menu.x + menu.width; margins: 8 }

            PlainLabel {
                id: title
                x: 24
                y: 24
                width: parent.width - 2 * x
                color: Color.caption
                text: view.settingsMenu.chosenText
                wrapMode: Text.Wrap
            }
            ScrollArea {
                id: scroller
                anchors { top: title.bottom; topMargin: 20 - panel.y; bottom: parent.bottom; bottomMargin: 8 }
                anchors { left: title.left; leftMargin: -panel.x; right: parent.right; rightMargin: 8 }
                contentHeight: panel.y + panel.height

                Loader {
                    id: panel
                    x: 4 // for the ring around what has the focus
                    y: 4
                    width: Math.min(title.width, 760) // on a large screen, too, things stay together
                    onLoaded: {
                        if (item.room !== undefined)
                            item.room = Qt.binding(() => scroller.height - y)
                    }
                }
            }
        }
    }

    ViewFooter {
        anchors.bottom: parent.bottom
        width: parent.width
    }
}
