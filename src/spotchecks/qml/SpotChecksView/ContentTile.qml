import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Values that belong together, on a dark ground on which their colours can be read.
Rectangle {
    default property alias content: column.data

    width: parent.width
    implicitHeight: column.height
    color: Color.list
    radius: 4

    Column {
        id: column

        x: 10
        width: parent.width - 2 * x
        bottomPadding: 8
        spacing: 4
        topPadding: 8
    }
}
