import QtQuick 2.15

// The baseline and the limit that the user set for a sensor, over its chart.
Item {
    required property Item row
}
