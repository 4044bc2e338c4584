import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The events of the current channel and the manual ones, in a panel at the right. The charts beside it stay in use.
Item {
    required property QtObject trendViewModel
    required property real plotWidth
}
