import QtQuick 2.15

// What a sensor of regional oximetry measured, with the switches for baseline and area.
ChartFigures {
}
