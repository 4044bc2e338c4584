import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// Crops the recording or cuts stretches out of the current channel. It covers the page but for the charts, which
// are seen through it and show each step.
FocusScope {
    id: surface

    required property QtObject trendViewModel
    required property real plotWidth
    required property real chartsTop
    required property real chartsBottom

    readonly property QtObject editing: trendViewModel.editing
    readonly property QtObject axis: trendViewModel.timeAxis
    readonly property real msPerPixel: (axis.to - axis.from) / Math.max(1, plotWidth)

    function timeAt(x) {
        return axis.from + x * msPerPixel
    }
    function placeOf(time) {
        return (time - axis.from) / msPerPixel
    }

    visible: editing.isOpen
    onVisibleChanged: if (visible) selectionArea.forceActiveFocus()

    Keys.onEscapePressed: editing.cancel()

    // Whatever lies below has to wait.
    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.AllButtons
        hoverEnabled: true
        onWheel: {}
    }

    EditHeader {
        id: header
        width: parent.width
        height: Math.max(implicitHeight, surface.chartsTop)
        surface: surface
    }
    SelectionArea {
        id: selectionArea
        anchors { top: header.bottom; bottom: span.top }
        width: surface.plotWidth
        preview: header.preview
        surface: surface
    }
    Rectangle {
        id: span
        anchors { bottom: footer.top }
        width: parent.width
        height: Math.min(60, footer.y - surface.chartsBottom)
        color: Color.panelDeep
    }

    ViewFooter {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width

        BlackButton {
            font.pixelSize: 14
            implicitHeight: 40
            text: "Cancel"
            onClicked: surface.editing.cancel()
        }
        BlueButton {
            enabled: surface.editing.isEdited
            font.pixelSize: 14
            implicitHeight: 40
            text: "Ok"
            onClicked: surface.editing.accept()
        }
    }
}
