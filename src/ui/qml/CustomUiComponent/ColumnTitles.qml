import QtQuick 2.15
import Styling 1.0

// The titles of a table's columns: a click sorts, a drag at a title's right edge changes the column's width.
// The table's cells take their widths from `itemWidthList`.
Rectangle {
    id: group

    property var model: []
    property real minimumTotalWidth: 0
    property real minimumComponentWidth: 50
    property bool orderRoleIndicatorVisible: false
    property int selectedColumnIndex: 0
    property int sortOrder: 0
    property var draggedWidths: ({})
    readonly property var itemWidthList: Array.from(model, (_, column) => columnWidth(column))

    signal resized(int colIndex, real size)
    signal itemClicked(int colIndex, int sortOrder)

    function columnWidth(column) {
        const minimum = column === 1 ? 2 * minimumComponentWidth - 40 : minimumComponentWidth
        return Math.max(minimum, draggedWidths[column] || 0)
    }
    function sortBy(column) {
        sortOrder = column === selectedColumnIndex ? 1 - sortOrder : 0
        selectedColumnIndex = column
        itemClicked(column, sortOrder)
    }

    implicitWidth: Math.max(minimumTotalWidth, row.width)
    implicitHeight: 20
    color: Color.transparent

    onModelChanged: draggedWidths = {}

    Row {
        id: row
        height: parent.height

        Repeater {
            model: group.model

            SortTitle {
                id: title
                width: group.columnWidth(index)
                height: row.height
                leftPadding: 5
                rightPadding: 5
                sortOrder: group.sortOrder
                selected: group.orderRoleIndicatorVisible && index === group.selectedColumnIndex
                text: modelData
                z: -index // the grip reaches over the next title

                onClicked: group.sortBy(index)
                onWidthChanged: group.resized(index, width)

                MouseArea {
                    id: grip

                    property real pressedX

                    x: title.width - width / 2
                    width: 9
                    height: title.height
                    cursorShape: Qt.SplitHCursor
                    preventStealing: true
                    visible: index < group.model.length - 1

                    onPressed: pressedX = mouse.x
                    onPositionChanged: {
                        const widths = Object.assign({}, group.draggedWidths)
                        widths[index] = title.width + mouse.x - pressedX
                        group.draggedWidths = widths
                    }

                    Rectangle {
                        anchors.horizontalCenter: parent.horizontalCenter
                        width: 1
                        height: parent.height
                        color: grip.pressed ? Color.lightBlue : Color.line
                    }
                }
            }
        }
    }
}
