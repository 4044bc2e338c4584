import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import ImportingView 1.0
import PatientView 1.0
import SpotChecksView 1.0
import Styling 1.0
import TrendView 1.0

// The pages under their tabs.
Item {
    id: mainViewItem

    property int currentView
    property int listView // the page with the list from which a recording was opened: Back leads there
    readonly property bool isListOfImport: listView === MainViewType.Imports

    signal goToHome()

    function changeContentViewAndSubView(kind, subView) {
        Nelvar.leaveRecording()
        currentView = kind
        pages.replace(null, kind === MainViewType.Patient ? patientsPage : importsPage)
        pages.currentItem.changeStackView(subView)
    }

    function showRecording(kind, page) {
        if (currentView === MainViewType.Patient || currentView === MainViewType.Imports)
            listView = currentView
        currentView = kind
        pages.replace(null, page)
    }
    function goBack() {
        if (listView === MainViewType.Patient)
            changeContentViewAndSubView(listView, PatientViewType.PatientData)
        else
            changeContentViewAndSubView(listView, ImportsViewModel.reopenImport() ? ImportViewType.Session
                                                                                 : ImportViewType.AllImports)
    }

    function chooseTab(kind, subView) {
        if (currentView === kind)
            return
        PatientsViewModel.beginAnew()
        changeContentViewAndSubView(kind, subView)
    }

    ViewBackground { anchors.fill: parent }

    Rectangle {
        id: tabStrip
        width: parent.width
        enabled: !TrendViewModel.editing.isOpen // which covers it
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
                checked: !importsTab.checked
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
                         || mainViewItem.currentView === MainViewType.SpotCheckCards && mainViewItem.isListOfImport
                focus: checked
                icon.source: Icons.imports
                text: "IMPORTS"
                onClicked: mainViewItem.chooseTab(MainViewType.Imports, ImportViewType.AllImports)
            }
        }

        GlyphButton {
            objectName: "homeButton"
            anchors { right: parent.right; rightMargin: 35; verticalCenter: parent.verticalCenter }
            icon.source: Icons.home
            size: 38
            toolTipText: "Home"
            onClicked: {
                Nelvar.unloadDownload()
                PatientsViewModel.beginAnew()
                mainViewItem.goToHome()
            }
        }
    }

    TopBorderLine {
        readonly property Item tab: patientsTab.checked ? patientsTab : importsTab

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
        visible: WaterMark.isInternalUseOnly
    }

    Connections {
        target: TrendViewModel
        function onOpened() { mainViewItem.showRecording(MainViewType.Trend, trendPage) }
    }
    Connections {
        target: SpotChecksViewModel
        function onOpened() {
            if (SpotChecksViewModel.hasCharts)
                mainViewItem.showRecording(MainViewType.SpotCheck, spotCheckPage)
            else
                mainViewItem.showRecording(MainViewType.SpotCheckCards, cardPage)
        }
    }

    component RecordingPatient: Connections {
        function onPatientDeleted() {
            mainViewItem.changeContentViewAndSubView(MainViewType.Patient, PatientViewType.AllPatients)
        }
        function onUnassociated() { mainViewItem.goBack() }
    }
    RecordingPatient { target: TrendViewModel.heading }
    RecordingPatient { target: SpotChecksViewModel }

    component RecordingPage: ScrollArea {
        id: recordingPage

        required property QtObject viewModel
        required property Component view
        property bool isInEditMode // which lies over the window and ends where the page ends
        readonly property real beyond: contentHeight - height // what a low window leaves out

        contentHeight: Math.max(height, 520) // charts need some height, also in a low window
        interactive: beyond > 0 && !isInEditMode
        onBeyondChanged: if (isInEditMode) contentY = beyond
        onIsInEditModeChanged: contentY = isInEditMode ? beyond : 0

        Loader { // nothing of the page is left to look for the recording once that is closed
            width: parent.width
            height: parent.height
            active: recordingPage.viewModel.isOpen
            focus: true
            sourceComponent: recordingPage.view
            onLoaded: forceActiveFocus() // else a tab gets it, and one Enter too many leaves the recording
        }
    }

    Component {
        id: patientsPage

        PatientView {
            patientsViewModel: PatientsViewModel
            onViewChanged: {
                if (currentView !== PatientViewType.PatientData)
                    Nelvar.unloadDownload()
            }
        }
    }
    Component {
        id: importsPage

        ImportView {
            importsViewModel: ImportsViewModel
            onImportFromInstrument: Importer.importFromInstrument()
            onImportFromFolder: Importer.importFromFolder(folder)
            onViewChanged: {
                if (currentView !== ImportViewType.Session)
                    Nelvar.unloadDownload()
            }
        }
    }
    Component {
        id: trendPage

        RecordingPage {
            isInEditMode: TrendViewModel.editing.isOpen
            viewModel: TrendViewModel
            view: TrendDisplayView {
                trendViewModel: TrendViewModel
                onGenerateReport: Nelvar.generateReports()
                onGoPreviousPage: mainViewItem.goBack()
            }
        }
    }
    Component {
        id: spotCheckPage

        RecordingPage {
            viewModel: SpotChecksViewModel
            view: SpotChecksPage {
                spotChecksViewModel: SpotChecksViewModel
                onGenerateReport: Nelvar.generateSpotCheckReports()
                onGoPreviousPage: mainViewItem.goBack()
            }
        }
    }
    Component {
        id: cardPage

        RecordingPage {
            viewModel: SpotChecksViewModel
            view: SpotCheckCardsPage {
                previousViewLabel: mainViewItem.isListOfImport ? "import" : "Available data"
                spotChecksViewModel: SpotChecksViewModel
                onGenerateReport: Nelvar.generateSpotCheckReports()
                onGoPreviousPage: mainViewItem.goBack()
            }
        }
    }
}
