import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Every check as a card, side by side.
ListView {
    id: cards

    required property QtObject sessionRecordViewModel
    property bool arePatientsShown

    clip: true
    model: sessionRecordViewModel.checks
    orientation: ListView.Horizontal
    spacing: 8

    delegate: Rectangle {
        width: 333
        height: cards.height
        color: Color.panelDeep

        PlainLabel { text: model.dateTime }
    }
}
