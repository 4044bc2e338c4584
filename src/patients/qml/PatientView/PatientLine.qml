import QtQuick 2.15
import CustomUiComponent 1.0

// One patient in a list, with a cell for each of its columns.
SelectableRow {
    id: row

    property var columns // each names the `role` that it shows
    property var widths

    contentItem: Row {
        Repeater {
            model: row.columns.length

            PatientCell {
                width: row.widths[index]
                text: row.entry[row.columns[index].role]
            }
        }
    }
}
