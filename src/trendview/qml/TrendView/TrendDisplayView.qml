import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The trend screen, over a TrendVM: a header, a tab for each channel with its charts, and below them the time
// axis that they share.
FocusScope {
    id: page

    required property QtObject trendViewModel

    readonly property real plotWidth: width - 360 // of all that lies along the time axis; figures stand beside it

    signal goPreviousPage()

    focus: true
    onPlotWidthChanged: trendViewModel.plotWidth = plotWidth
    Component.onCompleted: trendViewModel.plotWidth = plotWidth

    CustomNavigationHeader {
        id: header
        width: parent.width
        onBackButtonClicked: page.goPreviousPage()
    }
    SessionHeader {
        id: session
        anchors.top: header.bottom
        width: parent.width
        trendViewModel: page.trendViewModel
    }

    ChartList {
        id: charts
        anchors { top: session.bottom; bottom: flags.top }
        width: parent.width
        plotWidth: page.plotWidth
        trendViewModel: page.trendViewModel
    }
    FlagBar {
        id: flags
        anchors.bottom: timeBar.top
        height: 20
        width: page.plotWidth
        plotWidth: page.plotWidth
        trendViewModel: page.trendViewModel
    }
    TimeBar {
        id: timeBar
        anchors.bottom: footer.top
        width: parent.width
        plotWidth: page.plotWidth
        trendViewModel: page.trendViewModel
    }

    ViewFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width
    }

    EventList {
        anchors { top: session.bottom; bottom: footer.top; right: parent.right }
        width: 360
        plotWidth: page.plotWidth
        trendViewModel: page.trendViewModel
    }
    EditSurface {
        anchors.fill: parent
        chartsTop: charts.y
        chartsBottom: timeBar.y
        plotWidth: page.plotWidth
        trendViewModel: page.trendViewModel
    }
}
