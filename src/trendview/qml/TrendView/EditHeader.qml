import QtQuick 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// What can be done with the selection, and the times at which it begins and ends.
Rectangle {
    id: header

    required property QtObject editing // a TrendEditing
    required property PlotScale plotScale

    // What a button under the mouse or the keyboard would do: "crop", "cut" or nothing.
    readonly property string preview: cropButton.isAimedAt ? "crop" : cutButton.isAimedAt ? "cut" : ""

    color: Color.panelDeep
    implicitHeight: 160

    component ActionButton: GlyphButton {
        readonly property bool isAimedAt: enabled && (hovered || visualFocus)

        size: 40
    }

    Item {
        anchors { top: parent.top; bottom: startBox.top }
        width: parent.width

        Column {
            anchors { left: parent.left; leftMargin: 32; right: actions.left; rightMargin: 20; verticalCenter: parent.verticalCenter }
            spacing: 4

            PlainLabel {
                face: Typeface.black
                font.pixelSize: 22
                text: "Edit mode"
            }
            PlainLabel {
                width: parent.width
                color: Color.lightBlue
                font.pixelSize: 16
                text: "Drag the mouse on trend to select area to crop or cut out.\n"
                      + "A crop holds for all channels, a cut only for the open one."
                wrapMode: Text.Wrap
            }
        }
        Row {
            id: actions
            anchors { right: parent.right; rightMargin: 25; verticalCenter: parent.verticalCenter }
            spacing: 20

            ActionButton {
                id: cropButton
                enabled: header.editing.hasSelection
                icon.source: Icons.crop
                text: "Crop"
                onClicked: header.editing.crop()
            }
            ActionButton {
                id: cutButton
                enabled: header.editing.hasSelection
                icon.source: Icons.cut
                text: "Cut"
                onClicked: header.editing.cut()
            }
            GlyphButton {
                enabled: header.editing.isEdited
                countsEachClick: true
                icon.source: Icons.stepBack
                size: 40
                text: "Revert"
                onClicked: header.editing.stepBack()
            }
        }
    }

    EditTimeBox {
        id: startBox
        anchors { bottom: endBox.top; bottomMargin: 6 }
        name: "Start"
        editing: header.editing
        plotScale: header.plotScale
        time: header.editing.selectionStart
        onMoved: header.editing.moveStart(ms)
    }
    EditTimeBox {
        id: endBox
        anchors { bottom: parent.bottom; bottomMargin: 8 }
        name: "End"
        editing: header.editing
        plotScale: header.plotScale
        time: header.editing.selectionEnd
        onMoved: header.editing.moveEnd(ms)
    }
}
