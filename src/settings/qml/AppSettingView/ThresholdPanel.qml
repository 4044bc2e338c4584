import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0
import Styling 1.0

// Whether a value on a threshold counts in reports.
Column {
    id: panel

    required property QtObject setting

    spacing: 20

    T.ButtonGroup { id: options }

    Repeater {
        model: [
            "\"Greater than or equal to\" (≥) and \"less than or equal to\" (≤)\nfor example: SpO₂ ≤ 70%",
            "\"Greater than\" (>) and \"less than\" (<)\nfor example: SpO₂ < 70%"
        ]
        Row {
            spacing: 12

            CustomRadioButton {
                id: option
                T.ButtonGroup.group: options
                checked: panel.setting.selectedThresholdOption === index
                height: 25

                Accessible.name: modelData

                onToggled: panel.setting.selectedThresholdOption = index
            }
            PlainLabel {
                color: option.checked ? Color.white : Color.caption
                lineHeight: 1.3
                text: modelData
                topPadding: 4

                MouseArea {
                    anchors.fill: parent
                    onClicked: panel.setting.selectedThresholdOption = index
                }
            }
        }
    }
}
