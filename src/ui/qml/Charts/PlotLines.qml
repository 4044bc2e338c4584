import QtQuick 2.15
import Charts 1.0

// The lines of a chart, with its highest value at the upper edge of the parent. What is thick reaches into the room
// around the plot.
ChartLines {
    id: lines

    property PlotScale plotScale
    property real lowest
    property real highest
    property real plotHeight: parent.height
    property real room: plotScale.room

    readonly property real valuePerPixel: (highest - lowest) / Math.max(1, plotHeight)

    x: plotScale.left - room
    y: -room
    width: plotScale.plotWidth + 2 * room
    height: plotHeight + 2 * room
    from: plotScale.timeAt(x)
    to: plotScale.timeAt(x + width)
    low: lowest - room * valuePerPixel
    high: highest + room * valuePerPixel
}
