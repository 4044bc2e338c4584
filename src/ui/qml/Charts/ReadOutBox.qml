import QtQuick 2.15
import CustomUiComponent 1.0

// A text at a time of an axis. `parent` is as wide as the axis, and the box never leaves it.
Rectangle {
    id: box

    property QtObject axis
    property real time
    property string text

    readonly property real middle: (time - axis.from) / (axis.to - axis.from) * parent.width

    border { width: 1; color: "#1199C3" }
    color: "black"
    height: label.height + 6
    width: label.width + 10
    visible: text
    x: Math.round(Math.max(0, Math.min(middle - width / 2, parent.width - width)))

    PlainLabel {
        id: label
        anchors.centerIn: parent
        text: box.text
    }
}
