import QtQuick 2.15

// Turning the wheel over it zooms around the time under the pointer. It lies where the plot does; clicks go through.
MouseArea {
    required property PlotScale plotScale
    property int modifiers: Qt.NoModifier // without them the wheel turns what lies below

    acceptedButtons: Qt.NoButton
    implicitWidth: plotScale.width

    onWheel: {
        wheel.accepted = (wheel.modifiers & modifiers) === modifiers && wheel.angleDelta.y !== 0
        if (wheel.accepted)
            plotScale.axis.scaleAround(plotScale.timeAt(wheel.x), 0.8 ** (wheel.angleDelta.y / 120))
    }
}
