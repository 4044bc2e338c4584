import CustomUiComponent 1.0

// What both pages of spot checks lead to.
ViewFooter {
    FooterButton {
        enabled: false // there are none yet
        text: "generate report"
    }
}
