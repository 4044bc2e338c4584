import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Which reports are made of a recording: a tab for each channel, and on it a panel for each report.
Rectangle {
    id: selection

    required property QtObject choices // a ReportChoices

    property int current: 0

    readonly property int margin: 40

    color: Color.tabStrip

    PlainLabel {
        id: title
        x: selection.margin
        y: 20
        font.pixelSize: 20
        text: "REPORTS SELECTION"
    }
    Row {
        id: summary
        anchors { top: title.bottom; topMargin: 12 }
        x: selection.margin
        spacing: 5

        PlainLabel { color: Color.caption; font.pixelSize: 16; text: "Currently" }
        PlainLabel {
            color: Color.chosenText
            face: Typeface.bold
            font.pixelSize: 16
            text: selection.choices.count
        }
        PlainLabel { color: Color.caption; font.pixelSize: 16; text: "reports will be generated." }
    }

    TabStrip {
        id: tabs
        anchors { top: summary.bottom; topMargin: 20; left: parent.left; right: parent.right }
        height: 50
        count: tabButtons.count
        current: tabButtons.count ? tabButtons.itemAt(selection.current) : null
        edge: selection.margin
        kind: "channels"
        narrowest: 88
        spacing: 2
        widest: 104

        Repeater {
            id: tabButtons
            model: selection.choices.tabs

            TwoLineTabButton {
                id: tab
                width: tabs.tabWidth
                height: tabs.height
                buttonDescText: `${selection.choices.counts[index]} Reports`
                checked: index === selection.current
                horizontalPadding: 4
                text: modelData.label
                onActiveFocusChanged: if (activeFocus) tabs.reveal(tab)
                onClicked: selection.current = index
            }
        }
    }
    Rectangle {
        id: pages
        anchors { top: tabs.bottom; bottom: parent.bottom }
        width: parent.width
        color: Color.background

        Repeater {
            model: selection.choices.tabs

            ScrollArea {
                readonly property var panels: modelData.panels

                anchors { fill: parent; leftMargin: selection.margin; rightMargin: selection.margin - 12 }
                visible: index === selection.current

                Column {
                    width: parent.width - 12 // the scroll bar stands beside it
                    bottomPadding: 20
                    spacing: 6
                    topPadding: 20

                    PlainLabel {
                        bottomPadding: 10
                        color: Color.caption
                        text: "Please select which reports should be generated (1 copy of each will be generated):"
                    }
                    Repeater {
                        model: panels.length

                        ReportRow {
                            required property int index

                            width: parent.width
                            panel: panels[index]
                        }
                    }
                }
            }
        }
    }
}
