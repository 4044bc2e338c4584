import QtQuick 2.15
import Enums 1.0
import ReportView 1.0
import Styling 1.0

// Which desaturations a report lists, and how.
Column {
    id: options

    required property QtObject panel

    readonly property int margin: OptionLayout.controlRowLeftMargin

    spacing: 18

    Column {
        width: parent.width
        spacing: 12

        SectionTitle { text: "Desaturation Event Definitions:" }
        RuleChoice {
            id: low
            x: options.margin
            width: parent.width - x
            option: 0
            panel: options.panel

            RuleSentence {
                width: parent.width
                isActive: low.isChosen
                panel: options.panel
                text: `A drop in SpO₂ ${options.panel.words.drops} {instantEventTriggerValue} % (1-100) for a minimum `
                      + "duration of {instantEventTriggerTimespanSeconds} (1-120) seconds"
            }
        }
        RuleChoice {
            id: either
            x: options.margin
            width: parent.width - x
            option: 1
            panel: options.panel

            RuleSentence {
                width: parent.width
                isActive: either.isChosen
                panel: options.panel
                text: "A drop in SpO₂ by {movingAvgEventTriggerValue} % (1-20) for a minimum duration of "
                      + "{movingAvgEventTriggerTimespanSeconds} (1-120) seconds"
            }
            RuleSentence {
                width: parent.width
                isActive: either.isChosen
                panel: options.panel
                text: `or a drop in SpO₂ ${options.panel.words.drops} {instantEventTriggerValue} % (1-100)`
            }
            RuleSentence {
                width: parent.width
                isActive: either.isChosen
                panel: options.panel
                text: "Time window for baseline calculation: {movingAvgEventWindowSizeSeconds} (2-240) seconds"
            }
        }
    }
    OptionGroup { panel: options.panel; section: OptionSection.Display; width: parent.width }
}
