import QtQuick 2.15

// Opens a list of sessions at what is selected, and leaves it where the user has it when they are read again.
Connections {
    property ListView view
    property point place

    function restore() {
        view.forceLayout()
        view.contentX = place.x
        view.contentY = place.y
        view.returnToBounds()
    }

    target: view.model

    function onModelAboutToBeReset() { place = Qt.point(view.contentX, view.contentY) }
    function onModelReset() { Qt.callLater(restore) } // once the list knows its rows

    Component.onCompleted: {
        Qt.callLater(view.positionViewAtIndex, view.model.firstSelected(), ListView.Center)
    }
}
