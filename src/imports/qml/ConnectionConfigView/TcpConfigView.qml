import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The instrument's address in the network, and whether the connection is encrypted.
Item {
    id: panel

    required property QtObject connection

    signal submitted()

    PlainLabel { y: 2; color: Color.caption; font.pixelSize: 12; text: "IP ADDRESS:" }
    CustomTextField {
        y: 22
        width: 300
        height: 36
        caption: "IP ADDRESS:"
        font.pixelSize: 16
        text: panel.connection.ipAddress
        validator: RegularExpressionValidator { regularExpression: /^\s*(\d{1,3}\.){3}\d{1,3}\s*$/ }
        onAccepted: panel.submitted()
        onTextEdited: panel.connection.ipAddress = text
    }
    CustomCheckBox {
        y: 78
        height: 24
        checked: panel.connection.sslOption
        isForceChecked: panel.connection.sslForced
        text: "SECURE CONNECTION"
        onToggled: panel.connection.sslOption = checked
    }
}
