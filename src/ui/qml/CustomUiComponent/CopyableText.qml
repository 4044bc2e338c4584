import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// A text to read and to copy from, such as the path of a folder.
SunkenFrame {
    property alias text: area.text
    property string caption // for screen readers

    border { width: area.activeFocus ? 2 : 1; color: area.activeFocus ? Color.focus : Color.fieldLine }
    implicitHeight: 47
    implicitWidth: 424

    Flickable {
        anchors { fill: parent; margins: 2 }
        boundsBehavior: Flickable.StopAtBounds
        clip: true

        T.ScrollBar.vertical: CustomScrollBar {}
        T.TextArea.flickable: T.TextArea {
            id: area

            color: Color.white
            font { family: Typeface.regular.family; pixelSize: 14 }
            padding: 8
            readOnly: true
            selectByMouse: true
            selectedTextColor: Color.white
            selectionColor: Color.facePrimary
            textFormat: TextEdit.PlainText
            wrapMode: TextEdit.Wrap

            Accessible.name: caption
        }
    }
}
