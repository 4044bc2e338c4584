import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A whole number in a report's rules. What is no number in its range is not taken, and gone when the field is left.
CustomTextField {
    id: field

    required property QtObject panel
    required property string name

    readonly property var limits: panel.numberFields[name]

    property string former // what stood there before the last key

    function showStored() {
        text = Qt.binding(() => panel.numbers[name])
    }
    function take() {
        if (Number(text) > limits.highest) // the validator allows as many digits
            text = former
        if (acceptableInput)
            panel.setNumber(name, Number(text))
        former = text
    }

    caption: limits.caption
    clearEnabled: false
    font.pixelSize: 14
    height: 28
    horizontalAlignment: TextInput.AlignHCenter
    leftPadding: 6
    maximumLength: String(limits.highest).length
    rightPadding: 6
    validator: IntValidator { bottom: field.limits.lowest; top: field.limits.highest }
    width: 16 + 10 * maximumLength

    Component.onCompleted: showStored()
    onActiveFocusChanged: {
        if (!activeFocus)
            showStored()
        former = text
    }
    onTextEdited: take()
}
