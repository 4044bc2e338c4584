import QtQuick 2.15

// Turning the wheel over it zooms an axis as wide as this around the time under the pointer. Clicks go through.
MouseArea {
    property QtObject axis
    property int modifiers: Qt.NoModifier // without them the wheel turns what lies below

    acceptedButtons: Qt.NoButton

    onWheel: {
        wheel.accepted = (wheel.modifiers & modifiers) === modifiers && wheel.angleDelta.y !== 0
        if (wheel.accepted)
            axis.scaleAround(axis.from + wheel.x / width * (axis.to - axis.from), 0.8 ** (wheel.angleDelta.y / 120))
    }
}
