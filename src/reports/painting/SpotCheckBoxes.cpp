/*
 * Draws spot checks as framed boxes, the patient first and then one column after the other. How
 * wide a column is and how high the box gets is known only from what was drawn, so separators and
 * frame come last. Each box is one block of keepWhole() and moves to the next page as a whole.
 */
#include "reports/painting/CheckColumns.h"

using namespace PaperColor;

namespace {

constexpr double BETWEEN_BOXES = 2;

void drawBox(ReportPages &pages, const SpotCheckBox &box)
{
    constexpr double LEAST_HEIGHT = 36;
    constexpr double ROOM_FOR_CELLS = 6.4; // so that many rows have some air below them
    const double top = pages.y();
    double bottom = std::max(top + LEAST_HEIGHT, drawPatient(pages, {0, top}, box.patient));
    double x = PATIENT_WIDTH;
    std::vector<double> separators;
    for (const CheckColumn &column : box.columns) {
        if (column.empty())
            continue;
        separators.push_back(x);
        QPointF end(x, top);
        for (const auto &item : column) {
            const auto draw = [&](const auto &known) { return drawCheckItem(pages, {x, end.y()}, known); };
            const QPointF itemEnd = std::visit(draw, item);
            // The lower edge of an item is where the next one starts; the widest item decides
            // where the next column begins.
            end = {std::max(end.x(), itemEnd.x()), itemEnd.y()};
        }
        x = end.x();
        const auto isCells = [](const auto &item) { return std::holds_alternative<CheckCells>(item); };
        const auto rows = static_cast<double>(std::ranges::count_if(column, isCells));
        // Seven rows of cells ask for 44.8 mm and make the box higher than its least 36; five ask
        // for 32 and change nothing.
        bottom = std::max({bottom, end.y() + 1, top + rows * ROOM_FOR_CELLS});
    }
    for (const double separator : separators)
        pages.line({separator, top + 1}, {separator, bottom - 1}, {GREY, 2});
    pages.box({0, top, PAGE_WIDTH, bottom - top}, Stroke{GREY, 1});
    pages.moveTo(0, bottom + BETWEEN_BOXES);
}

void drawTitle(ReportPages &pages, const QString &title)
{
    constexpr double HEIGHT = 7;
    pages.fittedText({0, pages.y(), PAGE_WIDTH, HEIGHT}, title, {12, Face::Bold}, Qt::AlignCenter);
    pages.moveDown(HEIGHT);
}

} // namespace

void laySpotChecks(ReportPages &pages, const std::vector<SpotCheckKind> &kinds, bool separately)
{
    bool isFirst = true;
    for (const SpotCheckKind &kind : kinds) {
        if (kind.checks.empty())
            continue;
        if (isFirst || separately)
            pages.newPage(kind.title);
        // Set before the boxes are drawn, because a page that keepWhole() begins takes its title
        // from here.
        pages.setTitleOfNextPages(kind.title);
        for (const SpotCheckBox &check : kind.checks) {
            pages.keepWhole([&](bool onNewPage) {
                // Belongs to the block of the first box, so that the two stay together. A new page
                // already shows the title in its header.
                if (&check == &kind.checks.front() && !onNewPage && !pages.isFresh())
                    drawTitle(pages, kind.title);
                drawBox(pages, check);
            });
        }
        isFirst = false;
    }
}
