import QtQuick 2.15
import Styling 1.0

// The title of a column. An arrow tells the order of a list that is sorted by it.
ArrowTitle {
    property int sortOrder: Qt.AscendingOrder
    property bool selected: false

    arrow.source: sortOrder === Qt.AscendingOrder ? Icons.up : Icons.down
    hasArrow: selected
}
