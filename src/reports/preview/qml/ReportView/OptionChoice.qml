import QtQuick 2.15
import CustomUiComponent 1.0

// One of several options of which a report takes one.
CustomRadioButton {
    required property QtObject panel
    required property int section
    property int option: 0
    property bool isTextShown: true // else a sentence beside it says it

    readonly property int place: panel.groups.findIndex(each => each.section === section)

    autoExclusive: false // the report says which one it took
    checked: panel.ticked[place][option]
    height: 24
    text: isTextShown ? panel.groups[place].options[option].text : ""

    Accessible.name: panel.groups[place].options[option].text

    onClicked: panel.tick(place, option, true)
}
