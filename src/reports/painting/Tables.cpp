/*
 * Draws tables cell by cell, with text that shrinks and wraps to fit its column. The helpers share
 * the cursor of the pages: they draw where it stands and move it below what they drew. layTable()
 * may go on to another page between rows and then repeats title and header, while
 * layTablesSideBySide() keeps its tables together as one block, and layTableGroup() does so with
 * each line of tables. Since keepWhole() may run a block twice, the blocks here start from
 * positions and indexes that the first run leaves as they were.
 */
#include "reports/painting/Tables.h"

#include "reports/painting/Ink.h"
#include "reports/painting/Ruler.h"
#include "reports/painting/TextBlocks.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using namespace PaperColor;

namespace {

using Columns = std::vector<TableColumnSpec>;

constexpr double HEADER_HEIGHT = 9;
constexpr double HEADER_LINE = 3.6;
constexpr double TOTAL_HEIGHT = 5.4;

double widthOf(const Columns &columns)
{
    return std::accumulate(columns.begin(), columns.end(), 0.0,
                           [](double sum, const TableColumnSpec &column) { return sum + column.width; });
}

// The widest column gives way where the table would reach beyond the page.
Columns withinPage(Columns columns, double x)
{
    const double excess = x + widthOf(columns) - PAGE_WIDTH;
    if (excess > 0) {
        const auto narrower = [](const auto &a, const auto &b) { return a.width < b.width; };
        // One column bears it all: widths of 20, 50 and 30 mm that reach 8 mm too far become 20,
        // 42 and 30.
        std::max_element(columns.begin(), columns.end(), narrower)->width -= excess;
    }
    return columns;
}

void drawTitle(ReportPages &pages, const QString &title, const QString &subTitle, double width)
{
    constexpr double BETWEEN = 1;
    TextStyle bold{9, Face::Bold};
    TextStyle regular{9};
    const auto titleEnd = [&] { return textWidth(title, bold) + (title.isEmpty() ? 0 : BETWEEN); };
    // Both texts shrink together in steps of half a point, down to 5 points; beyond that they may
    // still be too wide.
    while (bold.points > 5 && titleEnd() + textWidth(subTitle, regular) > width)
        regular.points = bold.points -= 0.5;
    // The text is placed 6 mm down while the cursor moves only 5, so a caller that wants more air
    // below adds it, as drawMember() does.
    const QPointF start = pages.cursor() + QPointF(1, 6);
    pages.text(start, title, bold);
    pages.text(start + QPointF(titleEnd(), 0), subTitle, regular);
    pages.moveDown(5);
}

void drawTitleSeparator(ReportPages &pages, double width)
{
    const double y = pages.y() + 3;
    const double right = std::min(pages.x() + width, PAGE_WIDTH);
    pages.line({pages.x() + 0.5, y}, {right, y}, {LIGHT_RULE, 10, Qt::SolidLine, 0, Qt::FlatCap});
    pages.moveDown(2);
}

void drawHeader(ReportPages &pages, const QStringList &texts, const Columns &columns, const TableSpec &spec)
{
    // Without header texts there is still a gap of half the height, but no line.
    if (texts.isEmpty()) {
        pages.moveDown(HEADER_HEIGHT / 2);
        return;
    }
    const double top = pages.y();
    const double textBottom = top + 7.2;
    double x = pages.x();
    for (int i = 0; i < std::ssize(columns); ++i) {
        const TableColumnSpec &column = columns[i];
        const double width = column.width - 2 * INDENT;
        const TextStyle style = fittedWords(texts.value(i), {8, Face::Regular, column.textColor}, width);
        const QStringList lines = wrapped(texts.value(i), style, width);
        const Qt::Alignment side = column.textAlignment & Qt::AlignHorizontal_Mask;
        for (int line = 0; line < lines.size(); ++line) {
            // Lines are stacked upwards from a common bottom, so that short headers stand level
            // with the last line of long ones. Of two lines, the first ends 3.6 mm below the top
            // and the second 7.2 mm.
            const double bottom = textBottom - (lines.size() - 1 - line) * HEADER_LINE;
            pages.text(QRectF(x + INDENT, bottom - HEADER_LINE, width, HEADER_LINE), lines[line], style,
                       side | Qt::AlignBottom);
        }
        // Reaches up as far as this column's text does: with one line it starts 3.6 mm below the
        // top, with two at the top itself.
        if (i > 0)
            pages.line({x, top + HEADER_HEIGHT}, {x, textBottom - lines.size() * HEADER_LINE}, DASHED);
        x += column.width;
    }
    pages.moveDown(HEADER_HEIGHT);
    if (spec.separatorAfterHeader) {
        // After the loop, `x` is the right edge of the table, where the line of a narrow one ends.
        const bool acrossPage = columns.size() >= 4 || spec.fillWidth;
        pages.line(pages.cursor(), {acrossPage ? PAGE_WIDTH : x, pages.y()}, DASHED);
    }
}

// Words too long for the column get smaller letters; the text wraps between words.
struct Cell {
    QStringList lines;
    TextStyle style;
    QRectF box; // of the first line
    Qt::Alignment alignment;
};

Cell cellOf(const TableRow &row, int index, const TableColumnSpec &column, QPointF corner)
{
    const size_t i = index;
    const QString text = row.cells.value(index);
    // The lists for single cells may be shorter than the row, or empty; the column's own setting
    // then applies.
    const bool bold = i < row.cellsBold.size() ? bool(row.cellsBold[i]) : column.textBold;
    TextStyle style{column.textPointSize, bold ? Face::Bold : Face::Regular,
                    inkOf(i < row.cellColors.size() ? row.cellColors[i] : column.textColor)};
    // The first column keeps an indent on both sides, the others only at the left.
    const double width = column.width - (index == 0 ? 2 * INDENT : INDENT);
    style = fittedWords(text, style, width);
    return {wrapped(text, style, width), style,
            QRectF(corner + QPointF(INDENT, 0), QSizeF(width, row.height.value_or(column.height))),
            column.textAlignment};
}

// A row higher than a page goes on in another one below it.
std::vector<TableRow> piecesOf(const TableRow &row, const Columns &columns)
{
    constexpr int LONG_TEXT = 300;
    constexpr int MOST_LINES = 45;
    // Rows with short texts only, which are the usual case, are spared the additional wrapping.
    if (std::none_of(row.cells.begin(), row.cells.end(),
                     [](const QString &text) { return text.size() > LONG_TEXT; }))
        return {row};
    std::vector<TableRow> pieces;
    for (int i = 0; i < std::ssize(columns); ++i) {
        const QStringList lines = cellOf(row, i, columns[i], {}).lines;
        // A cell of 100 lines goes into three pieces, with 45, 45 and 10 lines. A cell of 10 lines
        // beside it fills only the first piece and stays empty in the others.
        for (int first = 0; first < lines.size(); first += MOST_LINES) {
            const size_t piece = first / MOST_LINES;
            if (piece == pieces.size()) {
                // The copy keeps the colours, bold settings and height of the row; only its texts
                // are emptied, one for each column so that every index below exists.
                pieces.push_back(row);
                pieces.back().cells = QVector<QString>(static_cast<int>(columns.size())).toList();
            }
            // Joined with line breaks, at which wrapped() breaks again when the piece is drawn.
            pieces[piece].cells[i] = lines.mid(first, MOST_LINES).join(QLatin1Char('\n'));
        }
    }
    return pieces;
}

void drawRow(ReportPages &pages, const TableRow &row, const Columns &columns, bool separators)
{
    // All cells are wrapped before any is drawn, as the separators need the height of the highest.
    std::vector<Cell> cells;
    double x = pages.x();
    double height = 0;
    for (int i = 0; i < std::ssize(columns); ++i) {
        cells.push_back(cellOf(row, i, columns[i], {x, pages.y()}));
        const Cell &cell = cells.back();
        // The first line takes the height of the box, each further one that of a text line: a box
        // of 5.4 mm and three lines of 4 mm make 13.4 mm.
        height =
            std::max(height, cell.box.height() + (cell.lines.size() - 1) * lineHeight(cell.style).total());
        x += columns[i].width;
    }
    for (const Cell &cell : cells) {
        for (int line = 0; line < cell.lines.size(); ++line)
            pages.text(cell.box.translated(0, line * lineHeight(cell.style).total()), cell.lines[line],
                       cell.style, cell.alignment);
        if (separators && &cell != &cells.front()) {
            const QPointF top = cell.box.topLeft() - QPointF(INDENT, 0);
            pages.line(top, top + QPointF(0, height), DASHED);
        }
    }
    pages.moveDown(height);
}

void drawTop(ReportPages &pages, const ReportTable &table, const Columns &columns, double titleWidth)
{
    if (!table.title.isEmpty()) {
        drawTitle(pages, table.title, table.subTitle, titleWidth);
        if (table.spec.titleSeparator)
            drawTitleSeparator(pages, widthOf(columns));
        pages.moveDown(table.spec.marginBetweenTitleAndTable);
    }
    drawHeader(pages, table.header, columns, table.spec);
}

void drawTotal(ReportPages &pages, const QString &total, double width)
{
    pages.line(pages.cursor(), pages.cursor() + QPointF(width, 0), {LIGHT_RULE, 2});
    const QRectF left(pages.cursor(), QSizeF(width / 2, TOTAL_HEIGHT));
    pages.text(left, QStringLiteral("Total"), {9}, Qt::AlignRight | Qt::AlignVCenter);
    // The right half of the row: it begins an indent after the middle and ends at the table's
    // edge.
    pages.fittedText(left.translated(width / 2 + INDENT, 0).adjusted(0, 0, -INDENT, 0), total,
                     {9, Face::Bold}, Qt::AlignLeft | Qt::AlignVCenter);
    pages.moveDown(TOTAL_HEIGHT);
}

// Before each of several tables of this width that stand beside each other.
double gapBefore(double width)
{
    constexpr double MOST_IN_LINE = 6;
    // On a page of 190 mm, three tables of 60 mm would fit and leave 10 mm. That is always divided
    // by six, which gives gaps of about 1.7 mm, so the gaps never take more than what is left
    // over.
    const double inLine = std::min(MOST_IN_LINE, std::floor(PAGE_WIDTH / width));
    return (PAGE_WIDTH - inLine * width) / MOST_IN_LINE;
}

void drawGroupTitle(ReportPages &pages, const TableGroup &group)
{
    if (group.title.isEmpty())
        return;
    if (!pages.isFresh()) {
        pages.moveDown(-0.5);
        laySeparator(pages);
        pages.moveDown(-3.5);
    }
    const double left = pages.x();
    // The title starts where the first table of the line will. Afterwards the cursor goes back to
    // the left, since drawLineOfTables() adds the gap itself.
    pages.moveTo(left + gapBefore(widthOf(group.columns)), pages.y());
    drawTitle(pages, group.title, group.subTitle, PAGE_WIDTH - pages.x());
    pages.moveTo(left, pages.y());
}

void drawMember(ReportPages &pages, const TableGroup &group, const TableGroup::Member &table)
{
    constexpr double BELOW_HEADER = 0.7; // rows may be so low that their text would touch the line
    const double width = widthOf(group.columns);
    if (!table.title.isEmpty()) {
        pages.moveDown(3);
        drawTitle(pages, table.title, {}, width);
        pages.moveDown(2);
    }
    drawHeader(pages, group.header, group.columns, group.spec);
    pages.moveDown(BELOW_HEADER);
    // Every table gets as many rows as the longest of the whole group. Beside one with 5 rows, a
    // table with 3 gets two blank ones, so that its separators go on and its total comes after
    // equally many rows.
    const auto longest = std::ranges::max_element(
        group.tables, {}, [](const TableGroup::Member &member) { return member.rows.size(); });
    for (size_t row = 0; row < longest->rows.size(); ++row)
        drawRow(pages, row < table.rows.size() ? table.rows[row] : TableRow{}, group.columns,
                group.spec.columnSeparator);
    if (!table.total.isEmpty())
        drawTotal(pages, table.total, width);
}

// As many as fit beside each other. Returns the first that did not.
size_t drawLineOfTables(ReportPages &pages, const TableGroup &group, size_t next)
{
    const double width = widthOf(group.columns);
    const double gap = gapBefore(width);
    const double top = pages.y();
    double bottom = top;
    double x = pages.x() + gap;
    // At least one table is drawn, even one wider than the page; otherwise the loop in
    // layTableGroup() would never get on.
    do {
        pages.moveTo(x, top);
        drawMember(pages, group, group.tables[next]);
        bottom = std::max(bottom, pages.y());
        x += width + gap;
        ++next;
    } while (next < group.tables.size() && x + width <= PAGE_WIDTH);
    pages.moveTo(0, bottom);
    return next;
}

} // namespace

void layTable(ReportPages &pages, const ReportTable &table)
{
    // Narrowed once for all pages, which is enough because keepWhole() keeps the same x on a new
    // page.
    const Columns columns = withinPage(table.columns, pages.x());
    bool isFirst = true;
    // Title and header are drawn only together with a row, so a table without rows leaves nothing
    // on the page.
    for (const TableRow &row : table.rows) {
        for (const TableRow &piece : piecesOf(row, columns)) {
            pages.keepWhole([&](bool onNewPage) {
                if (isFirst && !onNewPage)
                    pages.moveDown(table.spec.topMargin);
                // In the same block as the row, so that a header never stands alone at the end of
                // a page. A later row that moves to a new page brings title and header along.
                if (isFirst || onNewPage)
                    drawTop(pages, table, columns, PAGE_WIDTH - pages.x() - 1);
                drawRow(pages, piece, columns, table.spec.columnSeparator);
            });
            isFirst = false;
        }
    }
}

void layTablesSideBySide(ReportPages &pages, const std::vector<ReportTable> &tables)
{
    constexpr double GAP = 2.2;
    pages.keepWhole([&](bool) {
        pages.moveDown(2);
        const QPointF start = pages.cursor();
        double x = start.x();
        double bottom = start.y();
        std::vector<double> edges;
        for (const ReportTable &table : tables) {
            if (table.rows.empty())
                continue;
            // Measured from where this table starts, so one that would reach beyond the page is
            // narrowed, while those before it keep their widths.
            const Columns columns = withinPage(table.columns, x);
            pages.moveTo(x, start.y());
            drawTop(pages, table, columns, widthOf(columns));
            for (const TableRow &row : table.rows)
                drawRow(pages, row, columns, table.spec.columnSeparator);
            edges.push_back(x);
            x += widthOf(columns) + GAP;
            bottom = std::max(bottom, pages.y());
        }
        // Drawn last, because each line goes down to the end of the longest table.
        for (double edge : edges)
            pages.line({edge, start.y() + 2}, {edge, bottom}, {RULE, 1});
        pages.moveTo(0, bottom);
    });
}

void layTableGroup(ReportPages &pages, const TableGroup &group, const std::function<double()> &beside)
{
    size_t next = 0;
    while (next < group.tables.size()) {
        size_t afterLine = next;
        pages.keepWhole([&](bool onNewPage) {
            const bool isFirst = next == 0;
            // Runs inside the block, so that it moves to a new page together with the first line
            // of tables. It returns its lower edge and must leave the cursor where the tables are
            // to begin.
            const double bottom = isFirst && beside ? beside() : 0;
            // With `beside`, the first line gets no group title from here. Later lines repeat the
            // title only at the top of a new page.
            if (isFirst ? !beside : onNewPage)
                drawGroupTitle(pages, group);
            afterLine = drawLineOfTables(pages, group, next);
            pages.moveTo(0, std::max(bottom, pages.y()));
        });
        // Moves on only after the block is done: a second run has to begin with the same table as
        // the first.
        next = afterLine;
    }
    if (!group.tables.empty())
        pages.moveDown(1);
}
