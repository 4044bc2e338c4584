import QtQuick 2.15
import Styling 1.0

// Stands in a list for what a session without valid data cannot tell.
Row {
    spacing: 6

    Glyph {
        anchors.verticalCenter: parent.verticalCenter
        color: Color.caution
        size: 16
        source: Icons.noValidData
    }
    PlainLabel {
        color: Color.caution
        text: "No Valid Data"
    }
}
