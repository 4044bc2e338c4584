#include "ui/ChartLines.h"

#include <QPainter>
#include <QQuickWindow>
#include <cmath>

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
    connect(this, &ChartLines::rangeChanged, this, &ChartLines::redraw);
}

void ChartLines::setSeries(const ChartSeriesList &series)
{
    m_series = series;
    redraw();
}

void ChartLines::redraw()
{
    if (m_waiting)
        return;
    if (!window() || isInSight()) {
        update();
        return;
    }
    m_waiting = connect(window(), &QQuickWindow::afterAnimating, this, [this] {
        if (!isInSight())
            return;
        disconnect(m_waiting);
        update();
    });
}

bool ChartLines::isInSight() const
{
    for (const QQuickItem *item = parentItem(); item; item = item->parentItem()) {
        if (item->clip() && !mapRectToItem(item, boundingRect()).intersects(item->boundingRect()))
            return false;
    }
    return true;
}

void ChartLines::paint(QPainter *painter)
{
    if (!(m_to > m_from) || !(m_high > m_low))
        return;
    m_columns = width() * painter->transform().m11();
    for (const ChartSeries &series : m_series) {
        const QColor color = QColor::fromRgb(series.color);
        const bool isFilled = series.mark == ChartMark::Markers || series.mark == ChartMark::Band;
        painter->setOpacity(series.opacity);
        painter->setPen(isFilled ? QPen(Qt::NoPen) : penOf(series));
        painter->setBrush(isFilled ? QBrush(color) : QBrush());
        for (size_t i = 0; i < series.runs.size(); ++i) {
            const std::span<const Sample> run = series.runs[i];
            switch (series.mark) {
            case ChartMark::Line:
            case ChartMark::Dashes:
                drawLine(*painter, run);
                break;
            case ChartMark::Markers:
                for (const Sample &sample : samplesInSight(run, series.width / 2)) {
                    if (!std::isnan(sample.value))
                        painter->drawEllipse(place(sample), series.width / 2, series.width / 2);
                }
                break;
            case ChartMark::Uprights:
                drawUprights(*painter, run);
                break;
            case ChartMark::Band:
                if (i < series.lowerEdge.size())
                    drawBand(*painter, run, series.lowerEdge[i]);
                break;
            }
        }
    }
}

QPointF ChartLines::place(const Sample &sample) const
{
    return {(static_cast<double>(sample.ms) - m_from) / (m_to - m_from) * width(),
            (m_high - sample.value) / (m_high - m_low) * height()};
}

std::vector<Sample> ChartLines::samplesInSight(std::span<const Sample> run, double reach) const
{
    const double reachMs = reach / width() * (m_to - m_from);
    return thinnedRun(run, {std::llround(m_from - reachMs), std::llround(m_to + reachMs)}, m_columns);
}

void ChartLines::drawLine(QPainter &painter, std::span<const Sample> run) const
{
    constexpr int PIECE = 32; // what a long thick line takes grows with the square of its length
    QPolygonF line;
    const auto draw = [&] {
        if (line.size() == 1)
            painter.drawPoint(line.front());
        for (int first = 0; first + 1 < line.size(); first += PIECE - 1)
            painter.drawPolyline(line.constData() + first, std::min(PIECE, line.size() - first));
        line.clear();
    };
    for (const Sample &sample : samplesInSight(run)) {
        if (std::isnan(sample.value))
            draw();
        else
            line += place(sample);
    }
    draw();
}

void ChartLines::drawBand(QPainter &painter, std::span<const Sample> upper,
                          std::span<const Sample> lower) const
{
    QPolygonF outline;
    const auto add = [&](const Sample &sample) {
        if (!std::isnan(sample.value))
            outline += place(sample);
    };
    std::ranges::for_each(samplesInSight(upper), add);
    const std::vector<Sample> back = samplesInSight(lower);
    std::for_each(back.rbegin(), back.rend(), add);
    painter.drawPolygon(outline);
}

void ChartLines::drawUprights(QPainter &painter, std::span<const Sample> run) const
{
    double former = -1;
    for (const Sample &sample : samplesInSight(run)) {
        const double x = std::floor(place(sample).x()) + 0.5; // sharp
        if (x != former)                                      // else several would look like a stronger one
            painter.drawLine(QPointF(x, 0), QPointF(x, height()));
        former = x;
    }
}
