import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Spot checks of several kinds or patients, over a SpotChecksViewModel: as cards.
FocusScope {
    id: page

    required property QtObject spotChecksViewModel
    property string previousViewLabel

    signal goPreviousPage()
    signal generateReport()

    focus: true

    Item {
        id: header
        width: parent.width
        height: 70

        GlyphButton {
            anchors.verticalCenter: parent.verticalCenter
            x: 20
            icon.source: Icons.back
            size: 38
            text: page.previousViewLabel
            onClicked: page.goPreviousPage()
        }
        PlainLabel {
            anchors.verticalCenter: parent.verticalCenter
            x: 129
            font.pixelSize: 20
            text: "SPOT CHECKS"
        }
        PlainLabel {
            readonly property int count: page.spotChecksViewModel.patientCount

            anchors.centerIn: parent
            font.pixelSize: 20
            text: count + (count > 1 ? " Patients" : " Patient")
        }
    }
    SpotCheckCards {
        anchors { fill: parent; topMargin: header.height; bottomMargin: footer.height }
        arePatientsShown: true
        spotChecksViewModel: page.spotChecksViewModel
    }

    SpotCheckFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width
        spotChecksViewModel: page.spotChecksViewModel
        onGenerateReport: page.generateReport()
    }
}
