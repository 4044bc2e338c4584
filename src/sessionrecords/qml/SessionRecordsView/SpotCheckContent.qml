import QtQuick 2.15
import Enums 1.0

// Everything that a check measured, laid out by its kind.
Loader {
    id: loader

    property int kind // SpotCheckType
    property var content // a value type of the kind

    readonly property var views: ({
        [SpotCheckType.VitalSign]: "VitalSignContent.qml",
        [SpotCheckType.Zorb]: "ZorbContent.qml",
        [SpotCheckType.CCHD]: "CCHDContent.qml",
        [SpotCheckType.Zazudav]: "ZazudavContent.qml"
    })

    function load() { setSource(views[kind], {content: content}) }

    Component.onCompleted: load()
    onContentChanged: load()
}
