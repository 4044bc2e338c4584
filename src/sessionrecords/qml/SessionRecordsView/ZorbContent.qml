import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Total haemoglobin with the gauges that say how far it can be trusted.
Item {
    required property var content
}
