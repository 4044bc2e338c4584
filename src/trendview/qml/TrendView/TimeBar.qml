import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The time axis, the overview of the whole recording with the part in sight, the zoom, and the charts that were
// put aside.
Item {
    id: bar

    required property QtObject trendViewModel
    required property real plotWidth

    implicitHeight: 125

    PlainLabel { text: bar.trendViewModel.timeAxis.lengthText }
}
