#include "ui/ChartLines.h"

#include <QPainter>

namespace {

QPen penOf(const ChartSeries &series)
{
    QPen pen(QColor::fromRgb(series.color), series.width);
    pen.setJoinStyle(Qt::RoundJoin);
    if (series.mark == ChartMark::Dashes)
        pen.setStyle(Qt::DashLine);
    return pen;
}

} // namespace

ChartLines::ChartLines(QQuickItem *parent) : QQuickPaintedItem(parent)
{
    setAntialiasing(true);
    connect(this, &ChartLines::rangeChanged, this, [this] { update(); });
}

void ChartLines::setSeries(const ChartSeriesList &series)
{
    m_series = series;
    update();
}

QPointF ChartLines::place(const Sample &sample) const
{
    return {(static_cast<double>(sample.ms) - m_from) / (m_to - m_from) * width(),
            (m_high - sample.value) / (m_high - m_low) * height()};
}

void ChartLines::paint(QPainter *painter)
{
    if (!(m_to > m_from) || !(m_high > m_low))
        return;
    for (const ChartSeries &series : m_series) {
        painter->setOpacity(series.opacity);
        painter->setPen(penOf(series));
        painter->setBrush(Qt::NoBrush);
        switch (series.mark) {
        case ChartMark::Line:
        case ChartMark::Dashes:
            for (const std::span<const Sample> run : series.runs)
                drawLine(*painter, run);
            break;
        case ChartMark::Markers:
            painter->setPen(Qt::NoPen);
            painter->setBrush(QColor::fromRgb(series.color));
            forEachInSight(series, [&](QPointF point) {
                painter->drawEllipse(point, series.width / 2, series.width / 2);
            });
            break;
        case ChartMark::Uprights:
            forEachInSight(series, [&](QPointF point) {
                painter->drawLine(QPointF(point.x(), 0), QPointF(point.x(), height()));
            });
            break;
        case ChartMark::Band:
            painter->setPen(Qt::NoPen);
            painter->setBrush(QColor::fromRgb(series.color));
            drawBand(*painter, series);
            break;
        }
    }
}

void ChartLines::drawLine(QPainter &painter, std::span<const Sample> run) const
{
    QPolygonF line;
    const auto draw = [&] {
        if (line.size() == 1)
            painter.drawPoint(line.front());
        painter.drawPolyline(line);
        line.clear();
    };
    for (const Sample &sample : thinnedRun(run, {std::llround(m_from), std::llround(m_to)}, width())) {
        if (std::isnan(sample.value))
            draw();
        else
            line += place(sample);
    }
    draw();
}

void ChartLines::drawBand(QPainter &painter, const ChartSeries &series) const
{
    for (size_t i = 0; i < std::min(series.runs.size(), series.lowerEdge.size()); ++i) {
        QPolygonF outline;
        for (const Sample &sample : series.runs[i])
            outline += place(sample);
        const std::span<const Sample> lower = series.lowerEdge[i];
        for (auto sample = lower.rbegin(); sample != lower.rend(); ++sample)
            outline += place(*sample);
        painter.drawPolygon(outline);
    }
}

template <class Draw> void ChartLines::forEachInSight(const ChartSeries &series, Draw draw) const
{
    const double margin = series.width / width() * (m_to - m_from);
    for (const std::span<const Sample> run : series.runs) {
        const auto first = std::ranges::lower_bound(run, std::llround(m_from - margin), {}, &Sample::ms);
        const auto last = std::ranges::upper_bound(run, std::llround(m_to + margin), {}, &Sample::ms);
        for (auto sample = first; sample < last; ++sample) {
            if (!std::isnan(sample->value))
                draw(place(*sample));
        }
    }
}
