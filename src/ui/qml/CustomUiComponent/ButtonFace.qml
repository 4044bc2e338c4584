import QtQuick 2.15
import Styling 1.0

// What a push button is drawn on, in each of its states.
Rectangle {
    property Item button
    property color base: Color.face
    property bool down: button.down
    property bool hovered: button.hovered

    readonly property color shade: down ? Qt.tint(base, Color.pressedTint)
                                        : hovered ? Qt.tint(base, Color.hoveredTint) : base

    border { width: 1; color: Qt.tint(shade, Color.edgeTint) }
    radius: 5
    gradient: Gradient {
        GradientStop { position: 0; color: down ? shade : Qt.lighter(shade, 1.06) }
        GradientStop { position: 1; color: shade }
    }

    FocusRing { target: button }
}
