import QtQuick 2.15

// The positions that were restricted, behind the line of the position.
Item {
    required property Item row
}
