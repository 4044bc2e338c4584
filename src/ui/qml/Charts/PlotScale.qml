import QtQml 2.15

// Where the times of an axis lie on a plot. All that lies along one plot shares it, and bindings follow it.
QtObject {
    property QtObject axis // a TimeAxis
    property real width // of the plot, in pixels
    property real from: axis.from // at its left end: what is in sight
    property real to: axis.to

    readonly property real msPerPixel: (to - from) / Math.max(1, width)

    function placeOf(ms) {
        return (ms - from) / msPerPixel
    }
    function timeAt(x) {
        return from + x * msPerPixel
    }
}
