import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0

GallerySection {
    title: "TEXT FIELDS, LISTS AND DATES"

    Row {
        spacing: 12
        CustomTextField { width: 240; height: 40; font.pixelSize: 16; text: "Kovács 12"; focus: true }
        CustomTextField { width: 240; height: 40; font.pixelSize: 16; placeholderText: "new custom event" }
        CustomTextField { width: 240; height: 40; font.pixelSize: 16; text: "Not now"; enabled: false }
    }
    Row {
        spacing: 12
        CustomTextField { width: 240; height: 28; font.pixelSize: 12; text: "Restless until two" }
        CustomTextField { width: 240; height: 28; font.pixelSize: 12; placeholderText: "No Comment" }
        CustomTextField { width: 36; height: 28; font.pixelSize: 12; text: "14"; clearEnabled: false }
    }
    Row {
        spacing: 12
        CopyableText { width: 366; height: 76; text: "/home/clinic/Documents/Nelvar" }
        CopyableText { width: 366; height: 76; text: "/home/clinic/Documents".repeat(12) }
    }
    Row {
        height: 184
        spacing: 12
        CustomComboBox { width: 120; model: 3; chosenText: "2" }
        CustomComboBox { width: 120; model: 3 }
        CustomComboBox { width: 180; placeholderText: "Select a Com Port" }
        CustomComboBox { width: 120; model: 3; chosenText: "2"; enabled: false }
        CustomComboBox {
            width: 140
            chosenText: "3"
            model: 130
            popup { closePolicy: T.Popup.NoAutoClose; height: 148; visible: true }
        }
    }
    Row {
        spacing: 12
        StepBox { text: "12/31/2026" }
        StepBox { text: "09" }
        StepBox { text: "59"; upButtonEnabled: false }
        StepBox { text: "59"; enabled: false }
    }
}
