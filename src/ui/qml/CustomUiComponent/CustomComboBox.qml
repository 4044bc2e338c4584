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
    property bool isPointing // and nothing may move under it

    // Of an open list, these two move the highlight alone.
    function highlight(index) {
        const way = index - highlightedIndex
        for (let i = 0; i < Math.abs(way); ++i)
            way > 0 ? incrementCurrentIndex() : decrementCurrentIndex()
    }
    function point(index) {
        isPointing = true
        highlight(index)
        isPointing = false
    }

    function isTyped(index) {
        const text = textAt(index)
        return text.toLowerCase() === key || Number(text) === Number(key) // 07 is 7
    }
    function matches(index) {
        return isTyped(index) || textAt(index).toLowerCase().includes(key)
    }
    function matchingEntries() {
        return Array.from({length: count}, (_, index) => index).filter(matches)
    }
    function chooseTyped() {
        const entries = key ? matchingEntries() : []
        const typed = entries.length === 1 ? entries[0] : entries.find(isTyped) // 19 may become many a year
        if (typed !== undefined)
            choose(typed)
    }
    function choose(index) {
        key = ""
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

    onActivated: {
        activatedText = textAt(index)
        key = ""
    }
    onChosenTextChanged: activatedText = ""
    onHighlightedIndexChanged: {
        if (!isPointing)
            popup.contentItem.positionViewAtIndex(highlightedIndex, ListView.Contain)
    }

    Keys.onPressed: {
        if (!customKeyboardNavigation)
            return
        if (event.key === Qt.Key_Backspace)
            key = ""
        else if (/^[^\s\x00-\x1f\x7f]+$/.test(event.text) || event.text === " " && key)
            key += event.text.toLowerCase()
        else
            return
        event.accepted = true
        popup.open()
        highlight(matchingEntries()[0] || 0)
    }
    Keys.onEscapePressed: {
        key = "" // Qt closes the list now
        event.accepted = false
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
                    box.point(index)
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
        closePolicy: T.Popup.CloseOnPressOutside // Escape is for the box
        height: Math.min(300, contentItem.implicitHeight + topPadding + bottomPadding)
        margins: 4
        padding: 4
        width: box.width

        onAboutToHide: box.chooseTyped()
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
            currentIndex: -1 // to which it would scroll, also under the pointer
            implicitHeight: contentHeight
            model: box.delegateModel

            T.ScrollBar.vertical: CustomScrollBar { id: scrollBar }
        }
    }
}
