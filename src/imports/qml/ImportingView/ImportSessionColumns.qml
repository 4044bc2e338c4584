import QtQml 2.15

// Where the columns of both lists begin, so that titles and cells stand in line at any width.
QtObject {
    property real width

    readonly property real actions: 210 // at the right end
    readonly property real start: 100
    readonly property real stretch: Math.max(0.97, // else the longest dates run into each other
                                             Math.min(1.3, (width - actions - start) / 650))
    readonly property real second: start + 180 * stretch
    readonly property real third: second + 180 * stretch
    readonly property real patient: third + 125 * stretch
    readonly property real status: Math.min(width - actions, patient + 330)
}
