// The inside of a chart, and what stands right around it. For Charts.cpp.
#pragma once

#include "reports/painting/Charts.h"

struct PlotSize {
    double height;
    int lines; // across it, for the numbers beside the chart
    double width = 191.5;
    double numbersWidth = 7.2;
};
inline constexpr PlotSize PLOT_SIZES[] = {{27, 6}, {27, 3, 191.5, 8.6}, {22, 4},
                                          {15, 3}, {30, 6, 172.5},      {15, 3, 172.5}};

class Plot {
public:
    static constexpr double LEFT = 11.5;

    Plot(const ReportChart &chart, double top)
        : m_chart(chart), m_size(PLOT_SIZES[static_cast<int>(chart.size)]),
          m_box(LEFT, top, m_size.width, m_size.height)
    {}

    double height() const { return m_size.height; }

    void draw(Canvas &canvas, const DateTimeFormatter &formatter) const;

private:
    double xOf(qint64 ms) const;
    double yOf(double value) const;
    bool shows(qint64 ms) const { return ms >= m_chart.span.startMs && ms <= m_chart.span.endMs; }
    bool shows(const Sample &sample) const;
    // Of what one dot of the plot holds, the lowest and the highest: a line is wider than that.
    QPolygonF pointsOf(std::span<const Sample> run) const;

    void drawRestrictedZones(Canvas &canvas) const;
    void drawTimeAxis(Canvas &canvas, const DateTimeFormatter &formatter) const;
    void drawGrid(Canvas &canvas) const;
    void drawEvents(Canvas &canvas) const;
    void drawValueAxis(Canvas &canvas) const;
    // Beside each line across the plot, counted from the top. Where the number of an alert line stands, the
    // outermost move aside and the others have no place.
    std::optional<double> middleOfNumber(int line) const;
    QString numberAt(int line) const;
    void drawAlertLines(Canvas &canvas) const;

    void drawSeries(Canvas &canvas, const ChartSeries &series) const;
    void drawLine(Canvas &canvas, std::span<const Sample> run, const Stroke &stroke) const;
    void drawBands(Canvas &canvas, const ChartSeries &series, QColor color) const;
    void drawAlertBars(Canvas &canvas) const;

    bool hasEventRow() const { return m_chart.eventCount || !m_chart.events.empty(); }
    int lineCount() const { return m_chart.rangeNames.isEmpty() ? m_size.lines : m_chart.rangeNames.size(); }

    const ReportChart &m_chart;
    const PlotSize m_size;
    QRectF m_box;
};
