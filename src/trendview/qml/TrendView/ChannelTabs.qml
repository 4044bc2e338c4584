import QtQuick 2.15
import CustomUiComponent 1.0

// A tab for each channel.
TabStrip {
    id: strip

    required property QtObject trendViewModel

    count: tabs.count
    current: tabs.count ? tabs.itemAt(trendViewModel.currentChannel) : null
    implicitHeight: 40
    kind: "channels"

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
