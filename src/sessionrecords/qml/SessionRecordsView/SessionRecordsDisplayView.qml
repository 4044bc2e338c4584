import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// Spot checks of one kind and patient, over a SessionRecordVM: as charts with the details of one check beside them,
// or as cards.
FocusScope {
    id: page

    required property QtObject sessionRecordViewModel
    property int view: SessionRecordViewType.SessionRecordTrendView

    signal goPreviousPage()

    focus: true

    CustomNavigationHeader {
        id: header
        width: parent.width
        onBackButtonClicked: page.goPreviousPage()
    }

    SpotCheckCharts {
        anchors { left: parent.left; right: details.left; top: header.bottom; bottom: footer.top }
        sessionRecordViewModel: page.sessionRecordViewModel
        visible: details.visible
    }
    SpotCheckDetails {
        id: details
        anchors { right: parent.right; top: header.bottom; bottom: footer.top }
        width: 350
        sessionRecordViewModel: page.sessionRecordViewModel
        visible: page.view === SessionRecordViewType.SessionRecordTrendView
    }
    SpotCheckCards {
        anchors { left: parent.left; right: parent.right; top: header.bottom; bottom: footer.top }
        sessionRecordViewModel: page.sessionRecordViewModel
        visible: !details.visible
    }

    ViewFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width
    }
}
