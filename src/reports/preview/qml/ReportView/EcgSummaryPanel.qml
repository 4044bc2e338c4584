import QtQuick 2.15
import Enums 1.0
import ReportView 1.0
import Styling 1.0

// How long an episode is at least, and which tables the report has.
Column {
    id: options

    required property QtObject panel

    spacing: 18

    Column {
        width: parent.width
        spacing: 8

        SectionTitle { text: "Include Episodes:" }
        RuleSentence {
            width: parent.width
            leftPadding: OptionLayout.controlRowLeftMargin
            panel: options.panel
            text: `Tachycardia Episodes: ${options.panel.words.rises} {tachyEpisodesTriggerTimeSpanSeconds} sec`
        }
        RuleSentence {
            width: parent.width
            leftPadding: OptionLayout.controlRowLeftMargin
            panel: options.panel
            text: `Bradycardia Episodes: ${options.panel.words.slows} {bradyEpisodesTriggerTimeSpanSeconds} sec`
        }
    }
    OptionGroup { panel: options.panel; section: OptionSection.Tables; width: parent.width }
}
