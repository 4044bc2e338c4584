import QtQuick 2.15
import CustomUiComponent 1.0

// One of several options of which a report takes one.
CustomRadioButton {
    required property QtObject panel
    required property int section
    property int option: 0
    property bool isTextShown: true // else a sentence beside it says it

    readonly property string content: panel.groups[section].options[option].text

    autoExclusive: false // the report says which one it took
    checked: panel.ticked[section][option]
    height: 24
    text: isTextShown ? content : ""

    Accessible.name: content

    onClicked: panel.tick(section, option, true)
}
