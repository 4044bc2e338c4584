import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The result of a newborn screening, and the values of hand and foot.
Item {
    required property var content
}
