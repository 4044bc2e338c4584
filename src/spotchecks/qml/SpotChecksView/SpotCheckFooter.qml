import QtQuick 2.15
import CustomUiComponent 1.0

// What both pages of spot checks lead to.
ViewFooter {
    id: footer

    required property QtObject spotChecksViewModel

    signal generateReport()

    FooterButton {
        text: "generate report"
        visible: footer.spotChecksViewModel.areReportsOffered
        onClicked: footer.generateReport()
    }
}
