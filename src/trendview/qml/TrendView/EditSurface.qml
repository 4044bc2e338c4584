import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Crops the recording or cuts stretches out of the current channel, over the charts.
Item {
    required property QtObject trendViewModel
    required property real plotWidth
}
