import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The events of the current channel and the manual ones, in a panel at the right. The charts beside it stay in use.
FocusScope {
    id: panel

    required property QtObject trendViewModel
    required property Item opener // gets the keys back

    readonly property QtObject events: trendViewModel.events
    readonly property QtObject list: events.list

    property real shown: 0 // 1 when all of it is in sight

    visible: shown > 0

    Keys.onEscapePressed: events.isListOpen = false

    Connections {
        target: panel.events
        function onListOpenChanged() {
            sliding.restart()
            if (panel.events.isListOpen)
                table.forceActiveFocus()
            else if (panel.activeFocus)
                panel.opener.forceActiveFocus()
        }
    }
    Connections {
        target: panel.list
        function onSorted() {
            columns.selectedColumnIndex = panel.list.sortColumn
            columns.sortOrder = panel.list.sortOrder
        }
    }

    NumberAnimation {
        id: sliding
        duration: 200
        easing.type: Easing.InOutQuad
        property: "shown"
        target: panel
        to: panel.events.isListOpen ? 1 : 0
    }

    Panel {
        x: (1 - panel.shown) * panel.width
        width: panel.width
        height: panel.height

        MouseArea { // what lies below is out of reach
            anchors.fill: parent
            acceptedButtons: Qt.AllButtons
            hoverEnabled: true
            onWheel: wheel.accepted = true
        }

        PlainLabel {
            id: title
            x: 14
            height: 40
            face: Typeface.bold
            text: "EVENTS"
            verticalAlignment: Text.AlignVCenter
        }
        GlyphButton {
            anchors { right: parent.right; rightMargin: 8; verticalCenter: title.verticalCenter }
            icon.source: Icons.clear
            size: 26
            toolTipText: "Close"
            onClicked: panel.events.isListOpen = false
        }
        Row {
            id: actions
            anchors { top: title.bottom; left: title.left }
            spacing: 12

            GlyphButton {
                icon.source: Icons.addEvent
                toolTipText: "Add event"
                onClicked: panel.events.addEvent()
            }
            GlyphButton {
                enabled: panel.events.canChange
                icon.source: Icons.trash
                toolTipText: "Delete event"
                onClicked: panel.events.deleteEvent()
            }
            GlyphButton {
                enabled: panel.events.canChange
                icon.source: Icons.edit
                toolTipText: "Edit event"
                onClicked: panel.events.editEvent()
            }
        }

        SunkenFrame {
            anchors { fill: parent; margins: 8; topMargin: actions.y + actions.height + 12 }

            Flickable {
                id: sideways
                anchors { fill: parent; margins: 4 }
                boundsBehavior: Flickable.StopAtBounds
                clip: true
                contentWidth: columns.width
                flickableDirection: Flickable.HorizontalFlick
                interactive: contentWidth > width

                ScrollBar.horizontal: CustomScrollBar {}

                ColumnTitles {
                    id: columns
                    width: implicitWidth
                    height: 28
                    minimumComponentWidth: 88
                    minimumTotalWidth: sideways.width
                    model: ["DATE/TIME", "DESCRIPTION", "DURATION"]
                    orderRoleIndicatorVisible: true
                    onItemClicked: panel.list.sortBy(colIndex, sortOrder)
                    Component.onCompleted: draggedWidths = {1: sideways.width - 2 * minimumComponentWidth}
                }
                EventTable {
                    id: table
                    y: columns.height
                    width: columns.width
                    height: sideways.height - y
                    columnWidths: columns.itemWidthList
                    events: panel.events
                    focus: true
                }
            }
        }
    }
}
