import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

GallerySection {
    id: section
    title: "BUTTONS: AT REST, HOVERED, PRESSED, FOCUSED, DISABLED"

    function hover(control) { control.background.hovered = true }

    Row {
        spacing: 12
        BlackButton { text: "Cancel"; width: 140 }
        BlackButton { text: "Cancel"; width: 140; Component.onCompleted: section.hover(this) }
        BlackButton { text: "Cancel"; width: 140; down: true }
        BlackButton { text: "Cancel"; width: 140; FocusRing { visible: true } }
        BlackButton { text: "Cancel"; width: 140; enabled: false }
    }
    Row {
        spacing: 12
        BlueButton { text: "OK"; width: 140 }
        BlueButton { text: "OK"; width: 140; Component.onCompleted: section.hover(this) }
        BlueButton { text: "OK"; width: 140; down: true }
        BlueButton { text: "Show selected sessions"; width: 140; font.pixelSize: 14; height: 40 }
        BlueButton { text: "OK"; width: 140; enabled: false }
    }
    Row {
        spacing: 20
        GlyphButton { icon.source: Icons.home }
        GlyphButton { icon.source: Icons.home; Component.onCompleted: section.hover(this) }
        GlyphButton { icon.source: Icons.home; down: true }
        GlyphButton { icon.source: Icons.home; checked: true }
        GlyphButton { icon.source: Icons.home; enabled: false }
        GlyphButton { icon.source: Icons.trash; size: 24 }
        GlyphButton { icon.source: Icons.back; size: 38; text: "all imports" }
        GlyphButton { icon.source: Icons.startImport; size: 38; text: "start import" }
        GlyphButton { icon.source: Icons.patients; size: 38; text: "new patient"; enabled: false }
        GlyphButton {
            icon.source: Icons.refresh
            size: 38
            CustomToolTip { text: "Refresh the list"; visible: true }
        }
    }
    Row {
        spacing: 20
        QuietButton { text: "UNSELECT ALL" }
        QuietButton { text: "SELECT ALL"; Component.onCompleted: section.hover(this) }
        QuietButton { text: "SELECT ALL"; down: true }
        QuietButton { text: "SELECT ALL"; enabled: false }
        TaskButtonResult { taskBtnLabel: "CALCULATE" }
        TaskButtonResult { isWorking: true; width: 40 }
        TaskButtonResult { resultLabel: "12:04:31" }
    }
}
