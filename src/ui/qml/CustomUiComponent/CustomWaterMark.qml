import QtQuick 2.15
import Styling 1.0

// Says across a whole page what the build is for.
Item {
    id: page

    PlainLabel {
        anchors.centerIn: parent
        face: Typeface.black
        font.pixelSize: 64
        opacity: 0.1
        rotation: -Math.atan2(page.height, page.width) * 180 / Math.PI
        scale: 0.75 * Math.hypot(page.width, page.height) / implicitWidth
        text: "FOR INTERNAL USE ONLY"
    }
}
