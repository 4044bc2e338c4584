import QtQuick 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The home page: three tiles that lead to the pages.
Item {
    id: home

    signal tileSelected(int mainViewType, int subViewType)

    ViewBackground { anchors.fill: parent }

    Artwork {
        anchors { left: tiles.left; leftMargin: 200; verticalCenter: parent.verticalCenter }
        opacity: 0.05
        source: "qrc:/Images/Logos/nelvar_home_logo_100percent_full.svg"
        sourceSize: Qt.size(612, 700)
    }
    Artwork {
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height * 3 / 4 - height / 2
        opacity: 0.1
        source: "qrc:/Images/Logos/nelvar_logotype_100percent.svg"
        sourceSize: Qt.size(300, 70)
    }

    Row {
        id: tiles
        anchors.centerIn: parent
        spacing: 60

        LandingTile {
            KeyNavigation.right: previousImports
            icon.source: Icons.patients
            text: "Patients"
            focus: true
            onClicked: home.tileSelected(MainViewType.Patient, PatientViewType.AllPatients)
        }
        LandingTile {
            id: previousImports
            KeyNavigation.right: startImports
            icon.source: Icons.imports
            text: "Previous Imports"
            onClicked: home.tileSelected(MainViewType.Imports, ImportViewType.AllImports)
        }
        LandingTile {
            id: startImports
            icon.source: Icons.startImport
            text: "Start Imports"
            onClicked: home.tileSelected(MainViewType.Imports, ImportViewType.NewImport)
        }
    }

    ViewFooter {
        anchors { bottom: parent.bottom; bottomMargin: 30 }
        width: parent.width
        height: 50
        barVisible: false
    }

    // The user sees the home page before the library is opened, which may take its time.
    Connections {
        id: firstFrame
        target: home.Window.window
        function onFrameSwapped() {
            firstFrame.target = null
            StartUp.run()
        }
    }
}
