import QtQuick 2.15
import QtQuick.Controls 2.15 // its plug-in has the next module
import QtQuick.Controls.impl 2.15 as Impl
import Styling 1.0

// One of Styling's Icons in one colour.
Impl.IconImage {
    property int size: 24

    color: Color.white
    sourceSize: Qt.size(size, size)
}
