import QtQuick 2.15
import CustomUiComponent 1.0

Item {
    required property QtObject setting

    CustomToggleSwitch {
        checked: setting.isXlsx
        leftValueLabel: "CSV"
        rightValueLabel: "XLSX"
        onToggled: setting.isXlsx = checked
        Component.onCompleted: animationEnabled = true
    }
}
