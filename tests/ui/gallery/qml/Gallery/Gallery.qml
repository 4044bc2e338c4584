import QtQuick 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0

Window {
    id: window

    property var sections

    visible: true
    width: 2810
    height: 1260
    title: "Gallery"

    ViewBackground {
        anchors.fill: parent

        Flow {
            anchors { fill: parent; margins: 20 }
            flow: Flow.TopToBottom
            spacing: 20

            Repeater {
                model: window.sections
                Loader { source: modelData }
            }
        }
    }
}
