import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A tab for each channel. Many become narrower and, where that is not enough, move to the side.
Item {
    id: strip

    required property QtObject trendViewModel

    readonly property int count: tabs.count
    readonly property real tabWidth: Math.max(76, Math.min(110, (width - 2 * 32 + row.spacing) / count - row.spacing))

    function reveal(tab) {
        const hidden = Math.max(tab.x + tab.width - view.width, 0)
        view.contentX = Math.min(Math.max(view.contentX, hidden), tab.x)
    }

    implicitHeight: 40

    Flickable {
        id: view

        readonly property bool isTooNarrow: contentWidth > parent.width - 2 * 32 + 1
        readonly property Item current: tabs.count ? tabs.itemAt(strip.trendViewModel.currentChannel) : null

        anchors { fill: parent; leftMargin: 32; rightMargin: 32 }
        boundsBehavior: Flickable.StopAtBounds
        clip: true
        contentWidth: row.width
        flickableDirection: Flickable.HorizontalFlick

        Behavior on contentX {
            enabled: !view.moving
            NumberAnimation { duration: 150 }
        }

        Row {
            id: row
            spacing: 5

            Repeater {
                id: tabs
                model: strip.trendViewModel.channelList

                CustomTabButton {
                    id: tab

                    readonly property string logo: strip.trendViewModel.channelLogoPath(index)
                    readonly property string toolTipText: modelData

                    width: strip.tabWidth
                    height: strip.height
                    checked: index === strip.trendViewModel.currentChannel
                    focus: checked
                    font.pixelSize: 12
                    horizontalPadding: 6
                    text: logo ? "" : modelData
                    onActiveFocusChanged: if (activeFocus) strip.reveal(tab)
                    onClicked: {
                        strip.trendViewModel.currentChannel = index
                        strip.reveal(tab)
                    }

                    Artwork {
                        anchors { centerIn: parent; verticalCenterOffset: 1 }
                        height: width * 25 / 90
                        opacity: tab.checked || tab.hovered ? 1 : 0.7
                        source: tab.logo
                        sourceSize: Qt.size(width, height)
                        width: Math.min(tab.width - 8, 90)
                    }
                    CustomToolTip {
                        delay: 400
                        text: tab.toolTipText
                        visible: tab.hovered && !tab.down && tab.isTextCut
                    }
                }
            }
        }
    }

    Repeater {
        model: [
            {icon: Icons.previous, name: "Previous channels", x: 2, direction: -1},
            {icon: Icons.next, name: "Next channels", x: strip.width - 30, direction: 1}
        ]

        GlyphButton {
            anchors.verticalCenter: parent.verticalCenter
            x: modelData.x
            enabled: modelData.direction < 0 ? !view.atXBeginning : !view.atXEnd
            icon.source: modelData.icon
            size: 28
            toolTipText: modelData.name
            visible: view.isTooNarrow
            onClicked: {
                const x = view.contentX + modelData.direction * view.width / 2
                view.contentX = Math.max(0, Math.min(x, view.contentWidth - view.width))
            }
        }
    }

    TopBorderLine {
        readonly property real tabX: view.current ? view.x + view.current.x - view.contentX : 0

        anchors.bottom: parent.bottom
        width: parent.width
        emptyLineStartPoint: Math.max(tabX + 1, view.x)
        emptyLineEndPoint: Math.max(Math.min(tabX + strip.tabWidth - 1, view.x + view.width), emptyLineStartPoint)
    }
}
