import QtQuick 2.15
import Styling 1.0

// One text in the row of a list. What is not known stands back.
PlainLabel {
    height: parent ? parent.height : 0
    color: text === "n/a" ? Color.singleImportHeaderLabel : Color.white
    elide: Text.ElideRight
    maximumLineCount: 1 // a label may hold line breaks
    rightPadding: 10
    verticalAlignment: Text.AlignVCenter

    WholeText {}
}
