import QtQuick 2.15
import CustomUiComponent 1.0

Item {
    required property QtObject vm

    CustomToggleSwitch {
        checked: vm.isXlsx
        leftValueLabel: "CSV"
        rightValueLabel: "XLSX"
        onToggled: vm.itemToggled(checked)
        Component.onCompleted: animationEnabled = true
    }
}
