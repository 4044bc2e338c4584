import QtQuick 2.15
import QtQuick.Window 2.15

// One for each window. When a page or an overlay goes, Qt hands the focus on unseen; who works by keyboard must
// see where it went.
Item {
    id: keyboard

    readonly property Item focused: Window.activeFocusItem
    property bool inUse: false

    onFocusedChanged: {
        if (!focused || focused.visualFocus === undefined)
            return
        if (inUse && focused.focusReason === Qt.OtherFocusReason)
            focused.focusReason = Qt.TabFocusReason
        inUse = focused.visualFocus
    }

    Connections {
        target: keyboard.focused
        ignoreUnknownSignals: true // not every item has it
        function onVisualFocusChanged() {
            if (target.activeFocus)
                keyboard.inUse = target.visualFocus
        }
    }
}
