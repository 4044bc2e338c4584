import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// Explains its parent while `visible`, centred above it, or below where it would cover the menu.
T.ToolTip {
    id: toolTip

    x: parent ? Math.round((parent.width - width) / 2) : 0
    z: 2 // over the form that it belongs to
    closePolicy: T.Popup.NoAutoClose
    horizontalPadding: 8
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    implicitWidth: Math.min(480, implicitContentWidth + leftPadding + rightPadding)
    margins: 4
    verticalPadding: 4

    onAboutToShow: {
        const above = -height - 2
        y = parent.mapToItem(ApplicationWindow.contentItem, 0, above).y < 0 ? parent.height + 2 : above
    }

    background: Rectangle {
        border { width: 1; color: Color.separator }
        color: Color.toolTip
        radius: 3
    }
    contentItem: PlainLabel { text: toolTip.text; wrapMode: Text.Wrap }
}
