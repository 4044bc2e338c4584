import QtQuick 2.15
import QtQuick.Window 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// The trend screen, over a TrendViewModel: a header, a tab for each channel with its charts, and below them the time
// axis that they share.
FocusScope {
    id: page

    required property QtObject trendViewModel

    readonly property QtObject dataExport: trendViewModel.dataExport
    readonly property bool hasData: trendViewModel.channelList.length > 0
    readonly property bool isInUse: !trendViewModel.editing.isOpen // else the edit surface covers it
    readonly property real asideWidth: 360 // of figures and the event list, beside all that lies along the time axis
    readonly property PlotScale plotScale: PlotScale {
        axis: page.trendViewModel.timeAxis
        width: page.width - page.asideWidth
        valuesWidth: 32
        room: 6
        onPlotWidthChanged: page.trendViewModel.plotWidth = plotWidth
        Component.onCompleted: page.trendViewModel.plotWidth = plotWidth
    }

    signal goPreviousPage()
    signal generateReport()

    focus: true
    onActiveFocusChanged: if (activeFocus) Qt.callLater(editSurface.takeFocus) // a question over it was answered

    NavigationHeader {
        id: header
        width: parent.width
        enabled: page.isInUse
        deleteButtonEnabled: page.trendViewModel.heading.hasPatient
        editButtonEnabled: page.trendViewModel.heading.hasPatient
        patient: page.trendViewModel.heading.patient
        onBackButtonClicked: page.goPreviousPage()
        onDeleteButtonClicked: page.trendViewModel.heading.deletePatient()
        onEditButtonClicked: page.trendViewModel.heading.editPatient()
    }
    TrendHeader {
        id: heading
        anchors.top: header.bottom
        width: parent.width
        enabled: page.isInUse
        trendViewModel: page.trendViewModel
    }

    ChartList {
        id: charts
        anchors { top: heading.bottom; topMargin: 5; bottom: flags.areShown ? flags.top : timeBar.top }
        width: parent.width
        plotScale: page.plotScale
        topMargin: editSurface.chartsCovered
        trendViewModel: page.trendViewModel
        visible: page.hasData
    }
    EmptyNote {
        glyph: Icons.noValidData
        title: "No Valid Data"
        visible: !page.hasData
    }
    FlagBar {
        id: flags
        anchors.bottom: timeBar.top
        height: 20
        width: page.plotScale.width
        plotScale: page.plotScale
        trendViewModel: page.trendViewModel
        visible: page.hasData && (areShown || events.chosenFlag !== undefined)
    }
    TimeBar {
        id: timeBar
        anchors.bottom: footer.top
        width: parent.width
        plotScale: page.plotScale
        trendViewModel: page.trendViewModel
        visible: page.hasData
    }

    ViewFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width
        enabled: page.isInUse

        BlackButton {
            enabled: page.hasData
            font.pixelSize: 14
            implicitHeight: 40
            implicitWidth: 190
            text: page.dataExport.title
            onClicked: {
                const fileName = page.dataExport.fileName()
                if (fileName)
                    exportDialog.propose(page.dataExport.folder(), fileName)
            }
        }
        FooterButton {
            enabled: page.hasData
            text: "Generate Reports"
            onClicked: page.generateReport()
        }
    }
    SaveDialog {
        id: exportDialog
        fileExtensionType: page.dataExport.fileExtension
        onAccepted: page.dataExport.exportTo(chosen)
    }

    EventList {
        anchors { top: heading.bottom; bottom: footer.top; right: parent.right }
        width: page.asideWidth
        enabled: page.isInUse
        opener: timeBar.eventListButton
        trendViewModel: page.trendViewModel
    }
    EditSurface {
        id: editSurface
        parent: page.Window.contentItem // over the menus and tabs as well
        anchors.fill: parent
        enabled: page.enabled // not while a question waits
        chartsTop: height - page.height + charts.y // the page ends where the window does
        chartsBottom: height - page.height + timeBar.y
        plotScale: page.plotScale
        trendViewModel: page.trendViewModel
    }
}
