import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// In percent.
T.ProgressBar {
    id: control

    implicitWidth: 300
    implicitHeight: 10
    to: 100

    background: Rectangle {
        color: Color.field
        radius: height / 2
    }
    contentItem: Item {
        Rectangle {
            width: control.visualPosition * parent.width
            height: parent.height
            color: Color.lightBlue
            radius: height / 2
        }
    }
}
