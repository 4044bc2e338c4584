/*
 * Draws a report's summary in columns of equal width, and the dotted line that sets sections
 * apart. laySummary hands the drawing to keepWhole, drawSummary goes through the columns, and
 * std::visit picks the drawItem that fits each item. What drawItem returns carries the layout down
 * a column, and the lowest end among the columns becomes the new cursor position.
 */
#include "reports/painting/TextBlocks.h"

#include "reports/painting/Ruler.h"

using namespace PaperColor;

namespace {

constexpr double ROW_HEIGHT = 5.4;

// Each returns where the next item may begin. `y` is the base line of the first text.
double drawItem(Canvas &canvas, const SummaryText &item, double x, double y, double width)
{
    const TextStyle titleStyle = fitted(item.title, {item.titlePoints, Face::Bold}, width);
    const TextStyle style{item.textPoints};
    canvas.text({x, y}, item.title, titleStyle);
    const double titleWidth = textWidth(item.title, titleStyle);
    canvas.text({x + titleWidth, y}, item.besideTitle, fitted(item.besideTitle, style, width - titleWidth));
    if (item.text.isEmpty())
        return y + lineHeight(titleStyle).below;
    for (const QString &line : wrapped(item.text, style, width)) {
        canvas.text(QRectF(x, y, width, ROW_HEIGHT), line, style);
        y += ROW_HEIGHT;
    }
    return y;
}

double drawItem(Canvas &canvas, const SummaryFigures &figures, double x, double y, double width)
{
    constexpr double DESCRIPTION_WIDTH = 49;
    constexpr double VALUE_START = 53;
    const bool titled = !figures.title.isEmpty();
    if (titled)
        canvas.text({x, y}, figures.title, {9, Face::Bold});
    // Rows are boxes measured from their upper edge: 1.8 below the title's base line or, untitled,
    // 3.6 above y. From y = 10 an untitled first row fills 6.4 to 11.8, and its divider 8.2 to
    // 11.8.
    y += titled ? 1.8 : -3.6;
    double dividerStart = titled ? y : y + 1.8;
    for (const SummaryFigure &figure : figures.rows) {
        canvas.fittedText({x, y, DESCRIPTION_WIDTH - 1, ROW_HEIGHT}, figure.description,
                          {8, figure.bold ? Face::Bold : Face::Regular}, Qt::AlignLeft | Qt::AlignBottom);
        canvas.fittedText({x + VALUE_START, y, width - VALUE_START, ROW_HEIGHT}, figure.value,
                          {8, Face::Bold}, Qt::AlignLeft | Qt::AlignBottom);
        y += ROW_HEIGHT;
        canvas.line({x + DESCRIPTION_WIDTH, dividerStart}, {x + DESCRIPTION_WIDTH, y}, DASHED);
        dividerStart = y;
    }
    // One empty row sets the next item apart, which is why drawSummary adds no gap after figures.
    return y + ROW_HEIGHT;
}

void drawSummary(ReportPages &pages, const std::vector<SummaryColumn> &columns)
{
    constexpr double BETWEEN_TEXTS = 6.4;
    const int count = static_cast<int>(columns.size());
    // The count is not zero here: laySummary draws only if some column has an item. An empty
    // column still keeps its share of the width.
    const double width = PAGE_WIDTH / count;
    const double top = pages.y() + 5.2;
    double bottom = 0;
    for (int i = 0; i < count; ++i) {
        if (columns[i].empty())
            continue;
        const double left = i * width;
        double y = top;
        for (const auto &item : columns[i]) {
            const auto draw = [&](const auto &known) {
                return drawItem(pages, known, left + INDENT, y, width - 2 * INDENT);
            };
            y = std::visit(draw, item);
            // Compares addresses, so item has to stay a reference into the column.
            if (std::holds_alternative<SummaryText>(item) && &item != &columns[i].back())
                y += BETWEEN_TEXTS;
        }
        bottom = std::max(bottom, y);
        // Reaches down to the lowest end so far; a longer column further right does not lengthen
        // it.
        if (i > 0)
            pages.line({left, top - 2.6}, {left, bottom}, {LIGHT_RULE, 1});
    }
    pages.moveTo(0, bottom);
}

} // namespace

void laySeparator(ReportPages &pages)
{
    constexpr double LEAST_BELOW = 7.2;
    if (pages.y() >= LAST_SECTION_END - LEAST_BELOW)
        return;
    pages.moveDown(0.6);
    pages.line({pages.x(), pages.y()}, {PAGE_WIDTH, pages.y()}, {SOFT_RULE, 2, Qt::DotLine});
    pages.moveDown(3.6);
}

void laySummary(ReportPages &pages, const std::vector<SummaryColumn> &columns)
{
    const bool hasContent =
        std::any_of(columns.begin(), columns.end(), [](const auto &column) { return !column.empty(); });
    if (hasContent)
        pages.keepWhole([&](bool) { drawSummary(pages, columns); });
}
