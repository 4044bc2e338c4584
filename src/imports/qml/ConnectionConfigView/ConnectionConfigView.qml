import QtQuick 2.15
import ConnectionConfigModel 1.0
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The choice of an instrument and of the way to it. It starts the import.
FocusScope {
    id: view

    property bool localImportEnabled
    property bool compact // so that "Import" is in sight on a small screen

    signal importFromInstrument() // the chosen one, which the settings name by then
    signal importFromFolder(string folder)
    signal cancel()

    function pictureOf(instrument) {
        return "qrc:/Images/DeviceImages/" + instrument + ".svg"
    }

    function submit() {
        if (config.missing || !config.saveConnectionConfig())
            return
        if (config.importType === ImportType.File)
            importFromFolder(config.folderPath)
        else
            importFromInstrument()
    }

    implicitWidth: 954
    implicitHeight: content.height

    ConnectionConfigViewModel {
        id: config
        localImportEnabled: view.localImportEnabled
    }

    Column {
        id: content
        width: parent.width

        Caption { text: "DEVICE:" }
        Row {
            spacing: (view.width - 6 * 150) / 5

            Repeater {
                id: deviceButtons

                function focusButton(index) {
                    if (itemAt(index))
                        itemAt(index).forceActiveFocus(Qt.TabFocusReason)
                }

                model: config.instruments
                DeviceSelectButton {
                    height: view.compact ? 88 : implicitHeight
                    activeFocusOnTab: checked // the arrow keys reach the others
                    checked: config.instrument === modelData.name
                    focus: checked
                    picture: view.pictureOf(modelData.name)
                    text: modelData.buttonText
                    onClicked: config.instrument = modelData.name

                    Keys.onLeftPressed: deviceButtons.focusButton(index - 1)
                    Keys.onRightPressed: deviceButtons.focusButton(index + 1)
                }
            }
        }

        Item { width: 1; height: view.compact ? 10 : 24 }
        Caption { text: "CONNECTION TYPE:" }
        Row {
            x: 12
            z: 1

            ConnectionTab {
                importType: ImportType.Serial
                text: "Serial"
            }
            ConnectionTab {
                importType: ImportType.TCP
                text: "Network"
                visible: config.networkEnabled
            }
            ConnectionTab {
                importType: ImportType.File
                text: "Local"
                visible: config.localImportEnabled
            }
        }
        Rectangle {
            width: parent.width
            height: 184
            border { width: 1; color: Color.line }
            color: Color.background
            radius: 8

            Item {
                id: panel
                x: 24
                y: 24
                width: 360

                SerialConfigView {
                    connection: config
                    visible: config.importType === ImportType.Serial
                }
                TcpConfigView {
                    connection: config
                    visible: config.importType === ImportType.TCP
                    onSubmitted: view.submit()
                }
                FileBrowsingView {
                    connection: config
                    visible: config.importType === ImportType.File
                }
            }
            ConnectionSketch {
                anchors { left: panel.right; right: parent.right; top: parent.top; bottom: parent.bottom }
                failure: config.failure
                importType: config.importType
                missing: config.missing
                picture: view.pictureOf(config.instrument)
            }
        }

        Item { width: 1; height: view.compact ? 10 : 20 }
        Row {
            anchors.right: parent.right
            spacing: 24

            BlackButton {
                text: "Cancel"
                onClicked: view.cancel()
            }
            BlueButton {
                enabled: !config.missing
                text: "Import"
                onClicked: view.submit()
            }
        }
    }

    component Caption: PlainLabel {
        bottomPadding: 10
        face: Typeface.bold
    }
    component ConnectionTab: CustomTabButton {
        property int importType

        width: 132
        height: 33 // covers the edge of the panel below
        checked: config.importType === importType
        onClicked: config.importType = importType
    }
}
