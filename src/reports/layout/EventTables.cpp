/*
 * Builds the event tables that several reports share. timeCells() makes the first three cells of a
 * row and eventTable() the header and widths to match, so a caller adds further cells and header
 * texts in the same order. kindTable() picks the events of one kind, and ruleEventTable() appends
 * figures of parameters to each event.
 */
#include "reports/layout/EventTables.h"

#include "foundation/DurationText.h"
#include "reports/painting/Charts.h"

#include <algorithm>

namespace {

// The pointer leads into the row passed in and is valid only as long as that row's parameters are
// unchanged. Null means that the parameter is not among them.
const ParamStats *findStats(const EventRow &event, int paramId)
{
    const auto stats = std::ranges::find(event.params, paramId,
                                         [](const ParamStats &candidate) { return candidate.param.paramId; });
    return stats == event.params.end() ? nullptr : &*stats;
}

} // namespace

double dateWidth(const DateTimeFormatter &formatter)
{
    constexpr double CHARACTER = 2;
    // A date in late December just before midnight has two digits in day, month, hour, minute and
    // second, so no other date needs more digits. A text of 20 characters gives a width of 40.
    const QDateTime longest({2024, 12, 28}, {23, 59, 59});
    return CHARACTER * formatter.formatDatetime(longest).size();
}

QStringList timeCells(const DateTimeFormatter &formatter, TimeRange time)
{
    return {formatter.fromMillis(time.startMs), formatter.fromMillis(time.endMs),
            durationWithDays((time.endMs - time.startMs) / 1000)};
}

ReportTable eventTable(const DateTimeFormatter &formatter, std::vector<TableRow> rows,
                       const QStringList &figures)
{
    const double date = dateWidth(formatter);
    ReportTable table;
    table.header = QStringList{QStringLiteral("START"), QStringLiteral("END"), QStringLiteral("DURATION")};
    table.header += figures;
    table.columns = {{date}, {date}, {20}};
    // Adds a width of 17 for each further header: five figures make eight columns. Without figures
    // the three above remain.
    table.columns.resize(table.header.size(), {17});
    table.rows = std::move(rows);
    return table;
}

ReportTable kindTable(const DateTimeFormatter &formatter, const EventKind &kind,
                      const std::vector<ReportEvent> &events)
{
    std::vector<TableRow> rows;
    for (const ReportEvent &event : events) {
        if (event.kind == kind)
            rows.push_back({timeCells(formatter, {event.startMs, event.startMs + event.durationMs})});
    }
    if (rows.empty())
        rows.push_back({QStringList{DASHES, DASHES, DASHES}});
    ReportTable table = eventTable(formatter, std::move(rows));
    table.title = kind.label;
    table.spec = {.topMargin = 3.6, .marginBetweenTitleAndTable = 2.2, .fillWidth = true};
    return table;
}

ReportTable ruleEventTable(const DateTimeFormatter &formatter, const std::vector<EventRow> &events,
                           std::span<const EventFigure> figures)
{
    std::vector<TableRow> rows;
    // A missing parameter adds no cell, so later cells move to the left. Cells and header line up
    // because the rows are expected to hold the same parameters.
    for (const EventRow &event : events) {
        TableRow &row = rows.emplace_back(TableRow{timeCells(formatter, event.time)});
        for (const auto &[paramId, value] : figures) {
            if (const ParamStats *stats = findStats(event, paramId))
                row.cells += valueText(stats->*value, stats->param.scale.decimals);
        }
    }
    QStringList header;
    for (const auto &[paramId, value] : figures) {
        const QString which =
            value == &ParamStats::lowest ? QStringLiteral("LOWEST\n") : QStringLiteral("HIGHEST\n");
        // The first event stands for all when the header is made. Without events there are no
        // labels to take, and the table keeps its three time columns.
        if (const ParamStats *stats = events.empty() ? nullptr : findStats(events.front(), paramId))
            header += which + stats->param.label;
    }
    ReportTable table = eventTable(formatter, std::move(rows), header);
    table.spec.marginBetweenTitleAndTable = 3; // the header has two lines
    return table;
}
