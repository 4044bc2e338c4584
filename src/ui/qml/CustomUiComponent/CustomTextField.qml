import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// One line of text. What the user does to it, clearing included, is told by textEdited().
LimitedTextField {
    id: field

    property string caption // what is entered here, for screen readers
    property int maximumLength: 20
    property bool clearEnabled: true
    property bool isPressed // by the mouse, which may be selecting

    signal clearClicked()

    color: enabled ? Color.white : Color.textDisabled
    font { family: Typeface.regular.family; pixelSize: 20 }
    hoverEnabled: true
    implicitHeight: 47
    implicitWidth: 424
    leftPadding: 10
    placeholderTextColor: Color.textDisabled
    rightPadding: clearEnabled ? height : 10
    selectByMouse: true
    selectedTextColor: Color.white
    selectionColor: Color.facePrimary
    typingLimit: maximumLength
    verticalAlignment: TextInput.AlignVCenter

    Accessible.name: caption

    onPressed: isPressed = true
    onReleased: isPressed = false

    background: SunkenFrame {
        border { width: field.activeFocus ? 2 : 1; color: field.activeFocus ? Color.focus : Color.fieldLine }
        color: field.enabled ? Color.field : Color.faceDisabled
    }

    PlainLabel {
        anchors { fill: parent; leftMargin: field.leftPadding; rightMargin: field.rightPadding }
        color: field.placeholderTextColor
        elide: Text.ElideRight
        font.pixelSize: field.font.pixelSize
        text: field.placeholderText
        verticalAlignment: field.verticalAlignment
        visible: !field.length && !field.preeditText

        Accessible.ignored: true
    }
    T.AbstractButton {
        id: clearButton

        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        focusPolicy: Qt.NoFocus
        height: field.height
        hoverEnabled: true
        visible: field.clearEnabled && field.enabled && !field.readOnly && field.length
        width: field.height

        Accessible.name: "Clear"

        onClicked: {
            field.clear()
            field.forceActiveFocus()
            field.textEdited()
            field.clearClicked()
        }

        contentItem: Item {
            Glyph {
                anchors.centerIn: parent
                color: clearButton.hovered ? Color.white : Color.caption
                size: 2 * Math.round(field.height / 6)
                source: Icons.clear
            }
        }

        HoverHandler { cursorShape: Qt.ArrowCursor }
    }
}
