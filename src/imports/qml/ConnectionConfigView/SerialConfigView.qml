import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The port of this computer that the instrument is connected to, and its speed.
Item {
    id: panel

    required property QtObject connection

    PlainLabel { y: 2; color: Color.caption; font.pixelSize: 12; text: "COM PORT:" }
    CustomComboBox {
        id: port
        y: 22
        width: 300
        caption: "COM PORT:"
        chosenText: panel.connection.comPort
        model: panel.connection.portList
        placeholderText: "Select a Com Port"
        onActivated: panel.connection.comPort = currentText
    }
    GlyphButton {
        id: refresh
        anchors { left: port.right; leftMargin: 8; verticalCenter: port.verticalCenter }
        icon.source: Icons.refresh
        size: port.height
        toolTipText: "Refresh"
        onClicked: {
            panel.connection.refreshPorts()
            spin.restart()
        }

        RotationAnimator {
            id: spin
            target: refresh.contentItem
            from: 0
            to: 360
            duration: 500
        }
    }

    PlainLabel { y: 76; color: Color.caption; font.pixelSize: 12; text: "BAUD RATE:" }
    CustomComboBox {
        y: 96
        width: 300
        caption: "BAUD RATE:"
        chosenText: panel.connection.baudRate
        model: panel.connection.baudRateList
        placeholderText: "Select a Baud Rate"
        onActivated: panel.connection.baudRate = currentText
    }
}
