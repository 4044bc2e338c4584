import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// For any list or Flickable, as its ScrollBar.vertical. It is there only while something is out of sight.
T.ScrollBar {
    id: bar

    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    minimumSize: 0.06
    padding: 2
    visible: size < 1

    Accessible.name: "Scroll"

    contentItem: Rectangle {
        implicitWidth: 6
        implicitHeight: 6
        color: bar.pressed || bar.hovered ? Color.lightBlue : Color.scrollBar
        radius: 3
    }
}
