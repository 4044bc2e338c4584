import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// How dates and times are written everywhere.
Column {
    id: panel

    required property QtObject setting
    property real room // for all that stands here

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
            currentIndex: panel.setting.dateFormat
            interactive: false
            keyNavigationEnabled: true
            model: panel.setting.dateFormats

            delegate: StripedRow {
                width: dates.width
                height: Math.max(24, Math.min(36, Math.floor((panel.room - rest.height - panel.spacing - 12) / dates.count)))
                highlighted: panel.setting.dateFormat === index
                leftPadding: 20
                striped: index % 2 === 0
                text: modelData
                onClicked: {
                    if (!highlighted)
                        panel.setting.dateFormat = index
                }
            }
        }
    }
    Column {
        id: rest
        spacing: panel.spacing
        topPadding: 4

        PlainLabel {
            color: Color.caption
            text: "TIME FORMAT:"
        }
        CustomToggleSwitch {
            checked: panel.setting.is24Hour
            leftValueLabel: "12 hour"
            rightValueLabel: "24 hour"
            onToggled: panel.setting.is24Hour = checked
            Component.onCompleted: animationEnabled = true
        }
    }
}
