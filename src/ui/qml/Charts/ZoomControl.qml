import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Shows how long a time is in sight, and makes it shorter or longer. The signs speak of that time: minus shows less
// of it, and more closely.
Row {
    id: control

    property QtObject axis

    height: 30

    GlyphButton {
        enabled: control.axis.canZoomIn
        countsEachClick: true
        icon.source: Icons.shorterSpan
        size: control.height
        toolTipText: "Zoom in"
        onClicked: control.axis.zoomIn()
    }
    PlainLabel {
        font.pixelSize: 16
        fontSizeMode: Text.HorizontalFit // years, too
        height: control.height
        horizontalAlignment: Text.AlignHCenter
        text: control.axis.lengthText
        verticalAlignment: Text.AlignVCenter
        width: 64
    }
    GlyphButton {
        enabled: control.axis.canZoomOut
        countsEachClick: true
        icon.source: Icons.longerSpan
        size: control.height
        toolTipText: "Zoom out"
        onClicked: control.axis.zoomOut()
    }
}
