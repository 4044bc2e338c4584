/*
 * Draws histograms and places them on the pages of a report. A Histogram gets its grid and amounts
 * first, then its bars, then either the bars' own labels or a row of numbers; bars and numbers
 * each build a Scale from the same chart, so they agree on where a value lies. A SensorHistogram
 * shares the grid and the heights of bars, but groups its bars by range. The public functions
 * choose the places and draw inside callbacks of keepWhole() or layTableGroup(), where the
 * position on the page is read only after moving down.
 */
#include "reports/painting/Histograms.h"

#include "foundation/DurationText.h"
#include "foundation/NumberText.h"
#include "reports/painting/Ink.h"
#include "reports/painting/Ruler.h"
#include "reports/painting/TextBlocks.h"

#include <cmath>

using namespace PaperColor;

namespace {

constexpr double WIDTH = 68;
constexpr double HEIGHT = 46.8;
constexpr double TITLE_HEIGHT = 7.2;
constexpr double CHART_HEIGHT = 34.2;
constexpr double AXIS_WIDTH = 11.34;
const TextStyle LABEL{8};

QString amountText(double amount, bool isTime)
{
    if (isTime)
        return durationOnClock(std::llround(amount));
    return amount == std::trunc(amount) ? formatNumber(amount, std::nullopt) : formatNumber(amount);
}

// The share of the highest amount, in mm: 30 of 120 gives 0.25 * 34.2 = 8.55 mm. Larger amounts
// end at the chart's top, and a highest amount of 0 gives no height instead of a division by zero.
double heightOf(double amount, double highest)
{
    return highest > 0 ? std::clamp(amount / highest, 0.0, 1.0) * CHART_HEIGHT : 0;
}

// With the amounts at its left. An empty chart has but its lower end.
void drawAmounts(Canvas &canvas, const QRectF &chart, double highest, bool hasTimes)
{
    constexpr int STEPS = 5;
    constexpr double TEXT_HEIGHT = 2.2;
    const QString longest = amountText(highest, hasTimes);
    // One size of letters for all amounts, fitted to the topmost.
    const TextStyle style = fitted(longest, LABEL, AXIS_WIDTH - 0.3);
    for (int i = 0; i <= STEPS; ++i) {
        const double y = chart.top() + chart.height() * i / STEPS;
        if (i < STEPS)
            canvas.line({chart.left(), y}, {chart.right(), y}, {GRID, 1});
        if (i < STEPS && highest <= 0)
            continue;
        // The top amount hangs below its line, the lowest stands on its line and the others are
        // centred, so that none reaches beyond the chart.
        const double raised = i == 0 ? 0 : i == STEPS ? TEXT_HEIGHT : TEXT_HEIGHT / 2;
        canvas.text(QRectF(chart.left() - AXIS_WIDTH, y - raised, AXIS_WIDTH - 0.3, TEXT_HEIGHT),
                    amountText(highest * (STEPS - i) / STEPS, hasTimes), style,
                    Qt::AlignRight | Qt::AlignVCenter);
    }
    canvas.line(chart.topLeft(), chart.bottomLeft(), {SOFT_RULE, 1});
}

// Across a chart, for the bars and for the numbers below them.
class Scale {
public:
    // A whole value v takes the space from v to v + 1, so the end lies one beyond the range: 40 to
    // 99 ends at 100, and 56.66 mm / 60 gives 0.944 mm per value. The end must lie above the low
    // value, or the division fails.
    Scale(const QRectF &chart, const Histogram &histogram)
        : m_left(chart.left()), m_low(histogram.range.low),
          m_end(histogram.range.high + (histogram.decimals == 0 ? 1 : 0))
    {
        for (const HistogramBar &bar : histogram.bars) // of values with decimals the last may reach further
            m_end = std::max(m_end, bar.values.high);
        m_mmPerValue = chart.width() / (m_end - m_low);
    }

    double xOf(double value) const
    {
        // Clamped, so a bar that reaches out of the range is cut at the edge, and one wholly
        // outside gets a width of 0.
        return m_left + (std::clamp(value, m_low, m_end) - m_low) * m_mmPerValue;
    }
    double low() const { return m_low; }
    double end() const { return m_end; }
    // A round one that is at least so wide.
    double step(double widthMm) const
    {
        // The result is 1, 2, 5 or 10 times a power of ten. At 0.944 mm per value, 7 mm need at
        // least 7.4 values; the power is 1, the factors up to 5 are too small, and the step
        // becomes 10.
        const double least = widthMm / m_mmPerValue;
        const double power = std::pow(10, std::floor(std::log10(least)));
        for (const double factor : {1., 2., 5.}) {
            if (factor * power >= least)
                return factor * power;
        }
        return 10 * power;
    }

private:
    const double m_left;
    const double m_low;
    double m_end;
    double m_mmPerValue;
};

// A whole value stands below the middle of its bar, others where they lie.
void drawValues(Canvas &canvas, const QRectF &chart, const Histogram &histogram)
{
    constexpr double WIDTH_OF_NUMBER = 7;
    constexpr double TEXT_HEIGHT = 3.6;
    const Scale scale(chart, histogram);
    const bool isWhole = histogram.decimals == 0;
    // Steps below 1 make no sense for whole values, nor steps below 0.1 for others, as the numbers
    // have one decimal at most.
    const double step = std::max(scale.step(WIDTH_OF_NUMBER), isWhole ? 1 : 0.1);
    const double beside = isWhole ? 0.5 : 0;
    // Starts at the first multiple of the step that is not below the low value. For whole values
    // from 40 to 99 in steps of 10 the numbers are 40 to 90, since 100 + 0.5 lies beyond the end,
    // 100.
    for (int i = static_cast<int>(std::ceil(scale.low() / step)); i * step + beside <= scale.end(); ++i) {
        const double middle = scale.xOf(i * step + beside);
        canvas.text(QRectF(middle - WIDTH_OF_NUMBER / 2, chart.bottom(), WIDTH_OF_NUMBER, TEXT_HEIGHT),
                    formatNumber(i * step, step < 1 ? std::optional(1) : std::nullopt), LABEL,
                    Qt::AlignHCenter | Qt::AlignBottom);
    }
    canvas.fittedText({chart.left() - AXIS_WIDTH, chart.bottom(), AXIS_WIDTH - 3, TEXT_HEIGHT},
                      histogram.unit, LABEL, Qt::AlignRight | Qt::AlignBottom);
}

void drawBar(Canvas &canvas, const QRectF &bar, const Histogram &histogram)
{
    constexpr double FRAME = 6 * MM_PER_DOT;
    constexpr double LEAST_FRAMED = 1;
    const QColor color = inkOf(histogram.color);
    // The gap at the right is a tenth of the bar but at least 4 dots, and never more than half the
    // bar: one 10 mm wide loses 1 mm.
    if (histogram.isFilled) {
        // Narrow bars stay visible.
        const double gap = std::min(std::max(4 * MM_PER_DOT, bar.width() / 10), bar.width() / 2);
        canvas.box(bar.adjusted(0, 0, -gap, 0), std::nullopt, color);
        return;
    }
    // A frame is a full box with a smaller white one on top, which also hides the grid inside. Low
    // bars stay solid, as the frame's edges would leave hardly anything between them.
    canvas.box(bar, std::nullopt, color);
    if (bar.height() > LEAST_FRAMED)
        canvas.box(bar.adjusted(FRAME, FRAME, -FRAME, -FRAME), std::nullopt, Qt::white);
}

void drawBars(Canvas &canvas, const QRectF &chart, const Histogram &histogram)
{
    const Scale scale(chart, histogram);
    for (const HistogramBar &bar : histogram.bars) {
        const double left = scale.xOf(bar.values.low);
        const double width = scale.xOf(bar.values.high) - left;
        const double height = heightOf(bar.amount, histogram.highest);
        if (width > 0 && height > 0)
            drawBar(canvas, {left, chart.bottom() - height, width, height}, histogram);

        // Labels are drawn for bars without any height, too.
        double y = chart.bottom() + 0.3;
        for (const QString &line : bar.label.split(QLatin1Char('\n'))) {
            canvas.fittedText({left, y, chart.width() * 0.3, 3.3}, line, LABEL, Qt::AlignLeft | Qt::AlignTop);
            y += 3.3;
        }
    }
}

// Returns its lower edge.
double drawHistogram(Canvas &canvas, QPointF corner, const Histogram &histogram)
{
    const QRectF chart(corner + QPointF(AXIS_WIDTH, TITLE_HEIGHT), QSizeF(WIDTH - AXIS_WIDTH, CHART_HEIGHT));
    canvas.fittedText({corner.x() + 2, corner.y(), WIDTH - 4, TITLE_HEIGHT}, histogram.title,
                      {9, Face::Bold, inkOf(histogram.color)}, Qt::AlignLeft | Qt::AlignTop);
    // The order matters: bars cover the grid, and the rule at the lower end is drawn last, over
    // the feet of the bars.
    drawAmounts(canvas, chart, histogram.highest, histogram.hasTimes);
    drawBars(canvas, chart, histogram);
    // A single labelled bar is enough to drop the numbers of the whole chart.
    const bool hasLabels = std::any_of(histogram.bars.begin(), histogram.bars.end(),
                                       [](const HistogramBar &bar) { return !bar.label.isEmpty(); });
    if (!hasLabels)
        drawValues(canvas, chart, histogram);
    canvas.line({corner.x() + 5.6, chart.bottom()}, chart.bottomRight(), {SOFT_RULE, 1});
    // The 2.5 mm make room for a second line of labels: 0.3 + 2 * 3.3 = 6.9 mm below the chart,
    // where HEIGHT alone leaves 5.4.
    return corner.y() + HEIGHT + (hasLabels ? 2.5 : 0);
}

// As many in a row as there are places; rows stay whole.
void layRows(ReportPages &pages, const std::vector<Histogram> &histograms, const std::vector<double> &places,
             double topMargin)
{
    // There must be at least one place, or the loop would not advance. Five histograms on two
    // places make rows of 2, 2 and 1; the lowest edge in a row decides where the next begins.
    for (size_t first = 0; first < histograms.size(); first += places.size()) {
        pages.keepWhole([&](bool onNewPage) {
            pages.moveDown(onNewPage ? 2 : topMargin);
            double bottom = 0;
            for (size_t i = 0; i < places.size() && first + i < histograms.size(); ++i)
                bottom =
                    std::max(bottom, drawHistogram(pages, {places[i], pages.y()}, histograms[first + i]));
            pages.moveTo(0, bottom);
        });
    }
}

// Upwards along the bar: above it, or on it where there is no room above.
void drawAlong(Canvas &canvas, const QRectF &bar, double chartTop, const QString &text)
{
    constexpr double AIR = 0.5;
    TextStyle style = LABEL;
    // First the letters shrink until the line is at most 1 mm wider than the bar, but not below 3
    // points; then they are fitted to the chart's height.
    while (style.points > 3 && lineHeight(style).total() > bar.width() + 1)
        style.points -= 0.5;
    style = fitted(text, style, CHART_HEIGHT - 2 * AIR);
    // A text 8 mm long needs 9 mm with the air at both ends, so it stands above bars up to 25.2 mm
    // high. On higher ones it starts at the foot, in white on black.
    const bool fitsAbove = bar.top() - AIR - textWidth(text, style) >= chartTop + AIR;
    style.color = fitsAbove ? Qt::black : Qt::white;
    const LineHeight height = lineHeight(style);
    // Turned by -90 degrees, the letters rise to the left of the base line, so it is moved right
    // of the bar's middle to centre them.
    const double baseLine = bar.center().x() + (height.above - height.below) / 2;
    canvas.text(QPointF(baseLine, (fitsAbove ? bar.top() : bar.bottom()) - AIR), text, style, -90);
}

void drawHistogram(Canvas &canvas, double top, const SensorHistogram &histogram)
{
    constexpr double CHART_LEFT = 15.34;
    constexpr double WIDEST_BAR = 4;
    constexpr double BETWEEN_BARS = 0.5;
    constexpr double BETWEEN_RANGES = 2;
    const QRectF chart(CHART_LEFT, top + TITLE_HEIGHT, PAGE_WIDTH - CHART_LEFT, CHART_HEIGHT);
    canvas.fittedText({0, top, PAGE_WIDTH, TITLE_HEIGHT}, histogram.title, {9, Face::Bold},
                      Qt::AlignLeft | Qt::AlignTop);
    drawAmounts(canvas, chart, histogram.highest, histogram.hasTimes);

    const int ranges = static_cast<int>(histogram.ranges.size());
    const int sensors = static_cast<int>(histogram.sensors.size());
    const double rangeWidth = chart.width() / ranges;
    // Bars share what BETWEEN_RANGES leaves: 8 sensors in a range 30 mm wide get 28 / 8 = 3.5 mm
    // each. The max() avoids a division by zero without sensors.
    const double barWidth = std::min(WIDEST_BAR, (rangeWidth - BETWEEN_RANGES) / std::max(sensors, 1));
    for (int i = 0; i < ranges; ++i) {
        const auto &[low, high] = histogram.ranges[i];
        const QRectF place(chart.left() + i * rangeWidth, chart.bottom() + 0.3, rangeWidth, 3.6);
        // So 50 to 60 and 60 to 70 read as "50-59" and "60-70".
        const double last = i + 1 < ranges ? high - 1 : high; // the next range begins with its lower end
        canvas.fittedText(place, amountText(low, false) + QLatin1Char('-') + amountText(last, false), LABEL,
                          Qt::AlignHCenter | Qt::AlignTop);

        double left = place.center().x() - barWidth * sensors / 2;
        for (const SensorHistogram::Sensor &sensor : histogram.sensors) {
            for (const HistogramBar &bar : sensor.bars) {
                const double height = heightOf(bar.amount, histogram.highest);
                // A bar must lie wholly within the range; one that crosses its edge is not drawn
                // here.
                if (bar.values.low < low || bar.values.high > high || height <= 0)
                    continue;
                const QRectF box(left, chart.bottom() - height, barWidth - BETWEEN_BARS, height);
                canvas.box(box, std::nullopt, Qt::black);
                drawAlong(canvas, box, chart.top(), sensor.label);
            }
            // Also moves on when the sensor has no bar here, so that each sensor keeps its place
            // in every range.
            left += barWidth;
        }
    }
    canvas.line({CHART_LEFT - 5.7, chart.bottom()}, chart.bottomRight(), {SOFT_RULE, 3});
}

} // namespace

QString histogramTitle(const QString &podLabel, const QString &sensorLabel, const QString &paramLabel)
{
    return podLabel.isEmpty() || sensorLabel.isEmpty()
               ? paramLabel
               : QStringLiteral("%1-%2 %3").arg(podLabel, sensorLabel, paramLabel);
}

QString shortSensorLabel(const QString &podLabel, const QString &sensorLabel, const QString &paramLabel)
{
    if (podLabel.isEmpty() || sensorLabel.isEmpty())
        return paramLabel;
    // Works on copies, since replace() changes the string itself. Labels without these words stay
    // as they are.
    return QString(podLabel).replace(QLatin1String("Pod "), QLatin1String("P")) +
           QString(sensorLabel).replace(QLatin1String("Sensor "), QLatin1String("S"));
}

void layHistograms(ReportPages &pages, const std::vector<Histogram> &histograms)
{
    constexpr double MARGIN = 15;
    layRows(pages, histograms, {MARGIN, PAGE_WIDTH - MARGIN - WIDTH}, 6);
}

void layHistogramRow(ReportPages &pages, const std::vector<Histogram> &histograms)
{
    layRows(pages, histograms, {0, WIDTH, 2 * WIDTH}, 3); // below the date of a chart above
}

void layHistogramWithTables(ReportPages &pages, const Histogram &histogram, const TableGroup &tables)
{
    constexpr double TABLES_HIGHER = 3.6; // so that their headers stand beside the title
    layTableGroup(pages, tables, [&] {
        if (pages.isFresh()) {
            pages.moveDown(2);
        } else {
            pages.moveDown(1);
            laySeparator(pages);
        }
        const QPointF corner = pages.cursor();
        const double bottom = drawHistogram(pages, corner, histogram);
        // Leaves the cursor to the right of the histogram for the tables; its lower edge is
        // returned separately.
        pages.moveTo(corner.x() + WIDTH, corner.y() - TABLES_HIGHER);
        return bottom;
    });
}

void layHistogram(ReportPages &pages, const SensorHistogram &histogram)
{
    // The width of a range is the chart's width divided by their number, which must not be 0.
    if (histogram.ranges.empty())
        return;
    pages.keepWhole([&](bool) {
        pages.moveDown(2);
        drawHistogram(pages, pages.y(), histogram);
        pages.moveTo(0, pages.y() + HEIGHT);
    });
}
