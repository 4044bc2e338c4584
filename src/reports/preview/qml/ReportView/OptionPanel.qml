import QtQuick 2.15

// What can be chosen for a report whose options are boxes alone.
Column {
    id: options

    required property QtObject panel

    spacing: 18

    Repeater {
        model: options.panel.sections

        OptionGroup {
            required property int modelData

            width: options.width
            panel: options.panel
            section: modelData
        }
    }
}
