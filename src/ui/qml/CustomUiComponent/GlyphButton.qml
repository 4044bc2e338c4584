import QtQuick 2.15
import Styling 1.0

// A square button with a glyph, and `text` as an optional caption under it.
PushButton {
    id: control

    property int size: 34 // without the caption
    property string toolTipText
    property bool pressAndHoldEnabled

    // Every 100 ms while the button is held. No click follows.
    signal buttonPressedAndHold()

    font.pixelSize: 12
    icon { width: 2 * Math.round(0.28 * face.height); color: checked ? Color.lightBlue : Color.white }
    implicitHeight: size + caption.height
    implicitWidth: Math.max(size, caption.implicitWidth)
    opacity: enabled ? 1 : 0.4

    onPressedChanged: holding.stop()

    background: ButtonFace {
        id: face
        button: control
        height: control.height - caption.height
        width: height
        x: (control.width - width) / 2
    }
    contentItem: Item {
        Glyph {
            x: (parent.width - width) / 2
            y: (face.height - height) / 2
            color: control.icon.color
            size: control.icon.width
            source: control.icon.source
        }
        PlainLabel {
            id: caption
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
            color: Color.caption
            face: control.font
            font.pixelSize: control.font.pixelSize
            height: text ? implicitHeight + 3 : 0
            horizontalAlignment: Text.AlignHCenter
            text: control.text
            verticalAlignment: Text.AlignBottom
            visible: text
        }
    }

    CustomToolTip {
        text: control.toolTipText
        visible: text && !control.down && (control.hovered || control.visualFocus)
    }
    Connections {
        // Only then: Qt drops the click of a long press where somebody listens for it.
        target: control.pressAndHoldEnabled ? control : null
        function onPressAndHold() { holding.start() }
    }
    Timer {
        id: holding
        interval: 100
        repeat: true
        onTriggered: control.buttonPressedAndHold()
    }
}
