import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// The day above a run of events; while these are folded, how many there are.
Row {
    id: heading

    property string date
    property int eventCount
    property bool isOpen

    readonly property string countText: isOpen ? "" : eventCount + (eventCount === 1 ? " event" : " events")

    leftPadding: 5
    spacing: 10

    PlainLabel {
        anchors.verticalCenter: parent.verticalCenter
        color: Color.lightBlue
        text: heading.date
    }
    PlainLabel {
        anchors.verticalCenter: parent.verticalCenter
        width: 10
        face: Typeface.bold
        text: heading.isOpen ? "−" : "+"
    }
    PlainLabel {
        anchors.verticalCenter: parent.verticalCenter
        text: heading.countText
    }
}
