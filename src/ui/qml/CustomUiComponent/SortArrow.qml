import QtQuick 2.15
import Styling 1.0

// The triangle that tells how a list is sorted: up for order 0, else down.
Glyph {
    property int sortOrder: 0

    size: 10
    source: sortOrder === 0 ? Icons.up : Icons.down
}
