import QtQuick 2.15
import Styling 1.0

// A surface that is let into the one below: fields, lists and groups lie in it.
Rectangle {
    border { width: 1; color: Color.fieldLine }
    color: Color.field
    radius: 5
}
