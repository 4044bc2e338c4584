import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0

// The imports screen, over an ImportsViewModel: all imports, the sessions of one, or the way to a new one.
FocusScope {
    id: page

    required property QtObject importsViewModel
    property int currentView: ImportViewType.AllImports
    property int previousView: ImportViewType.AllImports // where Cancel leads from a new import

    readonly property QtObject allImports: importsViewModel.allImports
    readonly property QtObject importPage: importsViewModel.importPage

    signal viewChanged(int currentView)
    signal importFromInstrument()
    signal importFromFolder(string folder)

    function changeStackView(viewType) {
        if (currentView !== ImportViewType.NewImport)
            previousView = currentView
        currentView = viewType
        if (viewType === ImportViewType.AllImports)
            importsViewModel.refreshAllImports()
        views.replace(null, {
            [ImportViewType.AllImports]: allImportsView,
            [ImportViewType.NewImport]: newImportView,
            [ImportViewType.Session]: sessionView
        }[viewType])
        views.focus = true // the button that led here may be gone
        viewChanged(viewType)
    }

    focus: true

    PageStack {
        id: views
        anchors { fill: parent; bottomMargin: footer.height }
        focus: true
    }

    ViewFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width

        FooterButton {
            enabled: page.importPage.isItemCombinable
            text: "Combine"
            visible: page.currentView === ImportViewType.Session
            onClicked: page.importPage.combineSelected()
        }
        FooterButton {
            enabled: page.importPage.isItemSelectedForAssociating
            text: "Associate"
            visible: page.currentView === ImportViewType.Session
            onClicked: page.importPage.associateSelected()
        }
        FooterButton {
            enabled: page.importPage.isItemSelectedForDisplay
            text: "Show"
            visible: page.currentView === ImportViewType.Session
            onClicked: page.importPage.showSelected()
        }
        FooterButton {
            enabled: page.allImports.selectedCount === 1
            text: "Ok"
            visible: page.currentView === ImportViewType.AllImports
            onClicked: page.importsViewModel.viewSelectedImport()
        }
    }

    Connections {
        target: page.importsViewModel
        function onImportOpened() { page.changeStackView(ImportViewType.Session) }
    }

    Component {
        id: allImportsView

        AllImportsView {
            importsViewModel: page.importsViewModel
            onGoPage: page.changeStackView(pageType)
        }
    }
    Component {
        id: newImportView

        NewImportView {
            onImportFromInstrument: page.importFromInstrument()
            onImportFromFolder: page.importFromFolder(folder)
            onCancelImport: page.changeStackView(page.previousView)
        }
    }
    Component {
        id: sessionView

        ImportSessionView {
            importPage: page.importPage
            onGoPage: page.changeStackView(viewType)
        }
    }
}
