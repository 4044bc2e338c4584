import QtQuick 2.15
import Enums 1.0
import ReportView 1.0
import Styling 1.0

// Which respiration rates are events.
Column {
    id: options

    required property QtObject panel

    readonly property var words: panel.words

    spacing: 10

    component Rule: Row {
        id: rule

        property int option
        property alias text: sentence.text

        x: OptionLayout.controlRowLeftMargin
        width: options.width - x
        spacing: 8

        OptionBox {
            id: box
            y: 2
            isTextShown: false
            option: rule.option
            panel: options.panel
            section: OptionSection.Rules
        }
        RuleSentence {
            id: sentence
            width: parent.width - box.width - rule.spacing
            panel: options.panel
        }
    }

    SectionTitle { text: "Respiratory Event Definitions:" }
    Rule {
        option: 0
        text: `Event is defined when RR ${options.words.unit} drops ${options.words.drops} `
              + `{instantDropEventTriggerValue} ${options.words.unit} (1-119) for a minimum of `
              + "{instantDropEventTriggerTimespanSeconds} (1-300) seconds."
    }
    Rule {
        option: 1
        text: `Event is defined when RR ${options.words.unit} rises ${options.words.rises} `
              + `{instantRiseEventTriggerValue} ${options.words.unit} (1-119) for a minimum of `
              + "{instantRiseEventTriggerTimespanSeconds} (1-300) seconds."
    }
}
