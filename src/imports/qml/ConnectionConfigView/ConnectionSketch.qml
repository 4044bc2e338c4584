import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// How data will come to this computer. The line lights up when nothing is missing any more.
Item {
    id: sketch

    property int importType
    property url picture // of the instrument
    property string missing
    property string failure

    readonly property bool ready: !missing
    readonly property color lineColor: ready ? Color.lightBlue : Color.fieldLine

    Row {
        id: way
        anchors.horizontalCenter: parent.horizontalCenter
        y: 32

        Artwork {
            id: instrument
            anchors.verticalCenter: parent.verticalCenter
            source: sketch.picture
            sourceSize: Qt.size(93, 80)
            visible: sketch.importType !== ImportType.File
        }
        Wire { visible: instrument.visible }
        Glyph {
            anchors.verticalCenter: parent.verticalCenter
            color: sketch.lineColor
            size: 28
            source: ({
                [ImportType.Serial]: Icons.serialPort,
                [ImportType.TCP]: Icons.network,
                [ImportType.File]: Icons.folder
            })[sketch.importType]
        }
        Wire {}
        Glyph {
            anchors.verticalCenter: parent.verticalCenter
            size: 64
            source: Icons.computer
        }
    }
    PlainLabel {
        anchors { fill: parent; margins: 16; topMargin: way.y + way.height }
        color: sketch.failure ? Color.caution : sketch.ready ? Color.white : Color.caption
        horizontalAlignment: Text.AlignHCenter
        text: sketch.failure || sketch.missing || "Ready to import."
        verticalAlignment: Text.AlignVCenter
        wrapMode: Text.Wrap
    }

    component Wire: Item {
        anchors.verticalCenter: parent.verticalCenter
        width: 70
        height: 2

        Rectangle {
            x: 10
            width: parent.width - 20
            height: 2
            color: sketch.lineColor
            radius: 1
        }
    }
}
