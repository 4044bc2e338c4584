import QtQuick 2.15
import Enums 1.0

// One of two rules, with its sentences beside it.
Row {
    id: rule

    required property QtObject panel
    required property int option

    property alias isChosen: button.checked
    default property alias sentences: lines.data

    spacing: 8

    OptionChoice {
        id: button
        y: 2
        isTextShown: false
        option: rule.option
        panel: rule.panel
        section: OptionSection.Rules
    }
    Column {
        id: lines
        width: rule.width - button.width - rule.spacing
        spacing: 4
    }
}
