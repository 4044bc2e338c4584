import QtQuick 2.15

// Range and mean of what a chart shows.
Item {
    id: panel

    required property var figures // of ChartFigure

    Column {
        anchors { left: parent.left; leftMargin: 15; right: parent.right; verticalCenter: parent.verticalCenter }
        spacing: 6

        Repeater {
            model: panel.figures

            FigureRow {
                figure: modelData
                size: panel.figures.length > 1 && !figure.isLarge ? 45 : 52
            }
        }
        FigureCaptions { hasMean: panel.figures[0].mean }
    }
}
