import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// How dates and times are written everywhere.
Column {
    id: panel

    required property QtObject vm

    spacing: 12

    SunkenFrame {
        width: parent.width
        height: dates.height + 8

        ListView {
            id: dates
            x: 4
            y: 4
            width: parent.width - 8
            height: contentHeight
            currentIndex: panel.vm.currentDateFormatListIndex
            interactive: false
            keyNavigationEnabled: true
            model: panel.vm.dateFormatList

            delegate: StripedRow {
                width: dates.width
                height: 36
                highlighted: panel.vm.currentDateFormatListIndex === index
                leftPadding: 20
                striped: index % 2 === 0
                text: modelData
                onClicked: {
                    if (!highlighted)
                        panel.vm.itemSelected(index)
                }
            }
        }
    }
    Item { width: 1; height: 4 }
    PlainLabel {
        color: Color.caption
        text: "TIME FORMAT:"
    }
    CustomToggleSwitch {
        checked: panel.vm.toggleValue
        leftValueLabel: "12 hour"
        rightValueLabel: "24 hour"
        onToggled: panel.vm.itemToggled(checked)
        Component.onCompleted: animationEnabled = true
    }
}
