import QtQuick 2.15
import CustomUiComponent 1.0

Item {
    property QtObject vm

    CustomToggleSwitch {
        width: 170
        checked: vm.toggleValue
        leftValueLabel: "CSV"
        rightValueLabel: "XLSX"
        onToggled: vm.itemToggled(checked)
        Component.onCompleted: animationEnabled = true
    }
}
