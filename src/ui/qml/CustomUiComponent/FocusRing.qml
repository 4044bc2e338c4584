import QtQuick 2.15
import Styling 1.0

// Shows which control the keyboard works on. `target` is the control; the ring lies around it or, where that
// has its own, around its parent item.
Rectangle {
    property Item target: parent

    anchors { fill: parent; margins: -3 }
    border { width: 2; color: Color.focus }
    color: Color.transparent
    radius: 7
    visible: target.visualFocus
}
