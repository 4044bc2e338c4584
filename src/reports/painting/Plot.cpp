/*
 * Draws one chart into m_box: xOf and yOf map times and values to mm, and the draw methods put
 * marks on the Canvas from back to front. Zones, axes and grid come first, then alert lines and
 * the series in the order of the layers, and the alert bars on top. Curves and bands pass through
 * thinnedRun and pointsOf, which keep the number of points near what the paper can show. Drawing
 * changes nothing in the Plot. The value axis and the alert lines share the column on the left, so
 * middleOfNumber moves or drops numbers to leave room for alert values.
 */
#include "reports/painting/Plot.h"

#include "foundation/DurationText.h"
#include "foundation/NumberText.h"
#include "reports/painting/Ink.h"

#include <cmath>

using namespace PaperColor;

namespace {

constexpr QColor TIME_GRID(0xC4, 0xC4, 0xC4);
constexpr double EVENTS_HEIGHT = 3.6;
constexpr double LABEL_LEFT = 2;
constexpr double LABEL_HEIGHT = 2.7;
constexpr int TICKS = 24;
constexpr double ROUNDING = 0.01;

QString shortText(double value)
{
    return value == std::trunc(value) ? formatNumber(value, std::nullopt) : numberText(value);
}

QString elapsedText(qint64 ms)
{
    const QString text = durationWithDays(ms / 1000);
    // Hours of zero are left out: a text such as 0:05:30 becomes 05:30, while one that begins with
    // 10: stays whole.
    return text.startsWith(QLatin1String("0:")) ? text.mid(2) : text;
}

} // namespace

double Plot::xOf(qint64 ms) const
{
    // At least 1 ms, so that an empty span does not divide by zero. Times outside the span are not
    // held back and land beside the box.
    const auto length = static_cast<double>(std::max<qint64>(m_chart.span.endMs - m_chart.span.startMs, 1));
    return m_box.left() + m_box.width() * static_cast<double>(ms - m_chart.span.startMs) / length;
}

double Plot::yOf(double value) const
{
    const auto &[low, high] = m_chart.range;
    // Measured from the bottom, as y grows downwards: in a range from 40 to 100, the value 70 lies
    // at half the height. High and low must differ, or this divides by zero.
    return m_box.bottom() - m_box.height() * (value - low) / (high - low);
}

bool Plot::shows(const Sample &sample) const
{
    // Both limits count as inside. NaN fails the comparisons, so a gap is not shown.
    return shows(sample.ms) && sample.value >= m_chart.range.low && sample.value <= m_chart.range.high;
}

// Splits the box into PLOT_DOTS columns and gives each column at most two points, so peaks survive
// however many samples share it. The run must be in order of time, because only neighbours are
// grouped, and free of NaN, which would upset the search for lowest and highest.
QPolygonF Plot::pointsOf(std::span<const Sample> run) const
{
    const double dotMm = m_box.width() / PLOT_DOTS;
    const auto dotOf = [&](const Sample &sample) {
        return std::floor((xOf(sample.ms) - m_box.left()) / dotMm);
    };
    QPolygonF points;
    const auto add = [&points](QPointF point) {
        const int count = points.size();
        // Of a level stretch only both ends stay: points at x = 1, 2 and 3 with the same y become
        // those at 1 and 3.
        if (count > 1 && points[count - 1].y() == point.y() && points[count - 2].y() == point.y())
            points.back() = point; // still level
        else
            points.append(point);
    };
    for (auto begin = run.begin(); begin != run.end();) {
        const double dot = dotOf(*begin);
        const auto end = std::find_if(std::next(begin), run.end(),
                                      [&](const Sample &sample) { return dotOf(sample) != dot; });
        const auto [lowest, highest] = std::minmax_element(
            begin, end, [](const Sample &a, const Sample &b) { return a.value < b.value; });
        // A level column keeps the true times of its first and last sample, so that a line starts
        // and ends where its data does.
        if (lowest->value == highest->value) {
            add({xOf(begin->ms), yOf(begin->value)});
            if (end - begin > 1)
                add({xOf(std::prev(end)->ms), yOf(begin->value)});
        } else {
            // Upright in the middle, so that no paper shows between neighbours.
            const double x = m_box.left() + (dot + 0.5) * dotMm;
            // Compares positions, not values: whichever extreme came first in time is drawn first.
            // The samples 9, 3, 5 give 9 and then 3, so the line enters and leaves the column
            // without needless crossings.
            add({x, yOf(std::min(lowest, highest)->value)});
            add({x, yOf(std::max(lowest, highest)->value)});
        }
        begin = end;
    }
    return points;
}

void Plot::draw(Canvas &canvas, const DateTimeFormatter &formatter) const
{
    drawRestrictedZones(canvas);
    const bool hasTimes = m_chart.timeLabels != TimeLabels::None;
    if (hasTimes)
        drawTimeAxis(canvas, formatter);
    drawGrid(canvas);
    if (hasTimes)
        drawEvents(canvas);
    drawValueAxis(canvas);
    drawAlertLines(canvas);
    for (const ChartSeries &series : m_chart.layers)
        drawSeries(canvas, series);
    drawAlertBars(canvas);
}

void Plot::drawRestrictedZones(Canvas &canvas) const
{
    constexpr QColor FAINT(0x66, 0x66, 0x66);
    constexpr double SPACING = 2;
    for (const RestrictedZoneBand &band : m_chart.restrictedZones) {
        // Cut to the span; a zone that lies wholly outside it gets no positive width and is
        // skipped below.
        const double left = xOf(std::max(band.time.startMs, m_chart.span.startMs));
        const double width = xOf(std::min(band.time.endMs, m_chart.span.endMs)) - left;
        const double height = m_box.height() * band.height;
        if (width <= 0)
            continue;
        // Top and height are fractions of the box, counted from above: 0.25 and 0.5 of 40 mm cover
        // 10 to 30 mm.
        const QRectF zone(left, m_box.top() + m_box.height() * band.top, width, height);
        canvas.hatch(zone, SPACING, {FAINT, 1.5}, Canvas::Hatching::Rising);
        canvas.box(zone, Stroke{FAINT, 2, Qt::DashLine, 10});
    }
}

// Dates stand below the first of the labelled times and below each that another day has.
void Plot::drawTimeAxis(Canvas &canvas, const DateTimeFormatter &formatter) const
{
    constexpr int LABELLED = 4;
    constexpr qint64 MINUTE_MS = 60'000;
    constexpr qint64 HOUR_MS = 60 * MINUTE_MS;
    constexpr double ROW = 3.6;
    const TextStyle style{7};
    const bool isElapsed = m_chart.timeLabels == TimeLabels::Elapsed;
    const double top = m_box.bottom() + (hasEventRow() ? EVENTS_HEIGHT : 0);
    const double spacing = m_box.width() / TICKS;
    // The labels divide the span into 24 / 4 = 6 steps, which are whole minutes only if the length
    // is a multiple of 6 minutes. An hour from 10:00 gives steps of 10 minutes and needs no
    // seconds; 65 minutes give steps of 10:50 and do.
    const qint64 length = m_chart.span.endMs - m_chart.span.startMs;
    // The texts stand at even distances, which need not be whole minutes.
    const bool hasSeconds = length < HOUR_MS || m_chart.span.startMs % MINUTE_MS != 0 ||
                            length % (TICKS / LABELLED * MINUTE_MS) != 0;
    QString lastDate;
    for (int i = 0; i <= TICKS; i += LABELLED) {
        const double x = m_box.left() + i * spacing;
        if (isElapsed) {
            canvas.text(QRectF(x - 17, top + 1, 16, ROW), elapsedText(length * i / TICKS), style,
                        Qt::AlignRight | Qt::AlignVCenter);
            if (i > 0 && i < TICKS)
                canvas.line({x, top}, {x, top + ROW}, {RULE, 1});
            continue;
        }
        // Multiplied before divided, so the last label is exactly the end of the span.
        const QDateTime time = QDateTime::fromMSecsSinceEpoch(m_chart.span.startMs + length * i / TICKS);
        const Qt::Alignment side = (i == 0 ? Qt::AlignLeft : Qt::AlignRight) | Qt::AlignVCenter;
        // Both ends of the span show their seconds regardless of hasSeconds. The first text starts
        // at the plot's edge, the others end at their position.
        if (i == 0 || i == TICKS) {
            canvas.text(QRectF(i == 0 ? x - 1 : x - 17, top + 1, 17, ROW), formatter.formatTime(time), style,
                        side);
        } else {
            canvas.text(QRectF(x - 17, top + 1, 16, ROW),
                        hasSeconds ? formatter.formatTime(time) : formatter.formatTimeNoSeconds(time), style,
                        side);
            canvas.line({x, top}, {x, top + ROW}, {RULE, 1});
        }
        // lastDate starts empty, so the first label has its date. With hourly labels from 22:00,
        // the next date stands below 0:00.
        if (const QString date = formatter.formatDate(time); date != lastDate) {
            canvas.text(QRectF(i == 0 ? x - 0.5 : x - 16.5, top + 4.1, 16, ROW), date, style, side);
            lastDate = date;
        }
    }
}

void Plot::drawGrid(Canvas &canvas) const
{
    constexpr int COLUMNS = 12;
    // Begins at 1, since drawValueAxis draws the left edge.
    for (int i = 1; i <= COLUMNS; ++i) {
        const double x = m_box.left() + m_box.width() * i / COLUMNS;
        canvas.line({x, m_box.top()}, {x, m_box.bottom()}, {TIME_GRID, 1});
    }
    // Stops before the bottom edge, where drawEvents has a line of its own if there is an event
    // row.
    for (int i = 0; i < lineCount() - 1; ++i) {
        const double y = m_box.top() + m_box.height() * i / (lineCount() - 1);
        canvas.line({m_box.left(), y}, {m_box.right(), y}, {GRID, 1});
    }
}

void Plot::drawEvents(Canvas &canvas) const
{
    if (!hasEventRow())
        return;
    const double top = m_box.bottom();
    const double bottom = top + EVENTS_HEIGHT;
    for (const double y : {top, bottom})
        canvas.line({0, y}, {m_box.right(), y}, {GRID, 1});
    // The count is a number of its own and need not equal the signs drawn, which are only those
    // within the span.
    if (m_chart.eventCount)
        canvas.text(QRectF(0, top, 10, EVENTS_HEIGHT),
                    countText(*m_chart.eventCount, QStringLiteral("event")).toUpper(), {5},
                    Qt::AlignRight | Qt::AlignVCenter);
    for (const ChartEvent &event : m_chart.events) {
        if (shows(event.startMs))
            drawEventSign(canvas, {xOf(event.startMs), (top + bottom) / 2}, event.sign);
    }
}

void Plot::drawValueAxis(Canvas &canvas) const
{
    canvas.line(m_box.topLeft(), m_box.bottomLeft(), {RULE, 1});
    for (int line = 0; line < lineCount(); ++line) {
        if (const std::optional<double> middle = middleOfNumber(line))
            canvas.fittedText({LABEL_LEFT, *middle - LABEL_HEIGHT / 2, m_size.numbersWidth, LABEL_HEIGHT},
                              numberAt(line), {8}, Qt::AlignRight | Qt::AlignVCenter);
    }
}

// Where the number of a line stands, or nothing if it gives way to an alert value. The top and
// bottom numbers move inwards by half their height to stay within the box. There must be at least
// two lines, as their distance is a division by last.
std::optional<double> Plot::middleOfNumber(int line) const
{
    constexpr double BESIDE = LABEL_HEIGHT * 0.85;
    const int last = lineCount() - 1;
    const double y = m_box.top() + m_box.height() * line / last;
    double middle = line == 0 ? y + LABEL_HEIGHT / 2 : line == last ? y - LABEL_HEIGHT / 2 : y;
    for (const AlertLine &alert : m_chart.alertLines) {
        if (!alert.showsValue || !shows({m_chart.span.startMs, alert.value}))
            continue;
        const double alertY = yOf(alert.value);
        if (std::abs(alertY - y) < m_box.height() / last / 2 - ROUNDING)
            return std::nullopt;
        // The outer numbers may leave the box again to avoid an alert: with the top at 0 and an
        // alert at 2 mm, the middle goes from 1.35 to 2 - 2.295 = -0.295.
        if (line == 0)
            middle = std::min(middle, alertY - BESIDE);
        else if (line == last)
            middle = std::max(middle, alertY + BESIDE);
    }
    return middle;
}

QString Plot::numberAt(int line) const
{
    // Names replace the numbers from the top down, so there must be one for each line.
    if (!m_chart.rangeNames.isEmpty())
        return m_chart.rangeNames[line];
    const auto &[low, high] = m_chart.range;
    // A range from 50 to 75 on three lines has steps of 12.5. Without decimals in the parameter
    // each number decides for itself: 75 and 50 stay whole, 62.5 gets one decimal. With decimals,
    // a fraction in the low end or in the step gives decimals to them all.
    const double step = (high - low) / (lineCount() - 1);
    const double number = high - step * line;
    // Each stands beside its value. Of a parameter with decimals, all are written alike.
    const bool isWhole = m_chart.decimals < 1 ? roundedTo(number, 1) == roundedTo(number, 0)
                                              : low == std::trunc(low) && step == std::trunc(step);
    return formatNumber(number, isWhole ? std::nullopt : std::optional(std::max(m_chart.decimals, 1)));
}

void Plot::drawAlertLines(Canvas &canvas) const
{
    for (const AlertLine &line : m_chart.alertLines) {
        // The start of the span serves as a time that lies inside, so that only the value is
        // tested.
        if (!shows({m_chart.span.startMs, line.value}))
            continue;
        const double y = yOf(line.value);
        canvas.line({m_box.left(), y}, {m_box.right(), y}, {inkOf(line.color), 2, Qt::DashLine});
        if (line.showsValue)
            canvas.fittedText(
                {line.isValueAtEnd ? m_box.right() + 1 : LABEL_LEFT, y - LABEL_HEIGHT / 2, 7.2, LABEL_HEIGHT},
                shortText(line.value), {8, Face::Regular, inkOf(line.color)},
                (line.isValueAtEnd ? Qt::AlignLeft : Qt::AlignRight) | Qt::AlignVCenter);
    }
}

void Plot::drawSeries(Canvas &canvas, const ChartSeries &series) const
{
    QColor color = QColor::fromRgb(series.color);
    color.setAlphaF(series.opacity);
    constexpr double THINNEST = 2.5; // what is thinner pales beside the grid
    const Stroke stroke{inkOf(color), std::max(series.width, THINNEST),
                        series.mark == ChartMark::Dashes ? Qt::DotLine : Qt::SolidLine};
    // Bands are filled with the plain colour; inkOf is applied only to strokes and markers.
    if (series.mark == ChartMark::Band) {
        drawBands(canvas, series, color);
        return;
    }
    for (const std::span<const Sample> run : series.runs) {
        if (series.mark == ChartMark::Line || series.mark == ChartMark::Dashes) {
            drawLine(canvas, run, stroke);
            continue;
        }
        for (const Sample &sample : run) {
            const double x = xOf(sample.ms);
            // Uprights need only their time in the span, markers their value in the range as well.
            // Lines are not tested at all, because the canvas gets m_box as their frame.
            if (series.mark == ChartMark::Uprights && shows(sample.ms)) {
                canvas.line({x, m_box.top()}, {x, m_box.bottom()}, stroke);
            } else if (series.mark == ChartMark::Markers && shows(sample)) {
                // The width is given in plot dots and becomes mm here; THINNEST does not apply to
                // markers.
                const double size = series.width * m_box.width() / PLOT_DOTS;
                canvas.ellipse({x - size / 2, yOf(sample.value) - size / 2, size, size}, std::nullopt,
                               stroke.color);
            }
        }
    }
}

void Plot::drawLine(Canvas &canvas, std::span<const Sample> run, const Stroke &stroke) const
{
    const std::vector<Sample> line = thinnedRun(run, m_chart.span, PLOT_DOTS);
    // NaN marks a gap, and each stretch between gaps is a polyline of its own: 5, 6, NaN, 7 gives
    // a line from 5 to 6 and a dot at 7, whose single point is doubled to have something to draw.
    const auto isGap = [](const Sample &sample) { return std::isnan(sample.value); };
    for (auto begin = line.begin(); begin != line.end();) {
        begin = std::find_if_not(begin, line.end(), isGap);
        const auto end = std::find_if(begin, line.end(), isGap);
        QPolygonF points = pointsOf({begin, end});
        if (points.size() == 1)
            points += points.front(); // a dot
        canvas.polyline(points, stroke, m_box);
        begin = end;
    }
}

// Those that nobody could tell apart are one: a value that trembles about its limit has thousands.
void Plot::drawBands(Canvas &canvas, const ChartSeries &series, QColor color) const
{
    constexpr double COLUMNS = PLOT_DOTS / 2;
    const double columnMs = static_cast<double>(m_chart.span.endMs - m_chart.span.startMs) / COLUMNS;
    std::vector<Sample> upper;
    std::vector<Sample> lower;
    // Draws what has gathered as one polygon: along the upper edge to the right, then back along
    // the reversed lower edge. Emptying both edges afterwards starts the next group.
    const auto draw = [&] {
        QPolygonF outline = pointsOf(thinnedRun(upper, m_chart.span, COLUMNS));
        const QPolygonF back = pointsOf(thinnedRun(lower, m_chart.span, COLUMNS));
        std::reverse_copy(back.begin(), back.end(), std::back_inserter(outline));
        canvas.polygon(outline, color, m_box);
        upper.clear();
        lower.clear();
    };
    for (size_t i = 0; i < series.runs.size(); ++i) {
        // A run joins the group if it begins no more than one column after the last: at 60 s per
        // column, a gap of 40 s closes and one of 90 s starts a new polygon. Runs must not be
        // empty, and lowerEdge needs an entry for each.
        if (!upper.empty() && static_cast<double>(series.runs[i].front().ms - upper.back().ms) > columnMs)
            draw();
        upper.insert(upper.end(), series.runs[i].begin(), series.runs[i].end());
        lower.insert(lower.end(), series.lowerEdge[i].begin(), series.lowerEdge[i].end());
    }
    // No later run triggers the last group, so it is drawn here.
    draw();
}

void Plot::drawAlertBars(Canvas &canvas) const
{
    const QSizeF bar(1, m_box.height());
    const QSizeF label(2.4, 3.6);
    for (const AlertBar &alert : m_chart.alertBars) {
        if (!shows(alert.ms))
            continue;
        const QColor color = inkOf(alert.color);
        const QPointF middle(xOf(alert.ms), m_box.center().y());
        canvas.box({middle - QPointF(bar.width(), bar.height()) / 2, bar}, std::nullopt, color);
        // The white box interrupts the bar halfway up, so the text stands on paper instead of on
        // its own colour; bar, box and text must keep this order.
        const QRectF box(middle - QPointF(label.width(), label.height()) / 2, label);
        canvas.box(box, std::nullopt, Qt::white);
        canvas.text(box, alert.text, {8, Face::Bold, color}, Qt::AlignCenter);
    }
}
