import CustomUiComponent 1.0

// What both pages of spot checks lead to.
ViewFooter {
    id: footer

    signal generateReport()

    FooterButton {
        text: "generate report"
        onClicked: footer.generateReport()
    }
}
