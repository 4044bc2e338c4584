import QtQuick 2.15

// Filters a `list` once the typing pauses, for on a slow drive each look into the library takes time.
CustomTextField {
    id: field

    required property QtObject list // has a filterText and setFilter()

    property bool isTyped // and not applied yet

    signal filtered()

    function apply() {
        if (isTyped && acceptableInput) // else it was meant for another column
            list.setFilter(text)
        isTyped = false
        typing.stop()
        text = list.filterText
        filtered()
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
        onTriggered: field.apply()
    }
}
