import QtQuick 2.15
import Styling 1.0

// Stands in the middle of a page or list that has nothing to show. A button put inside leads on.
Column {
    id: note

    property url glyph
    property string title
    property string text

    anchors.centerIn: parent
    spacing: 12

    Glyph {
        anchors.horizontalCenter: parent.horizontalCenter
        color: Color.caption
        size: 48
        source: note.glyph
        visible: note.parent.height > 240 // a button matters more
    }
    PlainLabel {
        anchors.horizontalCenter: parent.horizontalCenter
        font.pixelSize: 18
        text: note.title
    }
    PlainLabel {
        anchors.horizontalCenter: parent.horizontalCenter
        bottomPadding: 12
        color: Color.caption
        text: note.text
        visible: text
    }
}
