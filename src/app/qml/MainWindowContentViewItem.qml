import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import ImportingView 1.0
import PatientView 1.0
import Styling 1.0

// The pages under their tabs.
Item {
    id: mainViewItem

    property int currentView

    signal goToHome()

    function changeContentViewAndSubView(kind, subView) {
        currentView = kind
        pages.replace(null, kind === MainViewType.Patient ? patientsPage : importsPage)
        pages.currentItem.changeStackView(subView)
    }

    function chooseTab(kind, subView) {
        if (currentView === kind)
            return
        PatientViewModel.cleanPreviousState()
        changeContentViewAndSubView(kind, subView)
    }

    ViewBackground { anchors.fill: parent }

    Rectangle {
        id: tabStrip
        width: parent.width
        height: 54
        color: Color.tabStrip

        Row {
            id: tabs
            anchors { left: parent.left; leftMargin: 10; bottom: parent.bottom }
            spacing: 5

            CustomTabButton {
                id: patientsTab
                width: 100
                height: 49
                checked: mainViewItem.currentView === MainViewType.Patient
                focus: checked
                icon.source: Icons.patients
                text: "PATIENTS"
                onClicked: mainViewItem.chooseTab(MainViewType.Patient, PatientViewType.AllPatients)
            }
            CustomTabButton {
                id: importsTab
                width: 100
                height: 49
                checked: mainViewItem.currentView === MainViewType.Imports
                focus: checked
                icon.source: Icons.imports
                text: "IMPORTS"
                onClicked: mainViewItem.chooseTab(MainViewType.Imports, ImportViewType.AllImports)
            }
        }

        CustomControlButton {
            objectName: "homeButton"
            anchors { right: parent.right; rightMargin: 35; verticalCenter: parent.verticalCenter }
            icon.source: Icons.home
            size: 38
            toolTipText: "Home"
            onClicked: {
                PatientViewModel.cleanPreviousState()
                mainViewItem.goToHome()
            }
        }
    }

    CustomTopBorderLineItem {
        readonly property Item tab: mainViewItem.currentView === MainViewType.Patient ? patientsTab : importsTab

        anchors.top: tabStrip.bottom
        width: parent.width
        height: 1
        lineColor: Color.line
        emptyLineStartPoint: tabs.x + tab.x + 1
        emptyLineEndPoint: tabs.x + tab.x + tab.width - 1
    }

    PageStack {
        id: pages
        anchors { fill: parent; topMargin: tabStrip.height }
    }

    CustomWaterMark {
        anchors.fill: pages
        waterMarkController: WaterMarkController
    }

    Connections {
        target: Overlays

        function onShortCutMenuShow(x, y) {
            shortCutMenu.menuListVM = Overlays.shortCutMenu
            shortCutMenu.x = x
            shortCutMenu.y = y
            shortCutMenu.open()
        }
    }

    CustomRightClickMenu { id: shortCutMenu }

    Component {
        id: patientsPage

        PatientViewItem {
            patientViewModel: PatientViewModel
            onViewChanged: Nelvar.closeRecording()
        }
    }
    Component {
        id: importsPage

        ImportViewItem {
            importViewModel: ImportViewModel
            onStartImport: {
                if (folder)
                    Download.prepareForLoadingTrend(folder)
                else
                    Download.prepareForImportingTrend()
            }
            onViewChanged: {
                if (currentView !== ImportViewType.Session)
                    Nelvar.closeRecording()
            }
        }
    }
}
