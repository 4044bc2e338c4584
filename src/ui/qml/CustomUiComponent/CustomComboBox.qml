import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// A choice from a list. The program says by `chosenText` what is chosen, and learns from activated() alone what
// the user chose. While the list has no such entry, none is current and the box shows `placeholderText`.
T.ComboBox {
    id: box

    property string caption // what is chosen here, for screen readers
    property string chosenText
    property string placeholderText: "--"
    property bool customKeyboardNavigation // typing looks for entries that contain what was typed

    property string activatedText // what the user chose since chosenText was set
    property string key // what was typed since the list opened
    property var pointer // where the mouse was last over the open list

    function highlight(index) {
        while (highlightedIndex < index)
            incrementCurrentIndex() // of an open list, these two move the highlight alone
        while (highlightedIndex > index)
            decrementCurrentIndex()
    }

    function matches(index) {
        const text = textAt(index)
        return text.toLowerCase().includes(key) || Number(text) === Number(key) // 07 is 7
    }
    function highlightFirstMatch() {
        for (let i = 0; i < count; ++i)
            if (matches(i))
                return highlight(i)
        highlight(0)
    }
    function choose(index) {
        activatedText = textAt(index)
        popup.close()
        activated(index)
    }

    currentIndex: {
        [model, count] // may change what find() answers
        return find(activatedText || chosenText)
    }
    displayText: currentIndex < 0 ? placeholderText : currentText
    font { family: Typeface.regular.family; pixelSize: 14 }
    hoverEnabled: true
    implicitHeight: 36
    implicitWidth: 290
    leftPadding: 10
    rightPadding: 32

    Accessible.name: `${caption} ${displayText}`

    onActivated: activatedText = currentText
    onChosenTextChanged: activatedText = ""

    Keys.onPressed: {
        if (!customKeyboardNavigation)
            return
        if (key && [Qt.Key_Tab, Qt.Key_Backtab].includes(event.key) && matches(highlightedIndex))
            choose(highlightedIndex) // what was typed is meant
        if (event.key === Qt.Key_Backspace)
            key = ""
        else if (/^[^\s\x00-\x1f\x7f]+$/.test(event.text) || event.text === " " && key)
            key += event.text.toLowerCase()
        else
            return
        event.accepted = true
        popup.open()
        highlightFirstMatch()
    }
    Keys.onReleased: event.accepted = event.key === Qt.Key_Space && key // it would close the list

    background: ButtonFace {
        base: box.enabled ? Color.face : Color.faceDisabled
        button: box
    }
    contentItem: PlainLabel {
        color: !box.enabled || box.currentIndex < 0 ? Color.textDisabled : Color.white
        elide: Text.ElideRight
        face: box.font
        font.pixelSize: box.font.pixelSize
        text: box.displayText
        verticalAlignment: Text.AlignVCenter

        Accessible.ignored: true // the control says it
    }
    // No button: Qt would highlight the one that comes to lie under a mouse at rest, whatever was typed.
    delegate: Rectangle {
        id: entry

        readonly property bool highlighted: box.highlightedIndex === index

        width: ListView.view.width - (scrollBar.visible ? scrollBar.width : 0)
        height: 28
        color: highlighted ? Color.facePrimary : Color.transparent
        radius: 3

        Accessible.name: box.textAt(index)
        Accessible.role: Accessible.ListItem

        PlainLabel {
            anchors { fill: parent; leftMargin: box.leftPadding - 4; rightMargin: 4 }
            color: box.currentIndex === index && !entry.highlighted ? Color.lightBlue : Color.white
            elide: Text.ElideRight
            face: box.font
            font.pixelSize: box.font.pixelSize
            text: box.textAt(index)
            verticalAlignment: Text.AlignVCenter
        }
        MouseArea {
            anchors.fill: parent
            hoverEnabled: true

            function follow() {
                const position = mapToItem(null, mouseX, mouseY)
                if (box.pointer && position !== box.pointer)
                    box.highlight(index)
                box.pointer = position
            }

            onEntered: follow()
            onPositionChanged: follow()
            onClicked: box.choose(index)
        }
    }
    indicator: Glyph {
        x: box.width - width - 10
        y: (box.height - height) / 2
        color: box.enabled ? Color.white : Color.textDisabled
        size: 12
        source: Icons.down
    }
    popup: T.Popup {
        y: box.height + 2
        z: 2 // over the form that it belongs to
        height: Math.min(300, contentItem.implicitHeight + topPadding + bottomPadding)
        margins: 4
        padding: 4
        width: box.width

        onClosed: {
            box.key = ""
            box.pointer = undefined
        }

        background: Rectangle {
            border { width: 1; color: Color.separator }
            color: Color.list
            radius: 5
        }
        contentItem: ListView {
            boundsBehavior: Flickable.StopAtBounds
            clip: true
            currentIndex: box.highlightedIndex
            highlightMoveDuration: 0
            implicitHeight: contentHeight
            model: box.delegateModel

            T.ScrollBar.vertical: CustomScrollBar { id: scrollBar }
        }
    }
}
