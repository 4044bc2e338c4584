import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15
import AppSettingView 1.0
import CustomUiComponent 1.0
import Enums 1.0
import LandingView 1.0
import ReportView 1.0
import Styling 1.0

// The window. It shows the home page, the pages with their tabs or the settings screen, and overlays above them.
ApplicationWindow {
    id: appWindow

    property Component view: homeView
    // For an answer or the report window: nothing here can be pressed then, not even by a screen reader.
    readonly property bool isWaiting: overlayHost.isCovering || reports.active

    visible: true
    width: minimumWidth
    height: minimumHeight
    // A small or magnified screen also has to hold the window's frame and the desktop's bars.
    minimumWidth: Math.min(1024, Screen.width - 20)
    minimumHeight: Math.min(800, Screen.height - 100)
    color: Color.background
    title: "Ostrana Nelvar"

    onClosing: close.accepted = Nelvar.closing()

    menuBar: CustomMenuBar {
        enabled: !SettingsScreen.isLocked && !appWindow.isWaiting && !TrendViewModel.editing.isOpen

        CustomMenu {
            title: "&File"

            Action {
                text: "&Settings"
                enabled: appWindow.view === homeView
                onTriggered: SettingsScreen.open()
            }
            Action {
                text: "&Trend Y-Axis Settings"
                enabled: TrendViewModel.channelList.length > 0
                onTriggered: TrendViewModel.editYRanges()
            }
            MenuSeparator {}
            Action {
                text: "E&xit"
                onTriggered: appWindow.close()
            }
        }

        CustomMenu {
            id: about
            title: "&About"
            width: 240

            Component.onCompleted: {
                if (WaterMark.isInternalUseOnly) {
                    addItem(separator.createObject(contentItem))
                    addAction(internalUse.createObject(about))
                }
            }

            Action { text: Nelvar.version; enabled: false }
            MenuSeparator {}
            Action { text: Nelvar.buildNumber; enabled: false }

            Component {
                id: separator
                MenuSeparator {}
            }
            Component {
                id: internalUse
                Action { text: "Internal Use Only"; enabled: false }
            }
        }
    }

    Loader {
        id: loader
        anchors.fill: parent
        enabled: !appWindow.isWaiting
        focus: true
        sourceComponent: appWindow.view
    }

    Component {
        id: homeView

        LandingView {
            onTileSelected: {
                appWindow.view = pagesView
                loader.item.changeContentViewAndSubView(mainViewType, subViewType)
            }
        }
    }
    Component {
        id: pagesView

        MainWindowContent { onGoToHome: appWindow.view = homeView }
    }
    Component {
        id: settingsView

        AppSettingsView {
            settingsMenu: SettingsScreen.menu
            onGoBack: appWindow.view = homeView
        }
    }

    Connections {
        target: SettingsScreen
        function onOpened() { appWindow.view = settingsView }
    }

    Loader {
        id: reports
        active: ReportsViewModel.view !== ReportViewType.Blank
        sourceComponent: ReportWindow {
            transientParent: appWindow // else it would not keep clicks from this one
            viewModel: ReportsViewModel
        }
    }

    OverlayHost {
        id: overlayHost
        anchors.fill: parent
        overlays: OverlayRequests
    }

    KeyboardFocus {}
}
