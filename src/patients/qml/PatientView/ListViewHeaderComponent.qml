import QtQuick 2.15
import CustomUiComponent 1.0

// The column titles of the continuous sessions. A click on the chosen column turns its order; another column
// begins with the highest.
Row {
    id: header

    property int orderRole
    property int selectedTag

    signal columnSelected(int columnTag, int orderRole)

    Repeater {
        model: ["DATE", "TIME", "DURATION", "COMMENTS"]

        CustomSortAndFilterListHeaderComponentItem {
            width: 140
            height: header.height
            orderRole: header.orderRole
            selected: tag === header.selectedTag
            tag: index + 1
            text: modelData
            onClicked: header.columnSelected(tag, selected ? 1 - orderRole : 1)
        }
    }
}
