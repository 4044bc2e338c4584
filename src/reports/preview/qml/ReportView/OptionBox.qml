import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One option of a report that is on or off.
CustomCheckBox {
    id: box

    required property QtObject panel
    required property int section
    property int option: 0
    property bool isTextShown: true // else a sentence beside the box says it

    readonly property var content: panel.groups[section].options[option]

    checked: panel.ticked[section][option]
    enabled: content.canBeTicked
    height: 24
    opacity: enabled ? 1 : checked ? 0.7 : 0.4 // what is always there has to be read
    nextCheckState: () => checkState // it shows what the report says
    text: isTextShown ? content.text : ""

    Accessible.name: content.text + (content.hint ? " " + content.hint : "")

    onClicked: panel.tick(section, option, !checked)

    contentItem: Row {
        leftPadding: box.height + box.spacing
        spacing: 5
        visible: box.isTextShown

        PlainLabel {
            color: box.checked ? Color.chosenText : Color.white
            height: box.height
            text: box.text
            verticalAlignment: Text.AlignVCenter

            Accessible.ignored: true // the control says it
        }
        PlainLabel {
            color: Color.caption
            height: box.height
            text: box.content.hint
            verticalAlignment: Text.AlignVCenter
            visible: text

            Accessible.ignored: true
        }
    }
}
