import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Every check as a card, side by side.
ListView {
    id: cards

    required property QtObject spotChecksViewModel
    readonly property int currentCheck: spotChecksViewModel.currentCheck
    property bool arePatientsShown

    readonly property int cardWidth: 333
    readonly property int step: cardWidth + spacing
    readonly property real hidden: Math.max(0, count * step - spacing - width) // what does not fit

    function showCurrent() {
        positionViewAtIndex(currentCheck, ListView.Contain)
    }

    function showTabbed(row) {
        if ([Qt.TabFocusReason, Qt.BacktabFocusReason].includes(Window.activeFocusItem.focusReason))
            positionViewAtIndex(row, ListView.Contain)
    }

    // Nothing is deleted: the others are what a report will hold.
    function takeOut(row) {
        spotChecksViewModel.takeOut(row)
        forceLayout()
        const next = itemAtIndex(Math.min(row, count - 1))
        if (next)
            (count > 1 ? next.takeOutButton : next.nextItemInFocusChain()).forceActiveFocus()
    }

    boundsBehavior: Flickable.StopAtBounds
    cacheBuffer: 1000 // cards take time to make: they are begun before they come into sight
    clip: true
    model: spotChecksViewModel.checks
    orientation: ListView.Horizontal
    // Cards snap to the left edge. With this, the last one does so where all of it is in sight.
    rightMargin: Math.ceil(hidden / step) * step - hidden
    snapMode: ListView.SnapToItem
    spacing: 8

    ScrollBar.horizontal: CustomScrollBar {}

    Component.onCompleted: showCurrent()
    onCurrentCheckChanged: if (!visible) showCurrent() // chosen on a chart

    delegate: SpotCheckView {
        width: cards.cardWidth
        height: cards.height - 12 // the scroll bar lies below
        border { width: 1; color: Color.line }
        isPatientShown: cards.arePatientsShown
        spotChecksViewModel: cards.spotChecksViewModel
        takeOutButton { enabled: cards.count > 1; visible: true }

        onIsCommentPressedChanged: cards.interactive = !isCommentPressed // a drag selects text there
        onTakenOut: cards.takeOut(index)
        onActiveFocusChanged: if (activeFocus) Qt.callLater(cards.showTabbed, index)
    }

    WheelHandler { // mice have but one wheel, which turns what lies in a card first
        onWheel: cards.flick(8 * event.angleDelta.y - cards.horizontalVelocity, 0)
    }
}
