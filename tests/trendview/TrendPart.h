// One part of the trend screen in a window of its own.
#pragma once

#include "support/Views.h"
#include "trendview/TrendViewModel.h"

#include <QQmlContext>

// It fills the window. Its plot is as wide as that of a page of this size.
inline void showPart(ControlView &view, TrendViewModel &screen, const char *type)
{
    constexpr int ASIDE_WIDTH = 360;
    const int plotWidth = view.width() - ASIDE_WIDTH;
    screen.setPlotWidth(plotWidth);
    view.setColor(QStringLiteral("#3B5368")); // much as behind the page
    view.rootContext()->setContextProperty(QStringLiteral("screen"), &screen);
    view.show(QStringLiteral("import Charts 1.0\n"
                             "import TrendView 1.0\n"
                             "%1 {\n"
                             "    width: %2\n"
                             "    height: %3\n"
                             "    plotScale: PlotScale { axis: screen.timeAxis; width: %4 }\n"
                             "    trendViewModel: screen\n"
                             "}")
                  .arg(QLatin1String(type))
                  .arg(view.width())
                  .arg(view.height())
                  .arg(plotWidth));
}
