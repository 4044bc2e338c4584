import QtQuick 2.15
import Enums 1.0
import ReportView 1.0
import Styling 1.0

// What counts as a desaturation and as a change in pulse rate, and what the report says of them.
Column {
    id: options

    required property QtObject panel

    readonly property string windowSentence: "Time window for baseline calculation: {desatEventWindowSizeSeconds} "
                                             + "(2-240) seconds"
    readonly property int margin: OptionLayout.controlRowLeftMargin

    component Sentence: RuleSentence {
        panel: options.panel
        width: parent.width
    }

    spacing: 18

    OptionGroup { panel: options.panel; section: OptionSection.Parameters; width: parent.width }
    OptionGroup { panel: options.panel; section: OptionSection.Display; width: parent.width }

    Column {
        width: parent.width
        spacing: 10

        SectionTitle { text: "Desaturation:" }
        Column {
            x: options.margin
            width: parent.width - x
            spacing: 10

            SectionTitle { text: "Threshold:" }
            Sentence {
                leftPadding: options.margin
                text: `SpO₂ ${options.panel.words.drops} {instantDesatEventTriggerValue} % (1-100)`
            }
            SectionTitle { text: "Events (used to calculate Desat Index):" }
            RuleChoice {
                option: 0
                panel: options.panel
                sentences: ["A drop in SpO₂ by {desatEventTriggerValue} % (1-20) for a minimum duration of "
                            + "{desatEventTriggerTimespanSeconds} (1-120) seconds",
                            options.windowSentence]
            }
            RuleChoice {
                option: 1
                panel: options.panel
                sentences: ["A drop in SpO₂ by {desatEventTriggerValue} % (1-20) or "
                            + `${options.panel.words.below} Desat Threshold `
                            + `(${options.panel.numbers.instantDesatEventTriggerValue}%), for a minimum duration of `
                            + "{desatEventTriggerTimespanSeconds} (1-120) seconds",
                            options.windowSentence]
            }
            OptionGroup { panel: options.panel; section: OptionSection.DesatTables; width: parent.width }
        }
    }
    Column {
        width: parent.width
        spacing: 10

        SectionTitle { text: "Pulse Events:" }
        Sentence {
            leftPadding: options.margin
            text: "Pulse Event: Change in rate by at least {pulseEventTriggerValue} (1-20) bpm for a minimum "
                  + "duration of {pulseEventTriggerTimespanSeconds} (1-120) seconds"
        }
        Sentence {
            leftPadding: options.margin
            text: "Time window for baseline calculation: {pulseEventWindowSizeSeconds} (2-240) seconds"
        }
    }
}
