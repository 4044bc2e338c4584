import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A whole number in a report's rules. While the field holds none in its range, the rule keeps the one that was there
// before, and the field shows it again when it is left.
CustomTextField {
    id: field

    required property QtObject panel
    required property string name

    readonly property var limits: panel.numberFields[name]

    property int former // when the field got the focus

    function showStored() {
        text = Qt.binding(() => panel.numbers[name])
    }
    function selectTabbed() {
        if ([Qt.TabFocusReason, Qt.BacktabFocusReason].includes(focusReason))
            selectAll()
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
            return showStored()
        former = panel.numbers[name]
        text = former // and no more the stored number, which follows what is typed
        Qt.callLater(selectTabbed) // the reason is known by then
    }
    onTextEdited: panel.setNumber(name, acceptableInput ? Number(text) : former)
}
