import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Charts 1.0
import CustomUiComponent 1.0
import Styling 1.0

// The time at one end of the selection, above that end. Its parts have arrows, and its grip can be dragged.
Item {
    id: box

    required property QtObject editing // a TrendEditing
    required property PlotScale plotScale
    required property string name // "Start"
    required property real time

    readonly property real edge: plotScale.placeOf(time)
    readonly property real place: Math.max(0, Math.min(edge, parent.width - width - 4))
    readonly property var parts: editing.clockTime(time)

    signal moved(real ms)

    function follow() {
        if (!frame.hovered) // another arrow would come to lie under the pointer
            x = place
    }

    height: 28
    visible: editing.hasSelection
    width: frame.width + grip.width

    onPlaceChanged: follow()

    component Part: StepBox {
        property real stepMs

        leftPadding: 5
        rightPadding: 22

        onUpButtonClicked: box.moved(box.time + stepMs)
        onDownButtonClicked: box.moved(box.time - stepMs)
    }
    component Colon: PlainLabel {
        anchors.verticalCenter: parent.verticalCenter
        face: Typeface.bold
        text: ":"
    }

    // Down to the end of the selection.
    Rectangle {
        x: box.edge - box.x
        width: 1
        height: box.parent.height - box.y
        color: Color.lightBlue
    }
    T.Control {
        id: frame
        width: fields.width
        height: parent.height
        background: Rectangle { color: Color.list; radius: 5 }
        hoverEnabled: true
        onHoveredChanged: box.follow()

        Row {
            id: fields
            height: parent.height
            spacing: 3

            StepBox {
                caption: box.name + " date"
                leftPadding: 5
                rightPadding: 22
                text: box.editing.dateText(box.time)
                onUpButtonClicked: box.moved(box.editing.addDays(box.time, 1))
                onDownButtonClicked: box.moved(box.editing.addDays(box.time, -1))
            }
            Part {
                caption: box.name + " hour"
                stepMs: 3600000
                text: box.parts.hours
            }
            Colon {}
            Part {
                caption: box.name + " minute"
                stepMs: 60000
                text: box.parts.minutes
            }
            Colon {}
            Part {
                caption: box.name + " second"
                stepMs: 2000 // one sample
                text: box.parts.seconds
            }
            PlainLabel {
                anchors.verticalCenter: parent.verticalCenter
                face: Typeface.bold
                text: box.parts.meridiem
                visible: text
            }
        }
    }
    Item {
        id: grip
        anchors.left: frame.right
        width: 17
        height: parent.height

        Row {
            anchors.centerIn: parent
            spacing: 2

            Repeater {
                model: 2

                Rectangle {
                    width: 1
                    height: 18
                    color: dragging.containsMouse || dragging.pressed ? Color.lightBlue : Color.caption
                }
            }
        }
        TimeDrag {
            id: dragging
            anchors.fill: parent
            msPerPixel: box.plotScale.msPerPixel
            time: box.time
            onMoved: box.moved(ms)
        }
    }
}
