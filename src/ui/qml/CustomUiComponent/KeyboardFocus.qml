import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import QtQuick.Window 2.15

// One for each window. When a page or an overlay goes, Qt hands the focus on unseen; who works by keyboard must
// see where it went. When a button is disabled or gone after its work, Qt leaves the focus to the page; the Tab key
// must go on from the button.
Item {
    id: keyboard

    readonly property Item focused: Window.activeFocusItem
    property bool inUse: false

    property var way: [] // to the last control that had the focus: itself, then what it lies in
    readonly property bool isOnControl: focused && focused.activeFocusOnTab && focused.visible
    readonly property bool isLost: !isOnControl && way.length > 0

    function rememberWay() {
        if (!focused || !focused.activeFocusOnTab)
            return
        const steps = wayTo(focused)
        if (!steps.includes(T.Overlay.overlay)) // what lies there goes with its answer
            way = steps
    }
    function wayTo(item) {
        return item ? [item].concat(wayTo(item.parent)) : []
    }
    function goOn(forward) {
        // What is gone has no parent. From below what is hidden or disabled, Qt may search for ever.
        const place = way.find(item => item.parent && item.parent.visible && item.parent.enabled)
                      || Window.contentItem
        place.nextItemInFocusChain(forward).forceActiveFocus(forward ? Qt.TabFocusReason : Qt.BacktabFocusReason)
    }

    onIsOnControlChanged: rememberWay() // some can be reached only while they have the focus
    onFocusedChanged: {
        rememberWay()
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
            if (target && target.activeFocus)
                keyboard.inUse = target.visualFocus
        }
    }

    Shortcut {
        enabled: keyboard.isLost
        sequence: "Tab"
        onActivated: keyboard.goOn(true)
    }
    Shortcut {
        enabled: keyboard.isLost
        sequence: "Shift+Tab"
        onActivated: keyboard.goOn(false)
    }
}
