import QtQuick.Controls 2.15

ApplicationWindow {
    visible: true
    width: 1024
    height: 800
    minimumWidth: 1024
    minimumHeight: 800
    color: "#446078"
    title: Qt.application.name
}
