import QtQuick 2.15
import Enums 1.0
import ReportView 1.0

// One of two rules, with its sentences beside it.
Row {
    id: rule

    required property QtObject panel
    required property int option
    required property var sentences // texts of RuleSentence

    x: OptionLayout.controlRowLeftMargin
    width: parent.width - x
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
        width: rule.width - button.width - rule.spacing
        spacing: 4

        Repeater {
            model: rule.sentences.length // a number that changes leaves the fields as they are

            RuleSentence {
                required property int index

                width: parent.width
                isActive: button.checked
                panel: rule.panel
                text: rule.sentences[index]
            }
        }
    }
}
