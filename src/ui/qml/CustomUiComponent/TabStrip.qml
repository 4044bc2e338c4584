import QtQuick 2.15
import Styling 1.0

// Tabs beside each other, over a page that the current one goes over into. Many become narrower and, where that is
// not enough, move to the side. Put a Repeater inside whose tabs are `tabWidth` wide.
Item {
    id: strip

    property int count // of tabs
    property Item current // tab
    property int edge: 32 // at both ends, for the buttons that move the tabs
    property real narrowest: 76
    property real widest: 110
    property string kind: "tabs" // what they are called
    property alias spacing: row.spacing
    default property alias tabs: row.data

    readonly property real tabWidth: Math.max(narrowest, Math.min(widest, (width - 2 * edge + spacing) / count - spacing))

    function reveal(tab) {
        const hidden = Math.max(tab.x + tab.width - view.width, 0)
        view.contentX = Math.min(Math.max(view.contentX, hidden), tab.x)
    }

    Flickable {
        id: view

        readonly property bool isTooNarrow: contentWidth > parent.width - 2 * strip.edge + 1

        anchors { fill: parent; leftMargin: strip.edge; rightMargin: strip.edge }
        boundsBehavior: Flickable.StopAtBounds
        clip: true
        contentWidth: row.width
        flickableDirection: Flickable.HorizontalFlick

        Behavior on contentX {
            enabled: !view.moving
            NumberAnimation { duration: 150 }
        }

        Row {
            id: row
            spacing: 5
        }
    }

    Repeater {
        model: [
            {icon: Icons.previous, name: "Previous " + strip.kind, x: 2, direction: -1},
            {icon: Icons.next, name: "Next " + strip.kind, x: strip.width - 30, direction: 1}
        ]

        GlyphButton {
            anchors.verticalCenter: parent.verticalCenter
            x: modelData.x
            countsEachClick: true
            enabled: modelData.direction < 0 ? !view.atXBeginning : !view.atXEnd
            icon.source: modelData.icon
            size: 28
            toolTipText: modelData.name
            visible: view.isTooNarrow
            onClicked: {
                const x = view.contentX + modelData.direction * view.width / 2
                view.contentX = Math.max(0, Math.min(x, view.contentWidth - view.width))
            }
        }
    }

    TopBorderLine {
        readonly property real tabX: strip.current ? view.x + strip.current.x - view.contentX : 0

        anchors.bottom: parent.bottom
        width: parent.width
        emptyLineStartPoint: Math.max(tabX + 1, view.x)
        emptyLineEndPoint: Math.max(Math.min(tabX + strip.tabWidth - 1, view.x + view.width), emptyLineStartPoint)
    }
}
