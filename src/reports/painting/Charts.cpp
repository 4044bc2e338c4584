/*
 * Lays charts below each other, each with a header of figures, and prepares the texts, ranges and
 * series they show. layCharts hands keepWhole a callback for each chart, which draws the interval
 * line if there is one, then the header, then the plot. Each step starts at the cursor of
 * ReportPages and moves it down, so their order matters. The header's variant selects a
 * drawHeader, and the items of a row select a drawItem, which passes on the x where the next item
 * starts. Lengths are in mm.
 */
#include "reports/painting/Charts.h"

#include "foundation/NumberText.h"
#include "reports/painting/Ink.h"
#include "reports/painting/Plot.h"
#include "reports/painting/Ruler.h"

#include <cmath>

using namespace PaperColor;

namespace {

// The diameter, and also the height in which the labels of a row are centred beside the circles.
constexpr double CIRCLE = 8.2;

double captionHeight(bool small)
{
    return small ? 2 : 2.5;
}

void drawCaption(Canvas &canvas, const QRectF &figure, const QString &caption, bool small)
{
    // The caption may be 12 mm wide below a circle of 8.2, so it can stick out by 1.9 on either
    // side.
    canvas.fittedText({figure.center().x() - 6, figure.bottom(), 12, captionHeight(small)}, caption,
                      {small ? 5.0 : 6.0}, Qt::AlignHCenter | Qt::AlignBottom); // too small for a colour
}

void drawFigures(Canvas &canvas, QPointF corner, const ParamFigures &param, bool small)
{
    const QColor color = inkOf(param.color);
    for (const CircledFigure &figure : param.figures) {
        const QRectF circle(corner, QSizeF(CIRCLE, CIRCLE));
        canvas.ellipse(circle, Stroke{color, 2});
        canvas.fittedText(circle.adjusted(0.7, 0, -0.7, 0), figure.value, {10, Face::Regular, color},
                          Qt::AlignCenter);
        drawCaption(canvas, circle, figure.caption.toUpper(), small);
        // The corner is a copy, so the caller's point stays put. The gap includes the caption
        // height and is therefore narrower for small captions.
        corner.rx() += CIRCLE + captionHeight(small) + INDENT;
    }
}

// In the middle of the box. A long one has several lines; what follows a line break is smaller.
void drawLabel(Canvas &canvas, const QRectF &box, const QString &label, TextStyle style)
{
    constexpr double SMALL = 8;
    std::vector<std::pair<QString, TextStyle>> lines;
    double height = 0;
    // Each part first shrinks to fit on one line. If that takes it below 8 points, it goes back to
    // 8, is fitted by its words and may wrap into as many as three lines. Parts after the first
    // line break start at 8 points.
    for (const QString &part : label.split(QLatin1Char('\n'))) {
        TextStyle partStyle = fitted(part, style, box.width());
        if (partStyle.points < SMALL) {
            partStyle.points = SMALL;
            partStyle = fittedWords(part, partStyle, box.width());
        }
        for (const QString &line : wrapped(part, partStyle, box.width(), 3)) {
            lines.emplace_back(line, partStyle);
            height += lineHeight(partStyle).total();
        }
        style.points = SMALL;
    }
    // The heights had to be summed first, as the block is centred as a whole. One taller than the
    // box sticks out equally above and below.
    double y = box.center().y() - height / 2;
    for (const auto &[line, lineStyle] : lines) {
        canvas.text(QPointF(box.left(), y + lineHeight(lineStyle).above), line, lineStyle);
        y += lineHeight(lineStyle).total();
    }
}

// Each draws an item of a row and returns where the next begins.
double drawItem(Canvas &canvas, const ParamFigures &param, QPointF corner, const FiguresRow &row)
{
    constexpr double CIRCLES_WIDTH = 36;
    const double circles = corner.x() + row.labelWidth + 4;
    drawLabel(canvas, {corner, QSizeF(row.labelWidth + 1.5, CIRCLE)}, param.label,
              {11, Face::Regular, inkOf(param.color)});
    drawFigures(canvas, {circles, corner.y()}, param, row.spacing == FiguresRow::Spacing::Tight);
    // A fixed width however many circles were drawn, so that items in rows with the same
    // labelWidth stand below each other.
    return circles + CIRCLES_WIDTH;
}

double drawItem(Canvas &canvas, const PlainFigure &figure, QPointF corner, const FiguresRow &row)
{
    constexpr double LABEL_WIDTH = 15;
    constexpr double WIDTH = 10;
    const QColor color = inkOf(figure.color);
    const QRectF value(corner + QPointF(LABEL_WIDTH, 0), QSizeF(WIDTH, CIRCLE));
    drawLabel(canvas, {corner, QSizeF(LABEL_WIDTH - 1, CIRCLE)}, figure.label, {11, Face::Regular, color});
    canvas.fittedText(value, figure.value, {10, Face::Regular, color}, Qt::AlignCenter);
    drawCaption(canvas, value, figure.unit, row.spacing == FiguresRow::Spacing::Tight);
    return value.right() + 1;
}

double drawItem(Canvas &canvas, const StackedFigures &stack, QPointF corner, const FiguresRow &)
{
    constexpr double LABEL_WIDTH = 34;
    constexpr double COLUMN = 11;
    constexpr double WIDTH = 8;
    // Colours are either absent, and all is black, or there must be one for each value of the
    // longest column: the index is not checked. The label takes the first.
    const auto colorOf = [&](int i) {
        return stack.colors.empty() ? QColor(Qt::black) : inkOf(stack.colors[i]);
    };
    drawLabel(canvas, {corner, QSizeF(LABEL_WIDTH - 1, CIRCLE)}, stack.label,
              {11, Face::Regular, colorOf(0)});
    double x = corner.x() + LABEL_WIDTH;
    for (const StackedFigures::Column &column : stack.columns) {
        // The values share the height with one more slot, left for the caption. Two values get 4.2
        // mm each and the caption starts at 8.4; a single value gets 6.3.
        const double height = 12.6 / (column.values.size() + 1);
        double y = corner.y();
        for (int i = 0; i < column.values.size(); ++i) {
            // The line between two values has the colour of the upper one.
            if (i > 0)
                canvas.line({x, y}, {x + WIDTH, y}, {colorOf(i - 1), 2});
            canvas.fittedText({x, y, WIDTH, height}, column.values[i], {11, Face::Regular, colorOf(i)},
                              Qt::AlignRight | Qt::AlignVCenter);
            y += height;
        }
        canvas.fittedText({x - 1, y, WIDTH + 2, 2.5}, column.caption.toUpper(), {6},
                          Qt::AlignHCenter | Qt::AlignTop);
        x += COLUMN;
    }
    return x;
}

// mm below the row's begin.
struct RowPlaces {
    double titleBaseLine;
    double circles;
    double end;
    // How far a row without a title is pulled up, to close the gap the title would have filled.
    double lessWithoutTitle;
};

RowPlaces placesOf(FiguresRow::Spacing spacing)
{
    switch (spacing) {
    case FiguresRow::Spacing::Wide:
        return {12.2, 18, 31.6, 10};
    case FiguresRow::Spacing::Close:
        return {4.2, 7, 19.6, 4};
    case FiguresRow::Spacing::Tight:
        return {4.2, 5, 15.6, 2};
    }
    // Only a spacing without a case above gets here, and would have all its places at 0.
    return {};
}

// The last parameter is not used; it lets layCharts call both headers in the same way.
void drawHeader(ReportPages &pages, const FiguresRow &row, const EventLegend &legend, bool)
{
    const RowPlaces places = placesOf(row.spacing);
    const TextStyle bold{10, Face::Bold};
    const bool isTitled = !row.title.isEmpty();
    if (legend.empty())
        pages.moveDown(isTitled ? 0.5 : 0);
    else
        pages.moveDown((row.spacing == FiguresRow::Spacing::Tight ? 0 : 4) + (isTitled ? 0 : 3));
    // May lie above the cursor. An untitled Close row without a legend at y = 50 has its top at
    // 46, its circles at 53 and its end at 65.6.
    const double top = pages.y() - (isTitled ? 0 : places.lessWithoutTitle);
    const double firstLine = isTitled ? top + places.titleBaseLine : top + places.circles - 2;
    pages.text(QPointF(INDENT, firstLine), row.title, bold);
    // What drawLegend returns is added to the places of the circles and of the row's end, so a
    // legend that needs more height pushes both down.
    const double more = drawLegend(pages, legend, INDENT + textWidth(row.title, bold) + 4, firstLine);

    double x = INDENT;
    for (const auto &item : row.items)
        x = std::visit(
            [&](const auto &known) {
                return drawItem(pages, known, {x, top + places.circles + more}, row);
            },
            item);
    pages.moveTo(0, top + places.end + more);
}

void drawHeader(ReportPages &pages, const ParamFigures &param, const EventLegend &legend, bool beginsInterval)
{
    constexpr double HEIGHT = 12.6;
    constexpr double FIGURES_LEFT = 36;
    if (beginsInterval)
        pages.moveDown(2);
    // Label, figures and legend are all placed from this one top; the cursor moves only after
    // them.
    const double top = pages.y();
    drawLabel(pages, {INDENT, top, FIGURES_LEFT - 2 * INDENT, HEIGHT}, param.label,
              {12, Face::Bold, inkOf(param.color)});
    drawFigures(pages, {FIGURES_LEFT, top + 2.3}, param, false);
    drawLegend(pages, legend, FIGURES_LEFT + static_cast<double>(param.figures.size()) * 12.7 + 2, top + 4);
    pages.moveDown(HEIGHT + 1);
}

// What a chart wants to find below the cursor, where that is more than it takes.
double neededRoom(const ReportChart &chart, bool isFirst)
{
    // Tested first, since a chart that begins an interval asks for this room whichever header it
    // has.
    if (chart.beginsInterval)
        return 54 + CONTENT_END - LAST_SECTION_END;
    if (std::holds_alternative<ParamFigures>(chart.header))
        return isFirst ? 56 : 54;
    return 0;
}

} // namespace

QString valueText(std::optional<double> value, int decimals)
{
    if (!value || std::isnan(*value))
        return DASHES;
    // With 0 decimals or fewer, formatNumber gets no fixed count and decides for itself.
    return formatNumber(*value, decimals > 0 ? std::optional(decimals) : std::nullopt);
}

QString labelWithUnit(const QString &label, const QString &unit)
{
    return unit.isEmpty() ? label : QStringLiteral("%1 (%2)").arg(label, unit);
}

ValueRange commonRange(const std::vector<ValueRange> &ranges)
{
    if (ranges.empty())
        return {};
    // The low end starts at the first range, the high end at 0. Ranges 90 to 100 and 85 to 98 give
    // 85 to 100, but -8 to -3 alone gives -8 to 0.
    ValueRange common{ranges.front().low, 0};
    for (const ValueRange &range : ranges)
        common = {std::min(common.low, range.low), std::max(common.high, range.high)};
    return common;
}

std::vector<CircledFigure> highestLowestMean(double highest, double lowest, double mean, int decimals,
                                             const QString &prefix)
{
    return {{prefix + QStringLiteral("HIGHEST"), valueText(highest, decimals)},
            {prefix + QStringLiteral("LOWEST"), valueText(lowest, decimals)},
            {prefix + QStringLiteral("MEAN"), valueText(mean, decimals)}};
}

ChartSeriesList spotMeasurements(const SampleRuns &samples, quint32 color)
{
    // All runs become one without the NaN samples, so the line crosses the gaps between them.
    std::vector<Sample> valid;
    for (const std::span<const Sample> run : samples)
        std::copy_if(run.begin(), run.end(), std::back_inserter(valid),
                     [](const Sample &sample) { return !std::isnan(sample.value); });
    ChartSeries line{.mark = ChartMark::Dashes, .color = color, .width = 3};
    line.setOwnRuns({std::move(valid)});
    // Copied only after setOwnRuns, so that the dots have the same samples. They come second in
    // the list because layers are drawn from the lowest, and so lie on top of the line.
    ChartSeries dots = line;
    dots.mark = ChartMark::Markers;
    dots.width = 12;
    return {line, dots};
}

void layFigures(ReportPages &pages, const FiguresRow &row)
{
    pages.keepWhole([&](bool) { drawHeader(pages, row, {}, false); });
}

void layInterval(ReportPages &pages, TimeRange span)
{
    constexpr double GAP = 2;
    const TextStyle regular{9};
    const TextStyle bold{9, Face::Bold};
    const DateTimeFormatter &formatter = pages.formatter();
    const QDateTime start = QDateTime::fromMSecsSinceEpoch(span.startMs);
    const QDateTime end = QDateTime::fromMSecsSinceEpoch(span.endMs);
    const std::pair<QString, TextStyle> texts[] = {{formatter.formatDate(start) + QLatin1Char(' '), regular},
                                                   {formatter.formatTime(start), bold},
                                                   {QStringLiteral(" - "), regular},
                                                   {formatter.formatDate(end) + QLatin1Char(' '), regular},
                                                   {formatter.formatTime(end), bold}};
    // Measured before anything is drawn: the text is centred on the page and the rules on both
    // sides must end GAP short of it.
    double width = 0;
    for (const auto &[text, style] : texts)
        width += textWidth(text, style);

    pages.moveDown(4);
    double x = (PAGE_WIDTH - width) / 2;
    pages.line({0, pages.y()}, {x - GAP, pages.y()}, {RULE, 3});
    pages.line({x + width + GAP, pages.y()}, {PAGE_WIDTH, pages.y()}, {RULE, 3});
    for (const auto &[text, style] : texts) {
        // The base line lies 1.1 mm below the rules, so that they meet the letters part way up
        // rather than at their feet.
        pages.text(QPointF(x, pages.y() + 1.1), text, style);
        x += textWidth(text, style);
    }
    pages.moveDown(0.5);
}

void layCharts(ReportPages &pages, const std::vector<ReportChart> &charts)
{
    constexpr double BELOW_PLOT = 9.2;
    // The legend last drawn or still valid on the current page. It points into `charts`, which
    // stays alive throughout.
    const EventLegend *onPage = nullptr;
    for (const ReportChart &chart : charts) {
        const bool isFirst = &chart == &charts.front();
        const auto draw = [&](bool onNewPage) {
            // Decided inside the callback, because only there is it known whether the chart stands
            // on a new page, where the legend has to appear again.
            const bool isKnown = !onNewPage && !chart.repeatsLegend && onPage && *onPage == chart.legend;
            if (chart.beginsInterval)
                layInterval(pages, chart.span);
            std::visit(
                [&](const auto &header) {
                    drawHeader(pages, header, isKnown ? EventLegend() : chart.legend, chart.beginsInterval);
                },
                chart.header);
            // Made after the header, whose height decides where the plot begins.
            const Plot plot(chart, pages.y());
            plot.draw(pages, pages.formatter());
            pages.moveDown(plot.height() + BELOW_PLOT);
        };
        // On a new page the earlier legend is out of sight and forgotten. A chart with an empty
        // legend does not replace the remembered one, so two charts with equal legends still share
        // it when such a chart stands between them.
        if (pages.keepWhole(draw, neededRoom(chart, isFirst)))
            onPage = nullptr;
        if (!chart.legend.empty())
            onPage = &chart.legend;
    }
}
