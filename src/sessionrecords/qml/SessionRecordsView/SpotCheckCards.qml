import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Every check as a card, side by side.
ListView {
    id: cards

    required property QtObject sessionRecordViewModel
    readonly property int currentCheck: sessionRecordViewModel.currentCheck
    property bool arePatientsShown

    function showCurrent() {
        positionViewAtIndex(currentCheck, ListView.Contain)
    }

    function showTabbed(row) {
        if ([Qt.TabFocusReason, Qt.BacktabFocusReason].includes(Window.activeFocusItem.focusReason))
            positionViewAtIndex(row, ListView.Contain)
    }

    boundsBehavior: Flickable.StopAtBounds
    cacheBuffer: 1000 // cards take time to make: they are begun before they come into sight
    clip: true
    model: sessionRecordViewModel.checks
    orientation: ListView.Horizontal
    snapMode: ListView.SnapToItem
    spacing: 8

    ScrollBar.horizontal: CustomScrollBar {}

    Component.onCompleted: showCurrent()
    onCurrentCheckChanged: showCurrent() // chosen on a chart

    delegate: SpotCheckView {
        width: 333
        height: cards.height - 12 // the scroll bar lies below
        border { width: 1; color: Color.line }
        isPatientShown: cards.arePatientsShown
        sessionRecordViewModel: cards.sessionRecordViewModel

        onActiveFocusChanged: if (activeFocus) Qt.callLater(cards.showTabbed, index)
    }

    WheelHandler { // mice have but one wheel, which turns what lies in a card first
        onWheel: cards.flick(8 * event.angleDelta.y - cards.horizontalVelocity, 0)
    }
}
