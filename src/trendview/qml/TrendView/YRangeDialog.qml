import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The Y ranges of all charts, over an AllYRangeSettings.
FormPopup {
    id: dialog

    required property QtObject settings

    implicitWidth: 944
    implicitHeight: 716

    heading { face: Typeface.black; font.pixelSize: 20 }
    title: "TREND Y-AXIS SETTINGS"

    ListView {
        id: tabs
        y: 20
        anchors { left: ranges.left; right: ranges.right }
        height: 40
        boundsBehavior: Flickable.StopAtBounds
        clip: true
        highlightMoveDuration: 150
        model: dialog.settings.channelList
        orientation: ListView.Horizontal
        spacing: 2

        delegate: CustomTabButton {
            width: Math.max(70, label.advanceWidth + 16)
            height: tabs.height
            checked: ListView.isCurrentItem
            font.pixelSize: 13
            horizontalPadding: 4
            text: modelData
            onActiveFocusChanged: if (activeFocus) tabs.positionViewAtIndex(index, ListView.Contain)
            onClicked: tabs.currentIndex = index

            TextMetrics {
                id: label
                font { family: Typeface.regular.family; pixelSize: 13 }
                text: modelData
            }
        }
    }
    TopBorderLine {
        readonly property real tabX: tabs.currentItem ? tabs.x + tabs.currentItem.x - tabs.contentX : 0

        anchors.bottom: tabs.bottom
        width: parent.width
        emptyLineStartPoint: tabX + 1
        emptyLineEndPoint: tabs.currentItem ? tabX + tabs.currentItem.width - 1 : 0
    }
    GridView {
        id: ranges
        anchors { top: tabs.bottom; topMargin: 10; bottom: parent.bottom }
        x: 30
        width: parent.width - 2 * x
        boundsBehavior: Flickable.StopAtBounds
        cellHeight: Math.max(140, Math.floor(height / 3))
        cellWidth: Math.floor((width - 12) / 3)
        clip: true
        model: dialog.settings.rangesOf(tabs.currentIndex)
        snapMode: GridView.SnapToRow

        ScrollBar.vertical: CustomScrollBar {}

        delegate: FocusScope {
            id: cell

            readonly property var range: model.range // a YRangeSetting

            width: ranges.cellWidth
            height: ranges.cellHeight
            onActiveFocusChanged: if (activeFocus) ranges.positionViewAtIndex(index, GridView.Contain)

            PlainLabel {
                id: name
                x: 16
                y: 16
                width: parent.width - 2 * x
                elide: Text.ElideRight
                font.pixelSize: 20
                text: cell.range.name
            }
            Column {
                anchors { top: name.bottom; topMargin: 12 }
                x: 16
                spacing: 10

                Limit {
                    range: cell.range
                    name: "graph max"
                    value: cell.range.high
                    onDownButtonClicked: ranges.model.moveHigh(index, -1)
                    onUpButtonClicked: ranges.model.moveHigh(index, 1)
                    onChosen: ranges.model.setHigh(index, value)
                }
                Limit {
                    range: cell.range
                    name: "graph min"
                    value: cell.range.low
                    onDownButtonClicked: ranges.model.moveLow(index, -1)
                    onUpButtonClicked: ranges.model.moveLow(index, 1)
                    onChosen: ranges.model.setLow(index, value)
                }
            }
            Rectangle {
                anchors.bottom: parent.bottom
                width: parent.width - 12
                height: 1
                color: Color.separator
            }
        }
    }

    component Limit: Item {
        id: limit

        property var range
        property string name
        property real value

        signal chosen(real value)
        signal downButtonClicked()
        signal upButtonClicked()

        width: 236
        height: 32

        PlainLabel {
            anchors.verticalCenter: parent.verticalCenter
            color: Color.caption
            font.pixelSize: 16
            text: limit.name
        }
        StepBox {
            anchors.right: parent.right
            width: 90
            height: parent.height
            caption: `${limit.range.name} ${limit.name}`
            font.pixelSize: 16
            text: limit.value.toFixed(limit.range.decimals)
            valueList: values

            onDownButtonClicked: limit.downButtonClicked()
            onUpButtonClicked: limit.upButtonClicked()

            ValueList {
                id: values
                decimals: limit.range.decimals
                from: limit.range.lowest
                to: limit.range.highest
                value: limit.value
                y: parent.height + 2
                onValueSelected: limit.chosen(value)
            }
        }
    }
}
