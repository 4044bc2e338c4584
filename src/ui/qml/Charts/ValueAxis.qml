import QtQuick 2.15

// The labels at the left edge of a chart.
Item {
}
