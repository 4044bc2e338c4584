import QtQuick 2.15

// One text in the row of a list.
PlainLabel {
    height: parent ? parent.height : 0
    elide: Text.ElideRight
    maximumLineCount: 1 // a comment may hold line breaks
    rightPadding: 10
    verticalAlignment: Text.AlignVCenter

    WholeText {}
}
