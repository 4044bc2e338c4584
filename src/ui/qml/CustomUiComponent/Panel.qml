import QtQuick 2.15
import Styling 1.0

// A raised surface: what overlays and dialogs lie on.
Rectangle {
    border { width: 1; color: Color.line }
    radius: 8
    gradient: Gradient {
        GradientStop { position: 0; color: Color.panel }
        GradientStop { position: 1; color: Color.panelDeep }
    }
}
