import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Window 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The window. It shows the home page, the pages with their tabs or the settings screen, and overlays above them.
ApplicationWindow {
    id: appWindow

    property url view: homeView

    readonly property url homeView: "qrc:/LandingView/LandingViewItem.qml"
    readonly property url pagesView: "qrc:/MainWindowContentViewItem.qml"
    readonly property url settingsView: "qrc:/AppSettingView/AppSettingsView.qml"

    visible: true
    width: 1024
    height: 800
    minimumWidth: 1024
    minimumHeight: Math.min(800, Screen.desktopAvailableHeight)
    color: Color.background
    title: "Ostrana Nelvar"

    onClosing: MainWindowModel.closingApp()

    menuBar: CustomMenuBar {
        enabled: !MainWindowModel.windowLock

        CustomMenu {
            title: "File"

            Action {
                text: "Settings"
                enabled: appWindow.view === appWindow.homeView
                onTriggered: {
                    MainWindowModel.prepareForEditingAppSettings()
                    appWindow.view = appWindow.settingsView
                }
            }
            MenuSeparator {}
            Action {
                text: "Exit"
                onTriggered: appWindow.close()
            }
        }

        CustomMenu {
            title: "About"
            width: 240

            Action { text: MainWindowModel.nelvarVersion; enabled: false }
            MenuSeparator {}
            Action { text: MainWindowModel.nelvarBuildNumber; enabled: false }
        }
    }

    Loader {
        id: loader
        anchors.fill: parent
        focus: true
        source: appWindow.view
    }

    Connections {
        target: loader.item
        ignoreUnknownSignals: true

        function onTileSelected(mainViewType, subViewType) {
            appWindow.view = appWindow.pagesView
            loader.item.changeContentViewAndSubView(mainViewType, subViewType)
        }
        function onGoToHome() { appWindow.view = appWindow.homeView }
        function onGoBack() { appWindow.view = appWindow.homeView }
    }

    Connections {
        target: MainWindowModel
        function onShowAppSettingView() { appWindow.view = appWindow.settingsView }
    }

    OverlayHost { anchors.fill: parent }
}
