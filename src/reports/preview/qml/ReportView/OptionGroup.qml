import QtQuick 2.15
import ReportView 1.0
import Styling 1.0

// The boxes of one section of a panel under their title, in columns as wide as the longest of them.
Column {
    id: group

    required property QtObject panel
    required property int section

    readonly property var content: panel.groups[section]

    spacing: 8
    visible: content !== undefined

    SectionTitle { text: group.content ? group.content.title : "" }
    Flow {
        id: boxes

        property real columnWidth: OptionLayout.paramsItemWidth

        x: OptionLayout.controlRowLeftMargin
        width: group.width - x
        spacing: OptionLayout.paramsColumnSpacing

        Repeater {
            model: group.content ? group.content.options.length : 0

            OptionBox {
                required property int index

                width: boxes.columnWidth
                option: index
                panel: group.panel
                section: group.section

                Component.onCompleted: boxes.columnWidth = Math.max(boxes.columnWidth, implicitWidth + 10)
            }
        }
    }
}
