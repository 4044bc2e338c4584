import QtQuick 2.15

// The titles of a table, each of which sorts its `list`.
Row {
    id: titles

    required property QtObject list // a SelectableListModel
    required property var columns   // each with its `title`, and `column`, the number by which the list knows it
    required property var widths

    readonly property var selected: columns.find(each => each.column === list.sortColumn)

    signal sorted(bool byKey)

    Repeater {
        model: titles.columns

        SortTitle {
            width: titles.widths[index]
            height: titles.height
            rightPadding: 10
            selected: titles.list.sortColumn === modelData.column
            sortOrder: titles.list.sortOrder
            text: modelData.title
            onClicked: {
                titles.list.sortBy(modelData.column)
                titles.sorted(visualFocus)
            }
        }
    }
}
