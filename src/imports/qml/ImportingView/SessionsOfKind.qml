import QtQuick 2.15
import CustomUiComponent 1.0

// The sessions of one kind under their titles. Not there while the import has none.
ListFrame {
    id: section

    property QtObject sessions
    property QtObject places // an ImportSessionColumns
    property string kind
    property var columns // each with its title, its place and, where it sorts the list, its number as `column`
    readonly property real wholeHeight: list.count ? edges + 40 * list.count : 0

    signal opened() // what is selected
    signal uncombine(int index)

    function takeFocus() {
        list.focus = true
    }
    // The user goes on where something is selected, wherever that is in the new order.
    function showSelected() {
        const selected = sessions.firstSelected()
        list.currentIndex = Math.max(0, selected)
        list.positionViewAtIndex(list.currentIndex, selected < 0 ? ListView.Beginning : ListView.Contain)
    }

    titles: ImportSessionTitles {
        anchors.fill: parent
        kind: section.kind
        places: section.places
        sessions: section.sessions
        titles: section.columns
    }
    visible: list.count > 0

    Component.onCompleted: showSelected()

    PagedListView {
        id: list
        anchors.fill: parent
        model: section.sessions

        delegate: ImportSessionLine {
            places: section.places
            entry: model
            list: section.sessions
            onOpened: section.opened()
            onUncombineClicked: section.uncombine(index)
        }
    }
    Connections {
        target: section.sessions
        function onModelReset() { Qt.callLater(section.showSelected) }
    }
}
