import QtQuick 2.15
import QtQuick.Controls 2.15 // its plug-in has the next module
import QtQuick.Controls.impl 2.15 as Impl
import Styling 1.0

// The text of a menu or an entry. The letter after "&" is underlined: it opens the menu together with Alt.
Impl.MnemonicLabel {
    color: enabled ? Color.white : Color.textDisabled
    font { family: Typeface.regular.family; pixelSize: 14 }
    textFormat: Text.PlainText
    verticalAlignment: Text.AlignVCenter
}
