import QtQuick 2.15

// Takes the clicks on what has just come to lie there, such as a list whose rows were made anew. They were meant for
// what lay there before: on a slow drive a click may wait until the rows are read, and people need a moment to see them.
MouseArea {
    id: shield

    property ListView list // not required: Qt would keep `modelData` from a delegate that has this in it

    function rise() { seeing.restart() }

    parent: list // not among the rows
    acceptedButtons: Qt.AllButtons
    anchors.fill: parent
    visible: seeing.running
    z: 1

    Timer {
        id: seeing
        interval: 250
    }
    Connections {
        target: shield.list ? shield.list.model : null
        function onModelReset() { shield.rise() }
    }
}
