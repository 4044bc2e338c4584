import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// When the recording was made, its comment, what can be done with it, and the tabs of its channels.
Item {
    id: header

    required property QtObject trendViewModel

    implicitHeight: 98

    Row {
        anchors { left: parent.left; leftMargin: 32; bottom: parent.bottom }
        spacing: 5

        Repeater {
            model: header.trendViewModel.channelList

            CustomTabButton {
                width: 110
                height: 40
                checked: index === header.trendViewModel.currentChannel
                text: modelData
                onClicked: header.trendViewModel.currentChannel = index
            }
        }
    }
}
