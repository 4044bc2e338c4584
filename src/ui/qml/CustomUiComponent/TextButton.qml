import QtQuick 2.15
import Styling 1.0

// A push button with a text, in any colour and size.
PushButton {
    id: control

    property color faceColor: Color.face

    font.pixelSize: 17
    horizontalPadding: 12
    implicitHeight: 46
    implicitWidth: Math.max(204, implicitContentWidth + leftPadding + rightPadding)

    background: ButtonFace {
        base: control.enabled ? control.faceColor : Color.faceDisabled
        button: control
    }
    contentItem: PlainLabel {
        color: control.enabled ? Color.white : Color.textDisabled
        elide: Text.ElideRight
        face: control.font
        font.pixelSize: control.font.pixelSize
        horizontalAlignment: Text.AlignHCenter
        text: control.text
        verticalAlignment: Text.AlignVCenter
        wrapMode: Text.WordWrap
    }
}
