import QtQuick 2.15

// Shows above the pages what `overlays` asks for, and tells it the answers. The newest overlay is on top; none
// replaces another. What lies below is for its owner to disable: screen readers press past whatever covers it.
Item {
    id: host

    required property QtObject overlays // an OverlayRequests: each window has its own

    property var waiting: [] // for an answer, the newest last
    readonly property bool isCovering: waiting.length > 0 || busy.visible

    signal closed() // once an overlay has faded

    function enableNewest(isEnabled) {
        if (waiting.length)
            waiting[waiting.length - 1].enabled = isEnabled
    }

    function open(component, properties) {
        const popup = component.createObject(host, properties)
        enableNewest(false)
        waiting = waiting.concat(popup)
        popup.accepted.connect(() => answer(popup, overlays.accepted))
        popup.rejected.connect(() => answer(popup, overlays.rejected))
        popup.answerableChanged.connect(() => letRest(false))
        popup.z = 1 // a busy indicator never hides what wants an answer
        popup.open()
        Qt.callLater(popup.forceActiveFocus) // a button that is being pressed takes the keys just now
        letRest(!busy.visible && !uncovered.visible)
    }
    // Who asked for an overlay expects it. Where it comes by itself, the hand may still be pressing.
    function letRest(isExpected) {
        const interval = 1.1 * Qt.styleHints.mouseDoubleClickInterval // such timers may end by a twentieth too early
        changing.interval = isExpected ? Math.min(250, interval) : interval
        changing.restart()
    }
    function openMessage(title, message, type, needAnswer) {
        open(overlay, {titleText: title, contentText: message, type: type, needAnswer: needAnswer})
    }

    function answer(popup, tell) {
        const isMeant = !changing.running && popup === waiting[waiting.length - 1]
        letRest(false)
        if (!isMeant)
            return
        popup.focus = false // else Qt gives the keys to what lies below while the overlay still closes
        popup.closed.connect(closed)
        popup.closed.connect(popup.destroy) // by then it has given the focus back
        popup.close()
        waiting = waiting.slice(0, -1)
        enableNewest(true)
        tell()
    }

    // Until the hand has rested for so long, its presses may be meant for what was there before.
    Timer { id: changing }

    Connections {
        target: host.overlays

        function onMessageOverlayShow(title, message, type) { host.openMessage(title, message, type, false) }
        function onQuestionOverlayShow(title, message, type) { host.openMessage(title, message, type, true) }
        function onFormShow(view, properties) { host.open(Qt.createComponent("qrc:/" + view), properties) }
        function onOpenBusyIndicator(message) {
            busy.contentText = message
            busy.open()
        }
        function onCloseBusyIndicator() {
            busy.close()
            uncovered.rise()
        }
        function onMenuShow(x, y, entries) {
            menu.entries = entries
            menu.x = x
            menu.y = y
            menu.open()
        }
    }

    Component {
        id: overlay
        MessagePopup {}
    }

    ContextMenu {
        id: menu
        onChosen: host.overlays.chooseInMenu(place)
    }
    BusyOverlay {
        id: busy
        focus: !host.waiting.length // keys answer first
    }
    ReadingShield {
        id: uncovered
        parent: host
    }
}
