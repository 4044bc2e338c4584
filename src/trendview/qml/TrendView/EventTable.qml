import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The rows of the event list under headings that fold. The heading of what is in sight stays at the top.
FocusScope {
    id: table

    required property QtObject events
    required property var columnWidths
    readonly property QtObject rows: events.list

    LongListView {
        id: list

        property real place
        property int placeIndex
        readonly property Item topRow: {
            [count, contentHeight] // may change what lies there
            return itemAt(0, Math.max(contentY, originY))
        }

        function restorePlace() {
            forceLayout()
            currentIndex = table.rows.selectedRow < 0 ? Math.min(Math.max(0, placeIndex), count - 1)
                                                     : table.rows.selectedRow
            contentY = originY + place
            returnToBounds()
            if (table.rows.selectedRow >= 0 && table.rows.selectedRow !== placeIndex) { // it has another time now
                positionViewAtIndex(currentIndex, ListView.Contain)
                clearHeading()
            }
        }
        function clearHeading() { // the one that stays at the top
            if (currentItem)
                contentY = Math.max(originY, Math.min(contentY, currentItem.y - 30))
        }

        anchors.fill: parent
        cacheBuffer: 0 // as in a PagedListView
        focus: true
        model: table.rows

        ScrollBar.vertical: CustomScrollBar {}

        ReadingShield { list: list }

        Keys.onUpPressed: {
            decrementCurrentIndex()
            clearHeading()
        }

        delegate: StripedRow {
            id: row

            readonly property bool isHeading: eventCount > 0
            readonly property string day: eventDate
            readonly property int daySection: section
            readonly property int dayCount: eventCount
            readonly property bool isDayOpen: isOpen
            readonly property var texts: isHeading ? [] : [eventTime, description, duration]

            Accessible.name: isHeading ? day + " " + heading.countText : texts.join(" ")

            decided: highlighted
            highlighted: index === table.rows.selectedRow
            implicitHeight: isHeading ? 30 : Math.max(30, cells.height + 10)
            leftPadding: 0
            rightPadding: 0

            onClicked: isHeading ? table.rows.toggleSection(section) : table.rows.select(index)
            onOpened: if (!isHeading) table.events.editEvent()

            contentItem: Item {
                SectionHeading {
                    id: heading
                    height: parent.height
                    date: row.day
                    eventCount: row.dayCount
                    isOpen: row.isDayOpen
                    visible: row.isHeading
                }
                Row {
                    id: cells
                    anchors.verticalCenter: parent.verticalCenter

                    Repeater {
                        model: row.texts

                        PlainLabel {
                            width: table.columnWidths[index]
                            font.pixelSize: 13
                            leftPadding: 5
                            rightPadding: 5
                            text: modelData
                            wrapMode: Text.Wrap
                        }
                    }
                }
            }
        }
    }
    Connections {
        target: table.rows
        function onModelAboutToBeReset() {
            list.place = list.contentY - list.originY
            list.placeIndex = list.currentIndex
        }
        function onModelReset() { Qt.callLater(list.restorePlace) }
    }

    Rectangle {
        width: parent.width
        height: 30
        color: Color.field
        visible: list.topRow && list.contentY > list.originY

        SectionHeading {
            height: parent.height
            date: list.topRow ? list.topRow.day : ""
            eventCount: list.topRow ? list.topRow.dayCount : 0
            isOpen: !list.topRow || list.topRow.isDayOpen
        }
        MouseArea {
            anchors.fill: parent
            onClicked: {
                const section = list.topRow.daySection
                table.rows.toggleSection(section)
                Qt.callLater(() => list.positionViewAtIndex(table.rows.headingOf(section), ListView.Beginning))
            }
        }
    }
}
