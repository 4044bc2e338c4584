import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The continuous sessions above the spot checks. Each part scrolls by itself, so that thousands of sessions
// do not push the spot checks out of reach.
Item {
    id: content

    required property QtObject patientPage
    readonly property QtObject sessions: patientPage.continuousSessions
    readonly property bool hasSpotChecks: patientPage.hasSpotChecks
    readonly property real spotCheckHeight: hasSpotChecks ? band.height + kinds.contentHeight : 0

    Component.onCompleted: list.focus = list.count > 0

    Item {
        id: continuous

        readonly property real wholeHeight: title.height + (title.isOpen ? frame.edges + 40 * list.count + 12 : 0)

        width: parent.width
        height: visible ? Math.min(wholeHeight, Math.max(content.height - content.spotCheckHeight,
                                                         content.height / 2)) : 0
        visible: list.count > 0

        FoldTitle {
            id: title
            x: 20
            height: 32
            font.pixelSize: 14
            text: "CONTINUOUS DATA"
        }
        ListFrame {
            id: frame
            anchors { top: title.bottom; left: parent.left; right: parent.right }
            anchors { bottom: parent.bottom; leftMargin: 20; rightMargin: 20; bottomMargin: 12 }
            titles: TableTitles {
                height: parent.height
                columns: [
                    {title: "DATE", column: ContinuousSessionColumn.StartDate},
                    {title: "TIME", column: ContinuousSessionColumn.StartTime},
                    {title: "DURATION", column: ContinuousSessionColumn.Duration},
                    {title: "COMMENTS", column: ContinuousSessionColumn.Comments}
                ]
                list: content.sessions
                widths: columns.map(() => 140)
                onSorted: Qt.callLater(list.positionViewAtBeginning)
            }
            visible: title.isOpen

            PagedListView {
                id: list
                anchors.fill: parent
                model: content.sessions

                delegate: ContinuousSessionLine {
                    entry: model
                    list: content.sessions
                    onOpened: content.patientPage.showSelected()
                    onRightClicked: {
                        content.sessions.rightClick(index)
                        content.patientPage.openMenu(mouseX, mouseY)
                    }
                }

                KeptPlace { view: list }
            }
        }
    }

    Item {
        id: band
        anchors { top: continuous.bottom; horizontalCenter: parent.horizontalCenter }
        width: parent.width - 40
        height: 40
        visible: content.hasSpotChecks

        PlainLabel {
            anchors.verticalCenter: parent.verticalCenter
            text: "SPOT CHECKS"
        }
        QuietButton {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            text: "SHOW ALL AS CARDS"
            onClicked: content.patientPage.showAllSpotChecks()
        }
        Rectangle {
            anchors.bottom: parent.bottom
            width: parent.width
            height: 1
            color: Color.line
        }
    }
    ScrollArea {
        id: kinds
        anchors { top: band.bottom; bottom: parent.bottom; left: band.left; leftMargin: -column.x }
        width: band.width + column.x + 10 // with the scroll bar
        contentHeight: column.y + column.height
        visible: content.hasSpotChecks

        Column {
            id: column
            x: 4 // for the ring around what has the focus
            y: 4
            width: band.width

            Repeater {
                model: content.patientPage.spotCheckLists

                SpotChecksOfKind {
                    width: column.width
                    sessions: modelData
                    patientPage: content.patientPage
                }
            }
        }
    }

    EmptyNote {
        glyph: Icons.imports
        title: content.patientPage.isNothingFound
            ? "No data is associated with this patient." : "The sessions could not be read."
        visible: !continuous.visible && !content.hasSpotChecks
    }
}
