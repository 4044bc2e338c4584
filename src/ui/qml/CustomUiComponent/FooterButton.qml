// What a page leads to, in its ViewFooter.
BlueButton {
    font.pixelSize: 14
    implicitHeight: 40
    implicitWidth: 190
}
