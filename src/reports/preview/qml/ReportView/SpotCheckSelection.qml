import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// How many reports of spot checks there will be, and how they share the pages.
Rectangle {
    id: selection

    required property QtObject choices // a SpotCheckChoices

    color: Color.tabStrip

    PlainLabel {
        id: title
        x: 40
        y: 20
        font.pixelSize: 20
        text: "SPOT CHECK REPORT SETTINGS"
    }
    PlainLabel {
        id: summary
        anchors { top: title.bottom; topMargin: 20 }
        x: title.x
        color: Color.caption
        font.pixelSize: 16
        text: selection.choices.summary.replace(/\d+/g, count => Format.colorText(count, Color.chosenText))
        textFormat: Text.StyledText

        Accessible.name: selection.choices.summary
    }
    Rectangle {
        anchors { top: summary.bottom; topMargin: 30; bottom: parent.bottom }
        width: parent.width
        color: Color.background

        Column {
            x: title.x
            y: 30
            spacing: 20

            PlainLabel {
                bottomPadding: 10
                color: Color.caption
                text: "Please select how reports should be displayed on the page:"
            }
            Repeater {
                model: selection.choices.groupings

                CustomRadioButton {
                    checked: index === selection.choices.grouping
                    text: modelData
                    onClicked: selection.choices.grouping = index
                }
            }
        }
    }
}
