import QtQuick 2.15

// Offers a task as a button, shows that it runs, and then its result, all in one place. What stands there, the
// model says: the row of a list may be gone before the task ends.
Item {
    id: control

    property string taskBtnLabel
    property string resultLabel
    property bool isWorking
    property bool isTabStop: true

    signal clicked()

    implicitHeight: 30
    implicitWidth: 100

    QuietButton {
        anchors.verticalCenter: parent.verticalCenter
        activeFocusOnTab: control.isTabStop || activeFocus
        height: parent.height - 6
        text: control.taskBtnLabel
        visible: !control.isWorking && !control.resultLabel
        width: parent.width

        onClicked: control.clicked()
    }
    CustomBusyIndicator {
        anchors.centerIn: parent
        height: parent.height - 6
        running: control.isWorking
        width: height
    }
    PlainLabel {
        anchors.fill: parent
        elide: Text.ElideRight
        text: control.resultLabel
        verticalAlignment: Text.AlignVCenter
        visible: !control.isWorking
    }
}
