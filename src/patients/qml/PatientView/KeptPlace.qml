import QtQuick 2.15

// Leaves a list where the user had it when its sessions are read again.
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
}
