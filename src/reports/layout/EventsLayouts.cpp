/*
 * Lays two reports that list events. The general one has three tables: counts by kind, what was
 * excluded or recurred most, and a list of the events. The ECG one instead gives each kind that
 * was not excluded a table of its own. Neither asks the configuration which blocks to show.
 */
#include "foundation/DurationText.h"
#include "reports/layout/EventTables.h"
#include "reports/layout/ReportLayouts.h"

namespace {

QString listText(const QStringList &items)
{
    // An empty list is named as such, so that its row does not look unfinished.
    return items.isEmpty() ? QStringLiteral("None") : items.join(QStringLiteral(", "));
}

ReportTable counts(const EventsReport &figures)
{
    ReportTable table;
    table.title = QStringLiteral("Included Events");
    table.header = QStringList{QStringLiteral("Type"), QStringLiteral("Count")};
    table.columns = {{34}, {34}};
    table.spec = {.topMargin = 5.4, .marginBetweenTitleAndTable = 2.7};
    for (const auto &[kind, count] : figures.eventCounts)
        table.rows.push_back({{kind.label, QString::number(count)}});
    return table;
}

ReportTable excludedAndRecurring(const EventsReport &figures)
{
    QStringList recurring;
    for (const auto &[kind, count] : figures.mostFrequent)
        recurring += QStringLiteral("%1 (%2)").arg(kind.label).arg(count);
    ReportTable table;
    // Has no header, as the first cell of each row serves as its label and is coloured apart from
    // the text beside it.
    table.columns = {{.width = 50, .textColor = PaperColor::RULE}, {200}};
    table.spec = {.topMargin = 2, .columnSeparator = false};
    table.rows = {{{QStringLiteral("EXCLUDED EVENTS:"), listText(figures.excludedEvents)}},
                  {{QStringLiteral("MOST RECURRING EVENTS:"), listText(recurring)}}};
    return table;
}

ReportTable eventList(const DateTimeFormatter &formatter, const EventsReport &figures)
{
    ReportTable table;
    table.header =
        QStringList{QStringLiteral("DATE"), QStringLiteral("DESCRIPTION"), QStringLiteral("DURATION")};
    table.columns = {{dateWidth(formatter)}, {80}, {18}};
    table.spec = {.topMargin = 5.4, .fillWidth = true};
    for (const ReportEvent &event : figures.events)
        table.rows.push_back({{formatter.fromMillis(event.startMs), event.description,
                               event.durationMs > 0 ? durationOnClock(event.durationMs / 1000) : DASHES}});
    return table;
}

} // namespace

void lay(ReportPages &pages, const Report &, const EventsReport &figures)
{
    layTable(pages, counts(figures));
    layTable(pages, excludedAndRecurring(figures));
    layTable(pages, eventList(pages.formatter(), figures));
}

void lay(ReportPages &pages, const Report &, const EcgEventsReport &figures)
{
    for (const EventKind &kind : figures.selectableEventKinds) {
        // Kinds are matched by label, since the excluded ones are kept as texts. A kind that stays
        // in but never occurred still gets its table, with one row of dashes.
        if (!figures.excludedEvents.contains(kind.label))
            layTable(pages, kindTable(pages.formatter(), kind, figures.events));
    }
}
