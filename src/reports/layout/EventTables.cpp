#include "reports/layout/EventTables.h"

#include "foundation/DurationText.h"
#include "reports/painting/Charts.h"

#include <algorithm>

namespace {

std::vector<ParamEvent> eachOnce(const std::vector<RuleEventTable> &sections)
{
    std::vector<ParamEvent> events;
    for (const RuleEventTable &section : sections)
        events.insert(events.end(), section.events.begin(), section.events.end());
    std::ranges::stable_sort(events, {}, [](const ParamEvent &event) { return event.time.startMs; });
    std::set<std::pair<qint64, qint64>> seconds;
    std::erase_if(events, [&seconds](const ParamEvent &event) {
        return !seconds.insert({event.time.startMs / 1000, event.time.endMs / 1000}).second;
    });
    return events;
}

const ParamStats *findStats(const ParamEvent &event, int paramId)
{
    const auto stats = std::ranges::find(event.params, paramId,
                                         [](const ParamStats &candidate) { return candidate.param.paramId; });
    return stats == event.params.end() ? nullptr : &*stats;
}

} // namespace

double dateWidth(const DateTimeFormatter &formatter)
{
    constexpr double CHARACTER = 2;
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
    table.columns.resize(table.header.size(), {17});
    table.rows = std::move(rows);
    return table;
}

ReportTable kindTable(const DateTimeFormatter &formatter, const EventKind &kind,
                      const std::vector<ReportEvent> &events)
{
    std::vector<TableRow> rows;
    for (const ReportEvent &event : events) {
        if (event.eventType == kind)
            rows.push_back({timeCells(formatter, {event.startMs, event.startMs + event.durationMs})});
    }
    if (rows.empty())
        rows.push_back({QStringList{QStringLiteral("--"), QStringLiteral("--"), QStringLiteral("--")}});
    ReportTable table = eventTable(formatter, std::move(rows));
    table.title = kind.label;
    table.spec = {.topMargin = 3.6, .marginBetweenTitleAndTable = 2.2, .fillWidth = true};
    return table;
}

ReportTable ruleEventTable(const DateTimeFormatter &formatter, const std::vector<RuleEventTable> &sections,
                           std::span<const EventFigure> figures)
{
    std::vector<TableRow> rows;
    QStringList header;
    for (const ParamEvent &event : eachOnce(sections)) {
        TableRow row{timeCells(formatter, event.time)};
        header.clear();
        for (const auto &[paramId, value] : figures) {
            if (const ParamStats *stats = findStats(event, paramId)) {
                header += (value == &ParamStats::lowest ? QStringLiteral("LOWEST\n")
                                                        : QStringLiteral("HIGHEST\n")) +
                          stats->param.label;
                row.cells += valueText(stats->*value, stats->param.scale.decimals);
            }
        }
        rows.push_back(std::move(row));
    }
    ReportTable table = eventTable(formatter, std::move(rows), header);
    table.spec.marginBetweenTitleAndTable = 3; // the header has two lines
    return table;
}
