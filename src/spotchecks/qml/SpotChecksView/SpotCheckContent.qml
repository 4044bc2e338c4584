import QtQuick 2.15
import Enums 1.0

// Everything that a check measured, laid out by its kind.
Loader {
    id: loader

    required property int kind // SpotCheckType; stays what it is
    required property var content // a value type of the kind

    readonly property var views: ({
        [SpotCheckType.VitalSign]: "VitalSignContent.qml",
        [SpotCheckType.Zorb]: "ZorbContent.qml",
        [SpotCheckType.CCHD]: "CCHDContent.qml",
        [SpotCheckType.Zazudav]: "ZazudavContent.qml"
    })

    Component.onCompleted: setSource(views[kind], {content: content, isRead: true})
    onContentChanged: if (item) item.content = content

    // Whoever turns the wheel on at the end of a check still reads it: the cards stay where they are.
    Timer {
        id: reading
        interval: 600
    }
    Connections {
        target: loader.item
        function onContentYChanged() { reading.restart() }
    }
    WheelHandler {
        enabled: reading.running
        onWheel: reading.restart()
    }
}
