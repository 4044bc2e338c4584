import QtQuick 2.15
import CustomUiComponent 1.0

// The column titles of the continuous sessions. A click on the chosen column turns its order; another column
// begins with the highest.
Row {
    id: header

    property int sortOrder
    property int selectedTag

    signal columnSelected(int columnTag, int sortOrder)

    Repeater {
        model: ["DATE", "TIME", "DURATION", "COMMENTS"]

        SortTitle {
            width: 140
            height: header.height
            sortOrder: header.sortOrder
            selected: tag === header.selectedTag
            tag: index + 1
            text: modelData
            onClicked: header.columnSelected(tag, selected ? 1 - sortOrder : 1)
        }
    }
}
