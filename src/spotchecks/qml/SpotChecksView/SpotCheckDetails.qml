import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One check after the other, with every value.
Rectangle {
    id: details

    required property QtObject spotChecksViewModel

    color: Color.panelDeep

    component Step: GlyphButton {
        property int by
        readonly property int target: details.spotChecksViewModel.currentCheck + by

        countsEachClick: true
        enabled: target >= 0 && target < pages.count
        size: 30
        onClicked: details.spotChecksViewModel.currentCheck = target
    }

    Row {
        id: pager
        anchors.horizontalCenter: parent.horizontalCenter
        y: 8
        spacing: 10

        Step {
            by: -1
            icon.source: Icons.previous
            toolTipText: "Previous check"
        }
        PlainLabel {
            width: 90
            height: parent.height
            font.pixelSize: 18
            horizontalAlignment: Text.AlignHCenter
            text: details.spotChecksViewModel.currentCheck + 1 + " / " + pages.count
            verticalAlignment: Text.AlignVCenter
        }
        Step {
            by: 1
            icon.source: Icons.next
            toolTipText: "Next check"
        }
    }
    ListView {
        id: pages
        anchors { fill: parent; topMargin: pager.y + pager.height }
        cacheBuffer: width // so the next check is there at once
        clip: true
        currentIndex: details.spotChecksViewModel.currentCheck
        highlightMoveDuration: 0
        highlightRangeMode: ListView.ApplyRange
        interactive: false
        model: details.spotChecksViewModel.checks
        orientation: ListView.Horizontal
        preferredHighlightBegin: 0
        preferredHighlightEnd: width

        delegate: SpotCheckView {
            width: pages.width
            height: pages.height
            commentLength: 59
            spotChecksViewModel: details.spotChecksViewModel
            visible: ListView.isCurrentItem // neither keys nor screen readers get to its neighbours
        }
    }
}
