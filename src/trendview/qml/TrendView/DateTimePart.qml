import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Templates 2.15 as T
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The date, hour, minute or second of a manual event. A click opens the list of those within the recording.
StepBox {
    id: control

    required property QtObject editor
    required property int part // PartOfTime

    readonly property var names: ({
        [PartOfTime.Date]: "Date",
        [PartOfTime.Hour]: "Hour",
        [PartOfTime.Minute]: "Minute",
        [PartOfTime.Second]: "Second"
    })

    caption: names[part]
    valueList: values

    onDownButtonClicked: editor.change(part, -1)
    onUpButtonClicked: editor.change(part, 1)

    T.Popup {
        id: values

        y: control.height + 2
        z: 2 // over the form
        closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutsideParent
        focus: true
        height: Math.min(list.contentHeight, 200) + 2 * padding
        margins: 4
        padding: 4
        width: Math.max(control.width, 80)

        onAboutToShow: {
            list.model = control.editor.values(control.part)
            list.currentIndex = control.editor.currentValue(control.part)
            list.positionViewAtIndex(list.currentIndex, ListView.Center)
        }

        function choose(index) {
            control.editor.setValue(control.part, index)
            close()
        }

        background: Rectangle {
            border { width: 1; color: Color.separator }
            color: Color.list
            radius: 5
        }
        contentItem: LongListView {
            id: list

            focus: true

            ScrollBar.vertical: CustomScrollBar {}

            Keys.onEnterPressed: values.choose(currentIndex)
            Keys.onReturnPressed: values.choose(currentIndex)
            Keys.onSpacePressed: values.choose(currentIndex)

            delegate: StripedRow {
                height: 26
                width: list.width - 10
                highlighted: ListView.isCurrentItem
                text: modelData
                onClicked: values.choose(index)
            }
        }
    }
}
