import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

GallerySection {
    title: "TABS, CHECK BOXES AND TOGGLES"

    Rectangle {
        color: Color.tabStrip
        height: 54
        width: 760

        Row {
            anchors { bottom: parent.bottom; left: parent.left; leftMargin: 10 }
            spacing: 5
            CustomTabButton {
                checked: true
                font.pixelSize: 12
                height: 49
                icon.source: Icons.patients
                text: "PATIENTS"
                width: 100
            }
            CustomTabButton {
                font.pixelSize: 12
                height: 49
                icon.source: Icons.imports
                text: "IMPORTS"
                width: 100
            }
        }
        Row {
            anchors { bottom: parent.bottom; right: parent.right; rightMargin: 10 }
            spacing: 2
            CustomTabButton { text: "Serial"; width: 120; height: 34 }
            CustomTabButton { text: "Network"; checked: true; width: 120; height: 34 }
            TwoLineTabButton { text: "Tandel"; buttonDescText: "2 chosen"; width: 98; height: 46 }
        }
    }
    Row {
        spacing: 20
        CustomCheckBox {}
        CustomCheckBox { checked: true }
        CustomCheckBox { isForceChecked: true }
        CustomCheckBox { checked: true; enabled: false }
        CustomCheckBox { enabled: false }
        CustomCheckBox { height: 24; checked: true; text: "Secure connection" }
        CustomRadioButton { autoExclusive: false }
        CustomRadioButton { autoExclusive: false; checked: true }
        CustomRadioButton { autoExclusive: false; checked: true; enabled: false }
        CustomRadioButton { autoExclusive: false; checked: true; text: "SpO₂ ≤ 70 %" }
    }
    Row {
        spacing: 20
        CustomToggleSwitch { leftValueLabel: "12 hours"; rightValueLabel: "24 hours"; width: 240 }
        CustomToggleSwitch { leftValueLabel: "CSV"; rightValueLabel: "XLSX"; checked: true; width: 240 }
    }
}
