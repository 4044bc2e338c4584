import QtQuick 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// In front of the main window: which reports are made, and then their preview.
Window {
    id: reports

    required property QtObject viewModel // a ReportsViewModel

    visible: true
    width: minimumWidth
    height: minimumHeight
    // As the main window, it leaves room for its frame and the desktop's bars.
    minimumWidth: Math.min(1000, Screen.width - 20)
    minimumHeight: Math.min(990, Screen.height - 100)
    color: Color.background
    // Only a dialog stays in front of the window that waits for it.
    flags: Qt.Dialog | Qt.WindowTitleHint | Qt.WindowSystemMenuHint | Qt.WindowMaximizeButtonHint
           | Qt.WindowCloseButtonHint
    modality: Qt.WindowModal
    title: "Ostrana Nelvar - Reports"

    onClosing: viewModel.close()

    PageStack {
        id: pages
        anchors.fill: parent
        enabled: !overlayHost.isCovering
        focus: true
        initialItem: selection
    }
    Connections {
        target: reports.viewModel
        function onViewChanged() {
            if (reports.viewModel.view === ReportViewType.Preview)
                pages.push(preview)
            else if (pages.depth > 1)
                pages.pop()
        }
    }

    Component {
        id: selection

        FocusScope {
            focus: true

            Loader {
                anchors { fill: parent; bottomMargin: footer.height }
                focus: true
                Component.onCompleted: {
                    const isOfSpotChecks = reports.viewModel.view === ReportViewType.SpotCheckSelection
                    setSource(isOfSpotChecks ? "SpotCheckSelection.qml" : "ReportSelection.qml",
                              { choices: reports.viewModel.choices })
                }
            }
            ReportFooter {
                id: footer
                anchors.bottom: parent.bottom
                width: parent.width
                backText: "Close Window"
                onBack: reports.close()

                FooterButton {
                    enabled: reports.viewModel.choices.count > 0
                    implicitWidth: 200
                    text: "Preview Reports"
                    onClicked: reports.viewModel.makePreview()
                }
            }
        }
    }
    Component {
        id: preview

        ReportPreview { viewModel: reports.viewModel }
    }

    OverlayHost {
        id: overlayHost
        anchors.fill: parent
        overlays: reports.viewModel.overlays
        onClosed: if (!isCovering) pages.forceActiveFocus() // Qt does so in an ApplicationWindow alone
    }

    KeyboardFocus {}
}
