import QtQuick 2.15
import Enums 1.0
import ReportView 1.0

// Which desaturations a report lists, and how.
Column {
    id: options

    required property QtObject panel

    readonly property string below: panel.words.below

    spacing: 18

    Column {
        width: parent.width
        spacing: 12

        SectionTitle { text: "Desaturation Event Definitions:" }
        RuleChoice {
            option: 0
            panel: options.panel
            sentences: [`A drop in SpO₂ ${options.below} {instantEventTriggerValue} % (1-100) for a minimum `
                        + "duration of {instantEventTriggerTimespanSeconds} (1-120) seconds"]
        }
        RuleChoice {
            option: 1
            panel: options.panel
            sentences: [`A drop in SpO₂ by {movingAvgEventTriggerValue} % (1-20) or ${options.below} `
                        + "{instantEventTriggerValue} % (1-100), for a minimum duration of "
                        + "{movingAvgEventTriggerTimespanSeconds} (1-120) seconds",
                        "Time window for baseline calculation: {movingAvgEventWindowSizeSeconds} (2-240) seconds"]
        }
    }
    OptionGroup { panel: options.panel; section: OptionSection.Display; width: parent.width }
}
