import QtQuick 2.15

// Systolic, diastolic and mean pressure.
ChartFigures {
}
