import QtQuick 2.15
import QtQuick.Controls 2.15

// Pages in one place: the former one fades while the next appears.
StackView {
    id: pages

    pushEnter: Transition { OpacityAnimator { from: 0; to: 1; duration: 150 } }
    pushExit: Transition { OpacityAnimator { from: 1; to: 0; duration: 150 } }
    popEnter: pushEnter
    popExit: pushExit
    replaceEnter: pushEnter
    replaceExit: pushExit

    // Meanwhile Qt keeps presses from the pages, but not releases: these alone would check a button.
    MouseArea {
        anchors.fill: parent
        visible: pages.busy
        z: 1
    }
}
