import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The chosen reports as one document, and before that the time it takes to make it.
FocusScope {
    id: preview

    required property QtObject viewModel // a ReportsViewModel

    property bool isShown: false

    focus: true

    // The first web page stops everything for a moment: by now people see that they have to wait.
    StackView.onActivated: pdf.setSource("PdfView.qml", { viewModel: preview.viewModel })

    Rectangle {
        id: header
        width: parent.width
        height: description.y + description.height + 20
        color: Color.tabStrip

        PlainLabel {
            id: title
            x: 40
            y: 20
            font.pixelSize: 20
            text: "REPORT PREVIEWS"
        }
        PlainLabel {
            id: description
            anchors { top: title.bottom; topMargin: 12 }
            x: title.x
            width: parent.width - 2 * x
            color: Color.caption
            font.pixelSize: 16
            text: preview.viewModel.description
            wrapMode: Text.Wrap
        }
    }
    Loader { // by its name alone: the program starts without the web engine
        id: pdf
        anchors { top: header.bottom; bottom: footer.top }
        width: parent.width
        onStatusChanged: {
            if (status === Loader.Error)
                preview.viewModel.previewFailed()
        }
    }
    Connections {
        target: pdf.item
        function onShown() { preview.isShown = true }
    }
    Rectangle {
        anchors.fill: pdf
        color: Color.background
        opacity: preview.isShown ? 0 : 1
        visible: opacity > 0

        Behavior on opacity { // the engine draws the PDF a little later than it says
            NumberAnimation { duration: 300; easing.type: Easing.InQuint }
        }

        CustomBusyIndicator { anchors.centerIn: parent }
    }
    ReportFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width
        backText: "Back to Report Selection"
        onBack: preview.viewModel.goBack()

        FooterButton {
            enabled: preview.isShown && !preview.viewModel.isPrinting
            implicitWidth: 140
            text: "Print"
            onClicked: preview.viewModel.print()
        }
        FooterButton {
            enabled: preview.isShown
            implicitWidth: 140
            text: "Save pdf"
            onClicked: saveDialog.propose(preview.viewModel.folder(), preview.viewModel.fileName())
        }
    }
    SaveDialog {
        id: saveDialog
        fileExtensionType: "pdf"
        onAccepted: preview.viewModel.savePdf(chosen)
    }
}
