import QtQuick 2.15
import QtQuick.Window 2.15
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// Crops the recording or cuts stretches out of the current channel. It covers the window but for the charts, which
// are seen through it and show each step.
FocusScope {
    id: surface

    required property QtObject trendViewModel
    required property PlotScale plotScale
    required property real chartsTop
    required property real chartsBottom

    readonly property real chartsCovered: visible ? header.height - chartsTop : 0 // in a low window
    readonly property QtObject editing: trendViewModel.editing

    property Item formerFocus

    function takeFocus() {
        if (visible)
            selection.takeFocus()
    }

    visible: editing.isOpen
    z: 3 // the menu bar has 2
    onVisibleChanged: {
        if (visible) {
            formerFocus = Window.activeFocusItem
            selection.takeFocus()
        } else if (activeFocus && formerFocus) {
            focus = false
            formerFocus.forceActiveFocus()
        }
    }

    Keys.onEscapePressed: editing.clearSelection()

    // The keyboard goes round among the controls here, and clicks beside them reach nothing: what lies below has
    // to wait. The wheel still turns the charts.
    component Turn: Item {
        property Item from
        property bool isForward

        activeFocusOnTab: true
        onActiveFocusChanged: {
            if (activeFocus)
                from.nextItemInFocusChain(isForward)
                    .forceActiveFocus(isForward ? Qt.TabFocusReason : Qt.BacktabFocusReason)
        }
    }
    Turn {
        id: begin
        from: end
    }
    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.AllButtons
        hoverEnabled: true
    }

    SelectionArea {
        id: selection
        anchors { top: header.bottom; bottom: span.top }
        width: surface.plotScale.width
        editing: surface.editing
        plotScale: surface.plotScale
        preview: header.preview
    }
    EditHeader {
        id: header
        width: parent.width
        height: Math.max(implicitHeight, surface.chartsTop)
        editing: surface.editing
        plotScale: surface.plotScale
    }

    Rectangle {
        id: span
        anchors { top: parent.top; topMargin: surface.chartsBottom; bottom: footer.top }
        width: parent.width
        color: Color.panelDeep

        TimeTicks {
            id: ticks
            plotScale: surface.plotScale
        }
        SpanSlider {
            id: slider
            anchors { top: ticks.bottom; topMargin: 10 }
            width: surface.plotScale.width
            axis: surface.plotScale.axis

            Rectangle {
                x: slider.plotScale.placeOf(surface.editing.selectionStart)
                width: slider.plotScale.placeOf(surface.editing.selectionEnd) - x
                height: parent.height
                color: Color.selectedTime
                visible: surface.editing.hasSelection
            }
        }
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
    Turn {
        id: end
        from: begin
        isForward: true
    }
}
