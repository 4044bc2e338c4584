import QtQuick 2.15

// Filters a `list` once the typing pauses, for on a slow drive each look into the library takes time.
CustomTextField {
    id: field

    required property QtObject list // has a filterText and setFilter()
    required property Item rows     // the LongListView that shows it

    property bool isTyped // and not applied yet

    function apply() {
        if (isTyped && acceptableInput) // else it was meant for another column
            list.setFilter(text)
        isTyped = false
        typing.stop()
        text = list.filterText
        rows.toTop()
    }

    caption: "FILTER"
    focus: true
    font.pixelSize: 14
    implicitHeight: 34
    implicitWidth: 300

    Component.onCompleted: text = list.filterText
    onTextEdited: {
        isTyped = true
        list.clearSelection() // nobody out of sight is meant
        typing.restart()
    }

    // These lead to the rows, which must be those of what was typed.
    Keys.onPressed: {
        if (![Qt.Key_Down, Qt.Key_Tab, Qt.Key_Backtab].includes(event.key))
            return
        if (isTyped)
            apply()
        event.accepted = event.key === Qt.Key_Down
        if (event.accepted)
            rows.focusRow()
    }

    Connections {
        target: field.list
        function onQueryChanged() {
            if (!field.isTyped)
                field.text = field.list.filterText
        }
    }
    Timer {
        id: typing
        interval: 200
        onTriggered: {
            field.apply()
            if (field.rows.activeFocus) // Enter was meant for whom the user clicked meanwhile, not for another
                field.forceActiveFocus()
        }
    }
}
