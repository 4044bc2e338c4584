import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0

// A patient's spot checks of one kind, newest first, as a row of tiles that folds.
Item {
    id: view

    property QtObject sessions
    property QtObject patientPage

    height: title.height + (tiles.visible ? tiles.height + 8 : 0)
    visible: tiles.count > 0

    FoldTitle {
        id: title
        height: 32
        text: view.sessions.sessionType.toUpperCase() + " (" + tiles.count + ")"
    }
    ListView {
        id: tiles
        anchors { top: title.bottom; left: parent.left; right: parent.right }
        height: 124
        boundsBehavior: Flickable.StopAtBounds
        cacheBuffer: 0 // as in a PagedListView
        clip: true
        model: view.sessions
        orientation: ListView.Horizontal
        reuseItems: true
        spacing: 8
        visible: title.isOpen

        delegate: SpotCheckTile {
            kind: view.sessions.sessionTypeValue
            entry: model
            list: view.sessions
            onOpened: view.patientPage.showSelected()
            onRightClicked: {
                view.sessions.rightClick(index)
                view.patientPage.openMenu(mouseX, mouseY)
            }
        }

        ScrollBar.horizontal: CustomScrollBar {}

        KeptPlace { view: tiles }
        ReadingShield { list: tiles }
    }
    MouseArea {
        // The wheel moves the tiles, and at their end the page.
        anchors.fill: tiles
        acceptedButtons: Qt.NoButton
        enabled: tiles.visible
        onWheel: {
            const from = turning.running ? turning.to : tiles.contentX
            const moved = from - (wheel.angleDelta.y || wheel.angleDelta.x) / 120 * tiles.width / 4
            const last = tiles.originX + Math.max(0, tiles.contentWidth - tiles.width)
            turning.to = Math.max(tiles.originX, Math.min(moved, last))
            wheel.accepted = turning.to !== from
            if (wheel.accepted)
                turning.restart()
        }
    }
    NumberAnimation {
        id: turning
        duration: 120
        easing.type: Easing.OutQuad
        property: "contentX"
        target: tiles
    }
}
