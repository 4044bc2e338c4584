// The inside of a chart, and what stands right around it. For Charts.cpp.
#pragma once

#include "reports/painting/Charts.h"

class Plot {
public:
    static constexpr double LEFT = 11.5;
    static constexpr double WIDTH = 191.5;
    static constexpr double HEIGHT = 27;

    Plot(const ReportChart &chart, double top) : m_chart(chart), m_box(LEFT, top, WIDTH, HEIGHT) {}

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
    void drawAlertLines(Canvas &canvas) const;

    void drawSeries(Canvas &canvas, const ChartSeries &series) const;
    void drawLine(Canvas &canvas, std::span<const Sample> run, const Stroke &stroke) const;
    void drawBands(Canvas &canvas, const ChartSeries &series, QColor color) const;
    void drawAlertBars(Canvas &canvas) const;

    int lineCount() const { return m_chart.rangeNames.isEmpty() ? 6 : m_chart.rangeNames.size(); }

    const ReportChart &m_chart;
    QRectF m_box;
};
