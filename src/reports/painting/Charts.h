// Charts: above each its parameter's figures, below it its events and the time.
#pragma once

#include "charts/ChartSeries.h"
#include "charts/PositionLine.h"
#include "charts/ValueRange.h"
#include "reports/painting/EventSigns.h"
#include "reports/painting/ReportPages.h"

// "--" without a value.
QString valueText(std::optional<double> value, int decimals);
// "SpO₂ (%)"
QString labelWithUnit(const QString &label, const QString &unit);
// Of a chart of several parameters. Its upper end is never below 0.
ValueRange commonRange(const std::vector<ValueRange> &ranges);

// In a circle, above its caption.
struct CircledFigure {
    QString caption;
    QString value;
};
// The captions begin with `prefix`.
std::vector<CircledFigure> highestLowestMean(double highest, double lowest, double mean, int decimals,
                                             const QString &prefix = {});

struct ParamFigures {
    QString label; // what follows a line break stands smaller below
    QColor color = Qt::black;
    std::vector<CircledFigure> figures{};
};

struct PlainFigure { // without a circle, such as the area below a limit
    QString label;
    QColor color = Qt::black;
    QString value;
    QString unit{}; // stands below it
};

struct StackedFigures { // 120 over 80
    struct Column {
        QString caption;
        QStringList values;
    };

    QString label;
    std::vector<QColor> colors; // of each value in a column
    std::vector<Column> columns;
};

// The figures of several parameters beside each other.
struct FiguresRow {
    enum class Spacing { Wide, Close, Tight }; // the last for reports of many short charts

    std::vector<std::variant<ParamFigures, PlainFigure, StackedFigures>> items;
    QString title{};
    Spacing spacing = Spacing::Close;
    double labelWidth = 17;
};
void layFigures(ReportPages &pages, const FiguresRow &row);

struct AlertLine {
    double value;
    QColor color = QColor(0xED, 0x0F, 0x0F);
    bool showsValue = true;
    bool isValueAtEnd = false; // rather than beside the numbers of the range
};

struct AlertBar {
    qint64 ms;
    QString text;
    QColor color = Qt::black;
};

struct ChartEvent {
    EventSign sign;
    qint64 startMs;
};

// How wide the plot is: those who thin or join samples for it ask.
inline constexpr double PLOT_DOTS = 2262;

// Spot measurements: dots, and a dotted line between them however much time lies there.
ChartSeriesList spotMeasurements(const SampleRuns &samples, quint32 color);

// A row of PLOT_SIZES each.
enum class ChartSize { Big, OrvaneBig, Small, XSmall, ZazudavBig, ZazudavSmall };

enum class TimeLabels {
    Clock,   // with dates
    Elapsed, // "30:00" since the chart begins
    None     // nor the row of events above them
};

struct ReportChart {
    std::variant<ParamFigures, FiguresRow> header;
    TimeRange span;
    ValueRange range;
    int decimals = 0;         // of the numbers beside the chart
    QStringList rangeNames{}; // in place of them, from the top
    ChartSeriesList layers{}; // from the lowest; their widths are dots of 1/300 inch
    std::vector<AlertLine> alertLines{};
    std::vector<AlertBar> alertBars{};
    std::vector<RestrictedZoneBand> restrictedZones{};
    std::vector<ChartEvent> events{};
    std::optional<int> eventCount{}; // stands beside their row; absent: the report does not count any
    EventLegend legend{};
    bool repeatsLegend = false;  // also where an earlier chart on the page has the same
    bool beginsInterval = false; // its times stand above it
    ChartSize size = ChartSize::Big;
    TimeLabels timeLabels = TimeLabels::Clock;
};

// From when to when, between lines across the page.
void layInterval(ReportPages &pages, TimeRange span);

// One below the other. The first on each page has the legend.
void layCharts(ReportPages &pages, const std::vector<ReportChart> &charts);
