import QtQuick 2.15

// A row of a SelectableListModel, in which the user selects by clicks. A double click opens what it selects.
StripedRow {
    property QtObject list
    property var entry // the roles of the row: what its delegate knows as `model`

    decided: highlighted && list.selectedCount === 1
    highlighted: entry.selected
    striped: entry.index % 2 === 0

    onClicked: list.click(entry.index)
    onDoubleClicked: list.selectOnly(entry.index)
}
