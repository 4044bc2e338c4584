import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A text of one line, and how many characters it can still take.
Item {
    required property QtObject setting

    CustomTextField {
        id: field
        width: parent.width - 44
        height: 40
        caption: "Hospital Information"
        font.pixelSize: 16
        maximumLength: 100
        text: setting.textInput
        onTextEdited: setting.textInput = text
    }
    PlainLabel {
        anchors { right: parent.right; verticalCenter: field.verticalCenter }
        color: Color.caption
        font.pixelSize: 16
        text: Math.max(0, field.maximumLength - field.length)
    }
}
