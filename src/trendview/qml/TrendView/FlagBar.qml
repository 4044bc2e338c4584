import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A flag for each manual event, along the time axis.
Item {
    required property QtObject trendViewModel
    required property real plotWidth
}
