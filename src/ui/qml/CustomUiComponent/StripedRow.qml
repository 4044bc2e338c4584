import QtQuick 2.15
import Styling 1.0

// A row of a list: `highlighted` when selected, `striped` for every other one. It shows its text, or the
// contentItem that a screen gives it.
PushButton {
    id: row

    property bool striped: false
    property bool decided: false // Enter, which chose the row, now does what a double click does

    signal opened() // by a double click, or by Enter once the row is chosen
    signal rightClicked(real mouseX, real mouseY) // in the window, where a menu may open

    function press() {
        if (decided)
            doubleClicked()
        else
            clicked()
    }
    function becomeCurrent() {
        const list = ListView.view
        if (list) {
            list.currentIndex = list.indexAt(x, y)
            forceActiveFocus(Qt.MouseFocusReason)
        }
    }
    function openMenu(x, y) {
        const point = mapToItem(null, x, y)
        rightClicked(point.x, point.y)
    }

    activeFocusOnTab: ListView.isCurrentItem || activeFocus // the arrow keys reach the others
    implicitWidth: ListView.view ? ListView.view.width - 10 : 200 // beside the scroll bar
    implicitHeight: 40
    leftPadding: 10
    rightPadding: 10
    spokenRole: Accessible.ListItem

    onPressed: becomeCurrent()
    onDoubleClicked: Qt.callLater(opened) // a row that is covered while Qt handles this misses the next click

    Keys.onMenuPressed: openMenu(leftPadding, height)
    Keys.onPressed: {
        focusReason = Qt.TabFocusReason // now the user must see where keys lead
        if (event.key === Qt.Key_F10 && event.modifiers === Qt.ShiftModifier) { // not every keyboard has a menu key
            openMenu(leftPadding, height)
            event.accepted = true
        }
    }

    background: Rectangle {
        border { width: row.highlighted ? 1 : 0; color: Color.lightBlue }
        color: row.highlighted ? Color.facePrimary : row.striped ? Color.stripe : Color.transparent
        radius: 5

        Rectangle {
            anchors.fill: parent
            color: Color.hoveredTint
            radius: parent.radius
            visible: row.hovered
        }
    }
    contentItem: PlainLabel {
        elide: Text.ElideRight
        text: row.text
        verticalAlignment: Text.AlignVCenter
    }

    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.RightButton
        onPressed: row.becomeCurrent()
        onClicked: row.openMenu(mouse.x, mouse.y)
    }
    FocusRing { anchors.margins: 0 }
}
