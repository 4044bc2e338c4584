import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0
import Styling 1.0

// All values of a range, one of which can be chosen again and again until the list is closed.
T.Popup {
    id: popup

    property real from
    property real to
    property int decimals
    property real value

    readonly property real step: Math.pow(10, -decimals)

    signal valueSelected(real value)

    function valueAt(index) {
        return Number((from + index * step).toFixed(decimals))
    }

    closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutsideParent
    focus: true
    height: 170
    margins: 10
    padding: 6
    width: 90
    z: 2 // over the form

    onAboutToShow: {
        const index = Math.round((value - from) / step)
        list.currentIndex = valueAt(index) === value ? index : -1
        list.positionViewAtIndex(index, ListView.Center)
    }

    background: Rectangle {
        border { width: 1; color: Color.separator }
        color: Color.list
        radius: 5
    }
    contentItem: LongListView {
        id: list

        focus: true
        keyNavigationEnabled: true
        model: Math.round((popup.to - popup.from) / popup.step) + 1

        T.ScrollBar.vertical: CustomScrollBar {}

        Keys.onEnterPressed: popup.valueSelected(popup.valueAt(currentIndex))
        Keys.onReturnPressed: popup.valueSelected(popup.valueAt(currentIndex))

        delegate: Rectangle {
            width: list.width - 12
            height: 24
            color: ListView.isCurrentItem ? Color.facePrimary : Color.transparent
            radius: 3

            PlainLabel {
                anchors.centerIn: parent
                font.pixelSize: 16
                text: popup.valueAt(index).toFixed(popup.decimals)
            }
            MouseArea {
                anchors.fill: parent
                onClicked: {
                    list.currentIndex = index
                    popup.valueSelected(popup.valueAt(index))
                }
            }
        }
    }
}
