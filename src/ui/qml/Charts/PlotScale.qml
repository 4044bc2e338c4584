import QtQml 2.15

// Where the times of an axis lie on a plot. All that lies along one plot shares it, and bindings follow it. Places
// count from the left end of what lies there, which begins with the axis of values.
QtObject {
    property QtObject axis // a TimeAxis
    property real width // of all that lies along the plot, in pixels
    property real valuesWidth: 0 // of the axis of values
    property real room: 0 // around the plot, for whole lines and dots at its edges
    property real from: axis.from // at the plot's left end: what is in sight
    property real to: axis.to

    readonly property real left: valuesWidth + room
    readonly property real plotWidth: Math.max(1, width - room - left)
    readonly property real msPerPixel: (to - from) / plotWidth
    readonly property var ticks: axis.ticks(from, to, plotWidth)
    property int mostTicks // so far: who makes an item for each makes none anew while the times move

    onTicksChanged: mostTicks = Math.max(mostTicks, ticks.length)

    function placeOf(ms) {
        return left + (ms - from) / msPerPixel
    }
    function timeAt(x) {
        return from + (x - left) * msPerPixel
    }
    function shows(ms) {
        return ms >= from && ms <= to
    }
}
