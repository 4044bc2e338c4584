import QtQuick 2.15
import QtQuick.Controls 2.15
import CustomUiComponent 1.0

// A patient's spot checks of one kind, newest first, as a row of cards that folds.
Item {
    id: kind

    property QtObject sessions
    property QtObject patientPage

    height: title.height + (cards.visible ? cards.height + 8 : 0)
    visible: cards.count > 0

    FoldTitle {
        id: title
        height: 32
        text: kind.sessions.sessionType.toUpperCase() + " (" + cards.count + ")"
    }
    ListView {
        id: cards
        anchors { top: title.bottom; left: parent.left; right: parent.right }
        height: 124
        boundsBehavior: Flickable.StopAtBounds
        cacheBuffer: 0 // as in a PagedListView
        clip: true
        model: kind.sessions
        orientation: ListView.Horizontal
        reuseItems: true
        spacing: 8
        visible: title.isOpen

        delegate: SpotCheckCard {
            cardType: kind.sessions.sessionTypeValue
            entry: model
            list: kind.sessions
            onOpened: kind.patientPage.showSelected()
            onRightClicked: {
                kind.sessions.rightClick(index)
                kind.patientPage.openMenu(mouseX, mouseY)
            }
        }

        ScrollBar.horizontal: CustomScrollBar {}

        KeptPlace { view: cards }
    }
    MouseArea {
        // The wheel moves the cards, and at their end the page.
        anchors.fill: cards
        acceptedButtons: Qt.NoButton
        enabled: cards.visible
        onWheel: {
            const from = turning.running ? turning.to : cards.contentX
            const moved = from - (wheel.angleDelta.y || wheel.angleDelta.x) / 120 * cards.width / 4
            const last = cards.originX + Math.max(0, cards.contentWidth - cards.width)
            turning.to = Math.max(cards.originX, Math.min(moved, last))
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
        target: cards
    }
}
