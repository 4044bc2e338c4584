import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// A line between the entries of a CustomMenu.
T.MenuSeparator {
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    horizontalPadding: 21
    verticalPadding: 4

    contentItem: Rectangle {
        color: Color.separator
        implicitWidth: 160
        implicitHeight: 1
    }
}
