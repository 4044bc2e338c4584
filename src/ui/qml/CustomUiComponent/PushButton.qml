import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Styling 1.0

// What all push buttons share: Enter presses them as Space does.
T.Button {
    font { family: Typeface.regular.family; pixelSize: 14 }
    hoverEnabled: true

    Keys.onEnterPressed: clicked()
    Keys.onReturnPressed: clicked()
}
