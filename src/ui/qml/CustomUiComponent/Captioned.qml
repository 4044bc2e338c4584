import QtQuick 2.15
import Styling 1.0

// A small caption above what it names.
Column {
    property alias caption: label.text
    property alias captionSize: label.font.pixelSize

    PlainLabel {
        id: label
        color: Color.caption
        font.pixelSize: 12
    }
}
