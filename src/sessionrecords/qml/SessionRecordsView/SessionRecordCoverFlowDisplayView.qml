import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Spot checks of several kinds or patients, over a SessionRecordVM: as cards.
FocusScope {
    id: page

    required property QtObject sessionRecordViewModel

    signal goPreviousPage()

    focus: true

    SpotCheckCards {
        anchors { fill: parent; topMargin: 70; bottomMargin: footer.height }
        arePatientsShown: true
        sessionRecordViewModel: page.sessionRecordViewModel
    }

    ViewFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width
    }
}
