import QtQuick 2.15
import Styling 1.0

// Every text on screen. It shows what it is given, letter for letter: names, comments and what devices sent are
// never read as markup.
Text {
    property font face: Typeface.regular // in place of `font`: who sets that to a face and a size loses the face

    color: Color.white
    font { family: face.family; weight: face.weight; italic: face.italic; pixelSize: 14 }
    horizontalAlignment: Text.AlignLeft // else an Arabic name leaves its column
    textFormat: Text.PlainText

    Accessible.name: text
    Accessible.role: Accessible.StaticText
}
