/*
 * Draws the items that make up the columns of a spot check, one drawCheckItem for each kind. Each
 * takes the item's top left corner and returns a point whose y tells how far down it reaches and,
 * except for a title, whose x tells how far right. Nothing is kept between calls, so a caller
 * places the next item from that point alone. Texts are measured and fitted before they are drawn,
 * since a Canvas does not clip them. Gauges and trends have helpers of their own, which draw the
 * background first and the measured values over it.
 */
#include "reports/painting/CheckColumns.h"

#include "foundation/NumberText.h"
#include "reports/painting/Ink.h"
#include "reports/painting/Ruler.h"

#include <cmath>

using namespace PaperColor;

namespace {

TextStyle styleOf(const TableColumnSpec &spec)
{
    return {spec.textPointSize, spec.textBold ? Face::Bold : Face::Regular, inkOf(spec.textColor)};
}

// Hospitals name quantities as they like: two lines, the second below the box. Returns the height.
double drawWrapped(Canvas &canvas, QPointF corner, const QString &text, const TableColumnSpec &spec)
{
    const TextStyle style = styleOf(spec);
    const double lineSpacing = lineHeight(style).total();
    // Narrower than the column by INDENT, which keeps the text clear of what stands to its right.
    QRectF box(corner, QSizeF(spec.width - INDENT, spec.height));
    for (const QString &line : wrapped(text, style, box.width(), 2)) {
        canvas.text(box, line, style, spec.textAlignment);
        box.translate(0, lineSpacing);
    }
    return box.bottom() - lineSpacing - corner.y();
}

// Gauges

constexpr double SCALE_LEFT = 19;
constexpr double SCALE_WIDTH = 32;
constexpr double SCALE_HEIGHT = 1.8;
constexpr QColor RAIL(0xE4, 0xE4, 0xE4);

void drawGaugeLabel(Canvas &canvas, QPointF corner, double middle, const QString &label)
{
    constexpr double WIDTH = 15;
    constexpr double LINE = 2.4;
    const TextStyle style = fittedWords(label, {6}, WIDTH);
    const QStringList lines = wrapped(label, style, WIDTH, 2);
    // Centres the lines on the scale: one starts 1.2 mm above its middle, two start 2.4 above.
    double y = middle - lines.size() * LINE / 2;
    for (const QString &line : lines) {
        canvas.text(QRectF(corner.x() + INDENT, y, WIDTH, LINE), line, style,
                    Qt::AlignRight | Qt::AlignVCenter);
        y += LINE;
    }
}

void drawHead(Canvas &canvas, QPointF centre, double diameter, const QColor &fill)
{
    canvas.ellipse({centre - QPointF(diameter, diameter) / 2, QSizeF(diameter, diameter)},
                   Stroke{Qt::black, 2}, fill);
}

// From little trust at the left to much at the right.
QPointF drawLevelGauge(Canvas &canvas, QPointF corner, const CheckGauge &item)
{
    // The level is used as an index without a check, so the order must follow the enum and a new
    // level needs a colour here.
    constexpr QColor COLORS[] = {{0xE0, 0x20, 0x20}, {0xF6, 0xBC, 0x45}, {0x2E, 0xB8, 0x4B}}; // by GaugeLevel
    constexpr double LEVELS[] = {0.5, 0.75};
    const QRectF scale(corner + QPointF(SCALE_LEFT, 4.8), QSizeF(SCALE_WIDTH, SCALE_HEIGHT));
    drawGaugeLabel(canvas, corner, scale.center().y(), item.label);
    canvas.box(scale, std::nullopt, RAIL);
    for (const double level : LEVELS) {
        // Levels are values of the gauge, not parts of its width; placeOnGauge turns them into a
        // share of the scale. A share of 0.5 lies 16 mm from its left end.
        const double x = scale.left() + scale.width() * placeOnGauge(*item.gauge, level);
        canvas.line({x, scale.top()}, {x, scale.bottom()}, {RULE, 2, Qt::SolidLine, 0, Qt::FlatCap});
    }
    const double head = placeOnGauge(*item.gauge, gaugeValue(*item.gauge));
    drawHead(canvas, {scale.left() + scale.width() * head, scale.center().y()}, 2,
             COLORS[static_cast<int>(gaugeLevel(*item.gauge))]);
    // The same size whatever was drawn, so gauges below each other keep an even distance.
    return corner + QPointF(53, 6.5);
}

QPointF drawAgreementGauge(Canvas &canvas, QPointF corner, const CheckGauge &item)
{
    constexpr double NUMBER_HEIGHT = 2;
    const GaugeParameter &gauge = *item.gauge;
    const TextStyle small{6};
    const QRectF scale(corner + QPointF(SCALE_LEFT, 7), QSizeF(SCALE_WIDTH, SCALE_HEIGHT));
    // Ticks and head both go through this, so they can be compared by eye on the same scale.
    const auto xOf = [&](double value) { return scale.left() + scale.width() * placeOnGauge(gauge, value); };
    drawGaugeLabel(canvas, corner, scale.center().y(), item.label);
    canvas.box(scale, std::nullopt, RAIL);

    // This gauge is chosen by its lower tick alone, so the upper one has to be checked before
    // either is read.
    if (item.showsLimits && gauge.lowerTick && gauge.upperTick) {
        constexpr double NUMBER_WIDTH = 5;
        const double lower = xOf(*gauge.lowerTick);
        const double upper = xOf(*gauge.upperTick);
        // The bar is 0.7 high in a rail of 1.8, which leaves 0.55 above and below it.
        canvas.box({lower, scale.top() + 0.55, upper - lower, 0.7}, std::nullopt, Qt::black);
        for (const double x : {lower, upper})
            canvas.line({x, scale.top()}, {x, scale.bottom()}, {Qt::black, 2, Qt::SolidLine, 0, Qt::FlatCap});
        const auto drawNumber = [&](double left, const QString &text) {
            canvas.text(QRectF(left, scale.top() - 0.2 - NUMBER_HEIGHT, NUMBER_WIDTH, NUMBER_HEIGHT), text,
                        small, Qt::AlignCenter);
        };
        // The lower number ends at its tick unless that would take it past the left end of the
        // scale. The upper one starts at its tick but moves right to avoid the lower. With the
        // scale starting at 19 and ticks at 21 and 23, the numbers start at 19 and 24.
        const double lowerLeft = std::max(lower - NUMBER_WIDTH, scale.left());
        drawNumber(lowerLeft, gauge.lowerTickLabel);
        drawNumber(std::clamp(upper, lowerLeft + NUMBER_WIDTH, scale.right() + INDENT - NUMBER_WIDTH),
                   gauge.upperTickLabel);
    }
    // Both ends of the scale are written into this one box, aligned to opposite sides. An end that
    // is not set reads 0.
    const QRectF numbers(scale.left(), scale.bottom() + 0.6, scale.width(), NUMBER_HEIGHT);
    canvas.text(numbers, formatNumber(gauge.scaleMin.value_or(0), std::nullopt), small,
                Qt::AlignLeft | Qt::AlignVCenter);
    canvas.text(numbers, formatNumber(gauge.scaleMax.value_or(0), std::nullopt), small,
                Qt::AlignRight | Qt::AlignVCenter);

    // NaN stands in for a missing value, so one test covers both. Without a head the scale and its
    // limits still appear.
    const double value = gauge.firstValue().value_or(qQNaN());
    if (item.showsValue && !gauge.hasInvalidPoints && !std::isnan(value))
        drawHead(canvas, {xOf(value), scale.center().y()}, 2.4, Qt::white);
    return corner + QPointF(53, 11.5);
}

// Trends of a newborn screening

void drawTrend(Canvas &canvas, const QRectF &box, const CheckedTrend &trend, double lowest)
{
    // The top of the plot is fixed, so `lowest` must be below 100. With a lowest of 60, a sample
    // of 80 lies at half the height.
    constexpr double HIGHEST = 100;
    constexpr double ICON = 5;
    const TextStyle small{6};
    const QRectF plot = box.adjusted(ICON + 1, 0, 0, 0);
    canvas.text(box.topLeft(), QString::number(HIGHEST), small);
    canvas.text(box.bottomLeft() + QPointF(0, 1.5), QString::number(lowest), small);
    canvas.picture({box.left(), box.center().y() - ICON / 2, ICON, ICON}, trend.icon);
    // The numbers and the icon are already drawn, so a trend without samples keeps its place and
    // looks empty.
    if (trend.samples.empty())
        return;

    // The first and the last run must each hold a sample, since their ends give the time span.
    const qint64 start = trend.samples.front().front().ms;
    // At least 1 ms, or a trend with a single sample would divide by zero.
    const auto length = static_cast<double>(std::max<qint64>(trend.samples.back().back().ms - start, 1));
    const auto drawLine = [&](std::span<const Sample> run, double dots) {
        QPolygonF points;
        for (const Sample &sample : run)
            points += QPointF(plot.left() + plot.width() * static_cast<double>(sample.ms - start) / length,
                              plot.bottom() - plot.height() * (sample.value - lowest) / (HIGHEST - lowest));
        canvas.polyline(std::move(points), {Qt::black, dots});
    };
    // Each run is a line of its own, so gaps in the measurement stay open. The part within the
    // time of the compared samples is drawn again, thicker; only the first and last of their times
    // matter.
    for (const std::span<const Sample> run : trend.samples) {
        drawLine(run, 1);
        if (!trend.compared.empty())
            drawLine(sampleRange(run, {trend.compared.front().ms, trend.compared.back().ms}), 4);
    }
}

} // namespace

void drawShort(Canvas &canvas, const QRectF &box, const QString &text, const TextStyle &style,
               Qt::Alignment alignment)
{
    constexpr double LEAST_POINTS = 5;
    TextStyle smaller = fitted(text, style, box.width());
    // Shrinks to 5 points at the least, or to the style's own size if that is smaller: 7 points
    // fitted to 4 become 5, while 4 fitted to 3 stay 4. What is still too wide is left to wrapped,
    // with a limit of one line.
    smaller.points = std::max(smaller.points, std::min(style.points, LEAST_POINTS));
    canvas.text(box, wrapped(text, smaller, box.width(), 1).constFirst(), smaller, alignment);
}

QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckTitle &title)
{
    canvas.text(corner + QPointF(INDENT, 3), title.text.toUpper(), {7, Face::Regular, inkOf(GREY)});
    // This is the title's base line, so the next item begins directly below the letters, at the
    // same left edge.
    return corner + QPointF(0, 3);
}

QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckCells &row)
{
    double x = corner.x();
    double height = 0;
    double deepest = 0;
    // The deepest descent of all columns sets the common base line. If one column needs 0.8 mm
    // below it and another 0.5, the box of the second is raised by 0.3.
    for (const TableColumnSpec &spec : row.columns)
        deepest = std::max(deepest, lineHeight(styleOf(spec)).below);
    for (int i = 0; i < row.cells.size(); ++i) {
        // Cells beyond the last column reuse its measures, so a row with cells needs at least one
        // column.
        const TableColumnSpec &spec = row.columns[std::min<size_t>(i, row.columns.size() - 1)];
        TextStyle style = styleOf(spec);
        // The row's colour replaces the one in the column's spec; size and weight stay.
        style.color = inkOf(row.color);
        // Small and large letters stand on one line.
        const double bottom = corner.y() + spec.height - (deepest - lineHeight(style).below);
        drawShort(canvas, {x + INDENT, bottom - spec.height, spec.width - INDENT, spec.height}, row.cells[i],
                  style, spec.textAlignment);
        if (i > 0)
            canvas.line({x, corner.y() + 1}, {x, corner.y() + spec.height}, DASHED);
        x += spec.width;
        height = std::max(height, spec.height);
    }
    if (row.hasLineBelow) {
        const double y = corner.y() + height + 1;
        canvas.line({corner.x() + INDENT, y}, {x - 1, y}, {GREY, 2, Qt::DashLine});
        height += 2;
    }
    return {x, corner.y() + height};
}

QPointF drawCheckItem(Canvas &canvas, QPointF corner, const LabelledValue &item)
{
    constexpr double ICON = 5.4;
    constexpr double RING = 4;
    const double left = corner.x() + INDENT;
    // Depends on the label's width and the icon, not on the value, so a wide value does not push
    // the next column away.
    const double right = left + item.labelStyle.width + (item.icon ? ICON + INDENT : 0);
    double x = left;
    double y = corner.y();
    if (item.icon) {
        canvas.picture({x, y + 1.8, ICON, ICON}, *item.icon);
        x += ICON + INDENT;
    }
    y += drawWrapped(canvas, {x, y}, item.label, item.labelStyle);
    // A known risk draws its ring even around an empty value. Without a known risk, an empty value
    // takes no height.
    if (item.risk != EwsRiskEnum::UNKNOWN) {
        const QRectF ring(x, y + 1, RING, RING);
        const QColor color = inkOf(QRgb(getRiskColorByValue(static_cast<qint64>(item.risk))));
        canvas.ellipse(ring, Stroke{color, 4});
        drawShort(canvas, ring.adjusted(0.5, 0, -0.5, 0), item.value, styleOf(item.valueStyle),
                  Qt::AlignCenter);
        // The ring with 1 mm above and below it.
        y += RING + 2;
    } else if (!item.value.isEmpty()) {
        y += drawWrapped(canvas, {x, y}, item.value, item.valueStyle);
    }
    if (item.hasLineBelow)
        canvas.line({left, y + 0.5}, {right - INDENT, y + 0.5}, DASHED);
    return {right, y + 1};
}

QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckGauge &item)
{
    // Only agreement gauges are expected to have a lower tick; it alone decides which drawing is
    // used.
    return item.gauge->lowerTick ? drawAgreementGauge(canvas, corner, item)
                                 : drawLevelGauge(canvas, corner, item);
}

QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckedPlace &place)
{
    constexpr double HEIGHT = 9;
    const QPointF frame = corner + QPointF(1, 3);
    canvas.picture({frame, QSizeF(HEIGHT, HEIGHT)}, place.icon);

    const TextStyle small{6};
    const QStringList lines = wrapped(place.description, fittedWords(place.description, small, 11), 11, 3);
    // Half of the 2.5 mm line height for each line, which centres the description on the icon:
    // three lines start 3.75 above its middle.
    double y = frame.y() + HEIGHT / 2 - lines.size() * 1.25;
    for (const QString &line : lines) {
        drawShort(canvas, {frame.x() + 10, y, 11, 2.5}, line, small, Qt::AlignLeft | Qt::AlignVCenter);
        y += 2.5;
    }

    constexpr double VALUE = 6;
    constexpr std::pair<double, double> FIGURES[] = {{21.5, 8.5}, {37, 3.8}}; // where, and how wide the label
    // There are places for two figures; further ones are not drawn.
    for (size_t i = 0; i < std::min(place.figures.size(), std::size(FIGURES)); ++i) {
        const auto &[value, label, color] = place.figures[i];
        const double x = frame.x() + FIGURES[i].first;
        drawShort(canvas, {x, frame.y(), VALUE, HEIGHT}, value, {7, Face::Bold, color},
                  Qt::AlignRight | Qt::AlignVCenter);
        drawShort(canvas, {x + VALUE + 0.7, frame.y(), FIGURES[i].second, HEIGHT}, label,
                  {7, Face::Regular, color}, Qt::AlignLeft | Qt::AlignVCenter);
    }
    return corner + QPointF(49, 12);
}

QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckedTrends &trends)
{
    // The plots are 14 high with 4 between them, so the lower one ends 36 below the corner and the
    // item 38.5. The dashed line lies in the middle of that gap. Both use the same lowest value,
    // which keeps their heights comparable.
    const QRectF upper(corner + QPointF(INDENT, 4), QSizeF(45, 14));
    const QRectF lower = upper.translated(0, upper.height() + 4);
    drawTrend(canvas, upper, trends.upper, trends.lowest);
    drawTrend(canvas, lower, trends.lower, trends.lowest);
    canvas.line(upper.bottomLeft() + QPointF(5, 2), upper.bottomRight() + QPointF(0, 2), DASHED);
    return lower.bottomRight() + QPointF(INDENT, 2.5);
}
