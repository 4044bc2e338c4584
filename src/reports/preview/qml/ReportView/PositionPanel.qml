import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import ReportView 1.0
import Styling 1.0

// How a session is divided into position reports, when a turn counts as late, and what the reports show.
Column {
    id: options

    required property QtObject panel

    readonly property int margin: OptionLayout.controlRowLeftMargin

    spacing: 18

    Column {
        spacing: 8

        SectionTitle { text: "Report time:" }
        OptionChoice {
            id: whole
            x: options.margin
            panel: options.panel
            section: OptionSection.ReportTime
        }
        CustomRadioButton {
            id: several
            x: options.margin
            autoExclusive: false
            checked: !whole.checked
            text: "Several reports based on time intervals:"
            visible: intervals.count > 0
            onClicked: {
                if (whole.checked)
                    options.panel.tick(OptionSection.ReportTime, 1, true)
                checked = Qt.binding(() => !whole.checked)
            }
        }
        Row {
            x: 2 * options.margin + several.spacing
            spacing: 30
            visible: intervals.count > 0

            Repeater {
                id: intervals
                model: options.panel.groups[OptionSection.ReportTime].options.length - 1

                OptionChoice {
                    required property int index

                    option: index + 1
                    panel: options.panel
                    section: OptionSection.ReportTime
                }
            }
        }
    }
    Column {
        width: parent.width
        spacing: 4

        SectionTitle { text: "Non-compliance events:" }
        RuleSentence {
            width: parent.width
            leftPadding: options.margin
            panel: options.panel
            text: "An event is defined by a patient remaining in the same position longer than required by protocol."
        }
        RuleSentence {
            width: parent.width
            leftPadding: options.margin
            panel: options.panel
            text: "Response time to alarms threshold: Patient's position exceeded the repositioning protocol by "
                  + "{turnDueThresholdMinutes} minutes."
        }
    }
    Row {
        width: parent.width

        OptionGroup { panel: options.panel; section: OptionSection.Trends; width: 300 }
        OptionGroup { panel: options.panel; section: OptionSection.Histograms; width: parent.width - 300 }
    }
    Column {
        spacing: 8

        SectionTitle { text: "Table:" }
        Row {
            x: options.margin
            spacing: 30

            OptionBox { y: 2; panel: options.panel; section: OptionSection.Tables }
            Row {
                spacing: 6

                OptionBox { y: 2; option: 1; panel: options.panel; section: OptionSection.Tables }
                RuleSentence {
                    panel: options.panel
                    text: "≥ {positionOutOfComplianceThresholdMinutes} minutes."
                }
            }
        }
    }
    Column {
        spacing: 8

        SectionTitle { text: "Filter:" }
        Row {
            x: options.margin
            spacing: 6

            OptionBox { y: 4; panel: options.panel; section: OptionSection.Filter }
            CustomComboBox {
                readonly property int section: OptionSection.Durations
                readonly property var texts: options.panel.groups[section].options.map(each => each.text)

                width: 110
                height: 32
                caption: "Exclude turns lasting"
                chosenText: texts[options.panel.ticked[section].indexOf(true)]
                model: texts
                onActivated: options.panel.tick(section, index, true)
            }
        }
    }
}
