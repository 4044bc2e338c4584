import QtQuick 2.15

// How long the patient lay on each side.
ChartFigures {
}
