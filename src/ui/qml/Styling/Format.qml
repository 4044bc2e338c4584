pragma Singleton
import QtQml 2.15

QtObject {
    // For a rich-text label. `text` is the program's own, never a person's or a device's.
    function colorText(text, colorHex) {
        return "<font color='" + colorHex + "'>" + text + "</font>"
    }
}
