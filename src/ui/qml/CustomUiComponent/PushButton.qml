import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// What all push buttons share. Enter presses them as Space does, and a key that is held down presses once: it
// must not answer the question which it opened. Screen readers are told what stands in it, or its `toolTipText`.
T.Button {
    property int spokenRole: Accessible.Button // what kind of control it is to them
    property bool countsEachClick: false       // else the second of a double click is none

    function press() {
        if (checkable && !(checked && autoExclusive)) {
            toggle()
            toggled()
        }
        clicked()
    }
    function enter(event) {
        if (!event.isAutoRepeat)
            press()
    }

    font { family: Typeface.regular.family; pixelSize: 14 }
    hoverEnabled: true

    onPressed: if (hovered) focusReason = Qt.MouseFocusReason // also where the keyboard was before

    Keys.onEnterPressed: enter(event)
    Keys.onReturnPressed: enter(event)
    Keys.onSpacePressed: event.accepted = event.isAutoRepeat
    Keys.onReleased: event.accepted = event.isAutoRepeat
}
