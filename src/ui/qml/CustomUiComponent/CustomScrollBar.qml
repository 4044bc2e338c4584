import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// For any list or Flickable, as its ScrollBar.vertical. It is there only while something is out of sight.
T.ScrollBar {
    id: bar

    property bool isTabStop // where nothing else takes the focus, the keys scroll by the bar

    activeFocusOnTab: isTabStop && visible
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    minimumSize: 0.06
    padding: 2
    visible: size < 1

    Accessible.name: "Scroll"

    Keys.onPressed: {
        const steps = {[Qt.Key_Up]: -0.25, [Qt.Key_Down]: 0.25, [Qt.Key_PageUp]: -0.9, [Qt.Key_PageDown]: 0.9,
                       [Qt.Key_Home]: -1 / size, [Qt.Key_End]: 1 / size} // in heights of what is in sight
        if (!(event.key in steps))
            return
        position = Math.max(0, Math.min(position + steps[event.key] * size, 1 - size))
        event.accepted = true
    }

    contentItem: Rectangle {
        implicitWidth: 6
        implicitHeight: 6
        color: bar.pressed || bar.hovered ? Color.lightBlue : Color.scrollBar
        radius: 3

        FocusRing { target: bar }
    }
}
