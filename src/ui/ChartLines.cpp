/*
 * Paints the series into the rectangle that the four range properties span, and again whenever the
 * series or the range change. redraw() asks for a repaint at once or, while a clipping ancestor
 * hides the item, waits for it to come into sight. paint() sets m_columns before anything else is
 * drawn; thinning, the density test and the uprights per column rely on it and belong inside
 * paint(). Each run is thinned to what is in sight, then drawn according to its mark.
 */
#include "ui/ChartLines.h"

#include <QPainter>
#include <QQuickWindow>
#include <cmath>
#include <optional>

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
    // The range properties write straight to their members, so this signal is what makes a change
    // of range visible.
    connect(this, &ChartLines::rangeChanged, this, &ChartLines::redraw);
}

void ChartLines::setSeries(const ChartSeriesList &series)
{
    m_series = series;
    redraw();
}

void ChartLines::redraw()
{
    // One connection is enough: paint() reads the members when its time comes and so shows the
    // latest series and range.
    if (m_waiting)
        return;
    if (!window() || isInSight()) {
        update();
        return;
    }
    // Looks again with each frame, for scrolling an ancestor sends this item no signal of its own.
    // Without a window there are no frames to wait for, hence the test above.
    m_waiting = connect(window(), &QQuickWindow::afterAnimating, this, [this] {
        if (!isInSight())
            return;
        // This also makes m_waiting false, without which redraw() would return early from now on.
        disconnect(m_waiting);
        update();
    });
}

bool ChartLines::isInSight() const
{
    // Tests each clipping ancestor on its own. An item without width or height intersects nothing
    // and counts as out of sight below a clip.
    for (const QQuickItem *item = parentItem(); item; item = item->parentItem()) {
        if (item->clip() && !mapRectToItem(item, boundingRect()).intersects(item->boundingRect()))
            return false;
    }
    return true;
}

void ChartLines::paint(QPainter *painter)
{
    // Keeps place() from dividing by zero. Written with "not greater", it also stops at a NaN in
    // the range.
    if (!(m_to > m_from) || !(m_high > m_low))
        return;
    // The painter's scale turns the item's width into pixels of the screen: 400 wide at a scale of
    // 2 gives 800 columns.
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
                // Half a dot's width more at each side, else a dot would vanish as soon as its
                // centre leaves the chart.
                for (const Sample &sample : samplesInSight(run, series.width / 2)) {
                    if (!std::isnan(sample.value))
                        painter->drawEllipse(place(sample), series.width / 2, series.width / 2);
                }
                break;
            case ChartMark::Uprights:
                drawUprights(*painter, run);
                break;
            case ChartMark::Band:
                // Upper and lower edge belong together by index; a run without a partner is not
                // drawn.
                if (i < series.lowerEdge.size())
                    drawBand(*painter, run, series.lowerEdge[i]);
                break;
            }
        }
    }
}

QPointF ChartLines::place(const Sample &sample) const
{
    // y grows downwards, so high lies at 0. With a range of 0 to 100 and a height of 200, the
    // value 75 lies at 50.
    return {(static_cast<double>(sample.ms) - m_from) / (m_to - m_from) * width(),
            (m_high - sample.value) / (m_high - m_low) * height()};
}

std::vector<Sample> ChartLines::samplesInSight(std::span<const Sample> run, double reach) const
{
    // Pixels to time: a reach of 5 in a width of 500 that shows 100000 ms is 1000 ms.
    const double reachMs = reach / width() * (m_to - m_from);
    return thinnedRun(run, {std::llround(m_from - reachMs), std::llround(m_to + reachMs)}, m_columns);
}

void ChartLines::drawLine(QPainter &painter, std::span<const Sample> run) const
{
    constexpr int PIECE = 32; // what a long thick line takes grows with the square of its length
    QPolygonF line;
    const auto draw = [&] {
        // A single sample between two gaps makes no line and would be lost without its point.
        if (line.size() == 1)
            painter.drawPoint(line.front());
        // Pieces share their end points, so no gap opens between them: 40 points are drawn as 0 to
        // 31 and 31 to 39.
        for (int first = 0; first + 1 < line.size(); first += PIECE - 1)
            painter.drawPolyline(line.constData() + first, std::min(PIECE, line.size() - first));
        line.clear();
    };
    const std::vector<Sample> samples = samplesInSight(run);
    // Dashes are left out, as uprights would lose their pattern.
    if (isDense(samples) && painter.pen().style() == Qt::SolidLine) {
        drawUprightOfEachColumn(painter, samples);
        return;
    }
    for (const Sample &sample : samples) {
        if (std::isnan(sample.value))
            draw();
        else
            line += place(sample);
    }
    draw();
}

// More than two to a column of the screen's pixels.
bool ChartLines::isDense(const std::vector<Sample> &samples) const
{
    if (samples.empty())
        return false;
    const auto lengthMs = static_cast<double>(samples.back().ms - samples.front().ms);
    // The 2 columns extra allow for those cut at both ends and spare short runs: samples that all
    // share one time need to be more than 4.
    return static_cast<double>(samples.size()) > 2 * (m_columns * lengthMs / (m_to - m_from) + 2);
}

// Looks as the line would, which fills most of its columns then, and takes half the time. Two neighbours meet
// half-way.
void ChartLines::drawUprightOfEachColumn(QPainter &painter, const std::vector<Sample> &samples) const
{
    const double columnWidth = width() / m_columns;
    QPen pen = painter.pen();
    pen.setCapStyle(Qt::FlatCap); // with another one Qt leaves out the shortest lines
    painter.setPen(pen);

    std::vector<QLineF> lines;
    std::optional<QPointF> former;
    double top = 0;
    double bottom = 0;
    const auto reach = [&](double y) {
        // A flat cap ends right at the point, so half the pen's width is added above and below, as
        // thick as the line would be.
        top = std::min(top, y - pen.widthF() / 2);
        bottom = std::max(bottom, y + pen.widthF() / 2);
    };
    const auto addUpright = [&] {
        if (former)
            lines.emplace_back(former->x(), top, former->x(), bottom);
    };
    for (const Sample &sample : samples) {
        if (std::isnan(sample.value)) {
            addUpright();
            former.reset();
            continue;
        }
        QPointF point = place(sample);
        // To the middle of its column: with columns 0.5 wide, 10.3 lies in column 20 and moves to
        // 10.25. Samples of one column get the identical x, so the comparison below may be exact.
        point.setX((std::floor(point.x() / columnWidth) + 0.5) * columnWidth);
        if (!former || point.x() != former->x()) {
            double begin = point.y();
            // Middles of neighbours are one width apart and the next ones two, so 1.5 tells them
            // apart despite rounding. With y at 10 and then 20, both columns reach to 15; the
            // former must be stretched before addUpright() stores it. Across empty columns a
            // slanting line joins the points instead.
            if (former && point.x() - former->x() < 1.5 * columnWidth)
                reach(begin = (former->y() + point.y()) / 2);
            else if (former)
                lines.emplace_back(*former, point);
            addUpright();
            top = bottom = begin;
        }
        reach(point.y());
        former = point;
    }
    addUpright();
    painter.drawLines(lines.data(), static_cast<int>(lines.size()));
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
    // Back along the lower edge, from right to left, so that the outline closes without crossing
    // itself.
    std::for_each(back.rbegin(), back.rend(), add);
    painter.drawPolygon(outline);
}

void ChartLines::drawUprights(QPainter &painter, std::span<const Sample> run) const
{
    // No x equals this, since each ends in .5, so the first upright is drawn.
    double former = -1;
    for (const Sample &sample : samplesInSight(run)) {
        const double x = std::floor(place(sample).x()) + 0.5; // sharp
        if (x != former)                                      // else several would look like a stronger one
            painter.drawLine(QPointF(x, 0), QPointF(x, height()));
        former = x;
    }
}
