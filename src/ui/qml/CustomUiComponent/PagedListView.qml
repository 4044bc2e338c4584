import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15

// A long list of StripedRows, whose `model` is a PagedListModel: it learns how far the user has come.
LongListView {
    id: list

    readonly property int lastSeen: Math.ceil(count * (visibleArea.yPosition + visibleArea.heightRatio)) - 1

    function tellRowSeen() {
        if (!Window.window) // its page has gone, and Qt would crash over the headings of sections
            return
        forceLayout() // else new rows seem to be in sight until they have their place
        if (lastSeen < 0)
            return
        const row = Math.min(lastSeen, count - 1)
        const place = contentY
        model.fetchBehind(row)
        forceLayout()
        if (contentY !== place) // the model read all rows anew, and Qt went to the top
            positionViewAtIndex(row, ListView.End)
    }

    function fetchAll() { model.fetchAll() }

    cacheBuffer: 0 // else Qt complains of a list that empties while rows out of sight are still made
    reuseItems: true

    Component.onCompleted: model.endChoice() // what is selected by now was so on an earlier visit
    onCountChanged: Qt.callLater(tellRowSeen)
    onLastSeenChanged: Qt.callLater(tellRowSeen)

    ScrollBar.vertical: CustomScrollBar {}

    ReadingShield { list: list }
}
