import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A list of texts of which one is chosen.
LongListView {
    id: list

    property int chosen: -1
    property int rowHeight: 30
    property bool hasTrash: false // at each row

    signal chose(int index)
    signal decided() // for the chosen one, by a double click or Enter
    signal trashed(int index)

    activeFocusOnTab: false

    ScrollBar.vertical: CustomScrollBar {}

    onModelChanged: {
        currentIndex = Math.max(0, chosen)
        positionViewAtIndex(currentIndex, ListView.Contain)
    }

    delegate: StripedRow {
        decided: highlighted
        height: list.rowHeight
        highlighted: index === list.chosen
        rightPadding: list.hasTrash ? 40 : 10
        striped: index % 2 === 0
        text: modelData
        onClicked: list.chose(index)
        onOpened: list.decided()

        GlyphButton {
            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
            icon.source: Icons.trash
            size: 24
            toolTipText: "Delete " + modelData
            visible: list.hasTrash
            onClicked: list.trashed(index)
        }
    }
}
