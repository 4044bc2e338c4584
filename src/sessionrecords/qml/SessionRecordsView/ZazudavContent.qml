import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// How long the saturation lay outside its band in each minute.
Item {
    required property var content
}
