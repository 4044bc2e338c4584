import Styling 1.0

// A small button on the edge of a list, quieter than the others.
TextButton {
    faceColor: Color.faceQuiet
    font.pixelSize: 11
    horizontalPadding: 8
    implicitHeight: 24
    implicitWidth: Math.max(90, implicitContentWidth + leftPadding + rightPadding)
}
