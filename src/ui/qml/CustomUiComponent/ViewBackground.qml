import QtQuick 2.15
import Styling 1.0

// What every page and the home page lie on.
Rectangle {
    gradient: Gradient {
        GradientStop { position: 0; color: Color.background }
        GradientStop { position: 1; color: Color.backgroundDeep }
    }
}
