import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Spot checks of one kind and patient, over a SpotChecksViewModel: as charts with the details of one check beside them,
// or as cards.
FocusScope {
    id: page

    required property QtObject spotChecksViewModel
    readonly property bool areCardsShown: spotChecksViewModel.areCardsShown

    signal goPreviousPage()
    signal generateReport()

    focus: true

    component View: Loader { // made when it is first looked at
        property bool isChosen

        anchors { left: parent.left; right: parent.right; top: header.bottom; bottom: footer.top }
        active: false
        visible: isChosen
        onIsChosenChanged: active = true
    }

    NavigationHeader {
        id: header
        width: parent.width
        height: 70
        deleteButtonEnabled: page.spotChecksViewModel.patientCount > 0
        editButtonEnabled: page.spotChecksViewModel.patientCount > 0
        patient: page.spotChecksViewModel.patient
        onBackButtonClicked: page.goPreviousPage()
        onDeleteButtonClicked: page.spotChecksViewModel.deletePatient()
        onEditButtonClicked: page.spotChecksViewModel.editPatient()

        ChartsOrCards {
            areCardsChosen: page.areCardsShown
            onChartsClicked: page.spotChecksViewModel.areCardsShown = false
            onCardsClicked: page.spotChecksViewModel.areCardsShown = true
        }
    }

    View {
        isChosen: !page.areCardsShown
        sourceComponent: Item {
            SpotCheckCharts {
                anchors { left: parent.left; right: details.left; top: parent.top; bottom: parent.bottom }
                spotChecksViewModel: page.spotChecksViewModel
            }
            SpotCheckDetails {
                id: details
                anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
                width: 350
                spotChecksViewModel: page.spotChecksViewModel
            }
        }
    }
    View {
        isChosen: page.areCardsShown
        sourceComponent: SpotCheckCards { spotChecksViewModel: page.spotChecksViewModel }
    }

    SpotCheckFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width
        spotChecksViewModel: page.spotChecksViewModel
        onGenerateReport: page.generateReport()
    }
}
