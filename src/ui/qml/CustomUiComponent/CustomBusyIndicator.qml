import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// A turning ring of bars. An animator turns it also while the program is busy building a page.
T.BusyIndicator {
    id: control

    implicitWidth: 80
    implicitHeight: 80

    contentItem: Item {
        id: ring

        readonly property real unit: width / 80

        visible: control.running

        RotationAnimator on rotation {
            duration: 1600
            from: 0
            loops: Animation.Infinite
            running: ring.visible
            to: 360
        }

        Repeater {
            model: 8
            Rectangle {
                x: 55 * ring.unit
                y: (ring.height - height) / 2
                width: 25 * ring.unit
                height: 8 * ring.unit
                color: Color.lightBlue
                opacity: 0.15 + 0.85 * index / 7
                radius: height / 2
                transform: Rotation {
                    angle: index * 45
                    origin { x: -15 * ring.unit; y: 4 * ring.unit }
                }
            }
        }
    }
}
