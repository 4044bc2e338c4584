import QtQuick 2.15
import CustomUiComponent 1.0

// Shows what MainWindowModel asks for above the pages, and tells it the answers. The newest overlay is on top;
// none replaces another.
Item {
    id: host

    property int waiting: 0

    function open(title, message, type, needAnswer) {
        const properties = {titleText: title, contentText: message, type: type, needAnswer: needAnswer}
        overlay.createObject(host, properties).open()
        ++waiting
        changing.restart()
    }

    function answer(popup, tell) {
        if (changing.running || !popup.focus)
            return
        changing.start()
        popup.focus = false // else Qt gives the keys to what lies below while the overlay still closes
        popup.close()
        --waiting
        tell()
    }

    // Meanwhile a click may be meant for what was there before, or be the second of a double click.
    Timer {
        id: changing
        interval: Qt.styleHints.mouseDoubleClickInterval
    }

    Connections {
        target: MainWindowModel

        function onMessageOverlayShow(title, message, type) { host.open(title, message, type, false) }
        function onQuestionOverlayShow(title, message, type) { host.open(title, message, type, true) }
        function onOpenBusyIndicator(message) {
            busy.contentText = message
            busy.open()
        }
        function onCloseBusyIndicator() { busy.close() }
    }

    Component {
        id: overlay

        CustomOverlayPopup {
            z: 1 // a busy indicator never hides what wants an answer
            onAccepted: host.answer(this, MainWindowModel.accepted)
            onRejected: host.answer(this, MainWindowModel.rejected)
            onClosed: destroy()

            // Unseen, it keeps the second click of a double click from what lies below.
            exit: Transition {
                NumberAnimation { property: "opacity"; to: 0; duration: 100 }
                PauseAnimation { duration: changing.interval }
            }
        }
    }

    CustomBusyIndicatorOverlay {
        id: busy
        focus: !host.waiting // keys answer first
    }
}
