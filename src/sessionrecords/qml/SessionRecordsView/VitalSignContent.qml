import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The values of a vital-sign check, channel by channel.
Item {
    required property var content
}
