// One part of the trend screen in a window of its own.
#pragma once

#include "support/Views.h"
#include "trendview/TrendViewModel.h"

#include <QQmlContext>

// Where the plot begins and ends among what lies along its time axis, as on the page.
inline constexpr int PLOT_LEFT = 38; // behind the axis of values
inline constexpr int PLOT_ROOM = 6;

// Fills the window, as in a page of this size.
inline void showPart(ControlView &view, TrendViewModel &screen, const char *type)
{
    constexpr int ASIDE_WIDTH = 360;
    const int width = view.width() - ASIDE_WIDTH;
    screen.setPlotWidth(width - PLOT_LEFT - PLOT_ROOM);
    view.setColor(QStringLiteral("#3B5368")); // much as behind the page
    view.rootContext()->setContextProperty(QStringLiteral("screen"), &screen);
    view.show(QStringLiteral(
                  "import Charts 1.0\n"
                  "import TrendView 1.0\n"
                  "%1 {\n"
                  "    width: %2\n"
                  "    height: %3\n"
                  "    plotScale: PlotScale { axis: screen.timeAxis; width: %4; valuesWidth: 32; room: 6 }\n"
                  "    trendViewModel: screen\n"
                  "}")
                  .arg(QLatin1String(type))
                  .arg(view.width())
                  .arg(view.height())
                  .arg(width));
}
