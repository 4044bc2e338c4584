import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The sessions of one kind under their titles. Not there while the import has none.
Item {
    id: section

    property QtObject sessions
    property QtObject columns
    property alias headerTitle: header.headerTitle
    property alias secondColumn: header.secondColumn
    property alias thirdColumn: header.thirdColumn
    property alias startTimeFilterRole: header.startTimeFilterRole
    property alias patientLabelFilterRole: header.patientLabelFilterRole
    readonly property real headerHeight: list.count ? header.height : 0
    readonly property real rowsHeight: list.count ? list.count * 42 + 4 : 0

    signal doubleClicked()
    signal uncombine(int index)

    // The user goes on where something is selected, wherever that is in the new order.
    function showSelected() {
        const selected = sessions.firstSelectedIndex()
        list.currentIndex = Math.max(0, selected)
        list.positionViewAtIndex(list.currentIndex, selected < 0 ? ListView.Beginning : ListView.Contain)
    }

    visible: list.count > 0

    Component.onCompleted: showSelected()

    Rectangle {
        anchors { fill: header; leftMargin: -section.x; rightMargin: -section.x }
        color: Color.panelDeep
    }
    ImportSessionViewHeaderItem {
        id: header
        width: parent.width
        columns: section.columns
        sessions: section.sessions
    }
    PagedListView {
        id: list
        anchors { fill: parent; topMargin: header.height + 4 }
        model: section.sessions
        spacing: 2
        onRowSeen: section.sessions.fetchItems(index)

        delegate: ImportSessionViewDelegateItem {
            columns: section.columns
            session: model
            striped: index % 2 === 0
            onClicked: section.sessions.groupingItems(index)
            onDoubleClicked: {
                section.sessions.selectItemWithIndex(index)
                section.doubleClicked()
            }
            onUncombineClicked: section.uncombine(index)
        }
    }
    Connections {
        target: section.sessions
        function onModelReset() { Qt.callLater(section.showSelected) }
    }
}
