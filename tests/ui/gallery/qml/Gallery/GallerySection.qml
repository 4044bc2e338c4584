import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Controls of one kind under their title. Each file named ...Section.qml here is shown.
Column {
    property alias title: heading.text

    spacing: 12

    PlainLabel {
        id: heading
        color: Color.caption
        face: Typeface.bold
        font.pixelSize: 12
    }
}
