/*
 * Lays the ECG summary: general counts beside heart rate figures, then the heart rate chart with
 * signs for rhythm events, and last the tables of asystoles and of hours. lay() sets the order of
 * the blocks, and the helpers fill them from figures already computed. One map of signs serves
 * both the events in the chart and its legend, so the two cannot disagree. Summary and chart are
 * laid in every case, whereas each table depends on its own setting.
 */
#include "foundation/DurationText.h"
#include "foundation/NumberText.h"
#include "reports/layout/EventTables.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/layout/TrendCharts.h"
#include "reports/painting/TextBlocks.h"

using enum EventMember;

namespace {

EventKind rhythm(EventMember member)
{
    return eventKind(EventFamily::EcgHR, member);
}

// Asystoles have a table of their own.
const EventSigns &rhythmSigns()
{
    // Built once, at the first call, and shared from then on. The initialization of a local static
    // is safe between threads, and the reference returned stays valid.
    static const EventSigns SIGNS = {{rhythm(BRADYCARDIA), EventSign::Bar},
                                     {rhythm(TACHYCARDIA), EventSign::Dot},
                                     {rhythm(V_TACH), EventSign::Upward},
                                     {rhythm(V_FIB), EventSign::Downward}};
    return SIGNS;
}

// "0%" stands for never.
QString percentText(double percent)
{
    const double whole = roundedTo(percent, 0);
    // 0.2 rounds to 0 but is above 0, so it reads "<1%". An exact 0 keeps "0%".
    return percent > 0 && whole == 0 ? QStringLiteral("<1%") : QString::number(whole) + QLatin1Char('%');
}

// With the date where it is not that on which the report begins.
QString timeText(qint64 ms, qint64 reportStartMs, const DateTimeFormatter &formatter)
{
    const QDateTime time = QDateTime::fromMSecsSinceEpoch(ms);
    // Both dates are taken in local time. In a report that begins at 22:00, an episode at 01:30
    // falls on the next day and gets its date after the time, however few hours lie between.
    const bool isOtherDay = time.date() != QDateTime::fromMSecsSinceEpoch(reportStartMs).date();
    return formatter.formatTime(time) +
           (isOtherDay ? QLatin1Char(' ') + formatter.formatDate(time) : QString());
}

// Adds two rows, which belong together: the count, then the longest episode. Without a rule the
// count has no time limit in brackets, and without a longest episode the second row shows dashes.
void addEpisodes(SummaryFigures &figures, const QString &name, const EventRule *rule, int count,
                 const std::optional<ReportEvent> &longest, qint64 reportStartMs,
                 const DateTimeFormatter &formatter)
{
    QString description = QStringLiteral("Episodes of ") + name;
    if (rule)
        description += QStringLiteral(" (%1%2 sec)")
                           .arg(toSymbol(rule->timeLimit.comparator))
                           .arg(rule->timeLimit.triggerValue);
    figures.rows.push_back({description, QString::number(count)});
    figures.rows.push_back({QStringLiteral("longest episode"),
                            longest ? durationInWords(longest->durationMs / 1000, true) + QLatin1Char(' ') +
                                          timeText(longest->startMs, reportStartMs, formatter)
                                    : DASHES});
}

// Shares its name with the function that draws the block. The call at the end has two arguments
// and so goes to that one, not back to here.
void laySummary(ReportPages &pages, const EcgSummaryReport &report, const ReportConfiguration &configuration)
{
    const HeartRateEventStats &stats = report.stats;
    const qint64 reportStartMs = report.heartRate.span.startMs;
    const DateTimeFormatter &formatter = pages.formatter();
    // The first two figures are plain counts, while the shares of time go through percentText(),
    // which keeps a rare rhythm from looking like an absent one.
    const SummaryFigures general{
        QStringLiteral("General"),
        {{QStringLiteral("QRSComplexes"), QString::number(stats.qrsComplexes)},
         {QStringLiteral("Premature Ventricular Beats"), QString::number(stats.pvcCount)},
         {QStringLiteral("% of time in ATRIAL FIBRILLATION"), percentText(stats.percentTimeInAFIB)},
         {QStringLiteral("% of time in VFIB/VTACH"), percentText(stats.percentTimeInVTACHandVFIB)},
         {QStringLiteral("Total Asystole Episodes"), QString::number(stats.asystoleEventCount)}}};
    const QDateTime lowest = QDateTime::fromMSecsSinceEpoch(stats.minHeartRateMs);
    SummaryFigures heartRate{
        QStringLiteral("Heart Rate"),
        {{QStringLiteral("Minimum"), QStringLiteral("%1 %2 %3")
                                         .arg(stats.minHeartRate)
                                         .arg(formatter.formatTime(lowest), formatter.formatDate(lowest))},
         {QStringLiteral("Average"), QString::number(stats.averageHeartRate)}}};
    // Looks the rule up by id in the configuration of this report, so the time limit printed
    // beside a count is the configured one.
    const auto rule = [&](const char *id) { return configuration.findRule(QLatin1String(id)); };
    addEpisodes(heartRate, QStringLiteral("tachycardia"), rule(EventRuleIds::TACHYCARDIA_EPISODES),
                stats.tachyEpisodeEventsCount, stats.longestTachyEvent, reportStartMs, formatter);
    addEpisodes(heartRate, QStringLiteral("bradycardia"), rule(EventRuleIds::BRADYCARDIA_EPISODES),
                stats.bradyEpisodeEventsCount, stats.longestBradyEvent, reportStartMs, formatter);
    laySummary(pages, {{general}, {heartRate}});
}

ReportTable hourlyTable(const DateTimeFormatter &formatter, const HoursByDay &days)
{
    constexpr QColor DAY(0x71, 0x71, 0x71);
    ReportTable table;
    table.title = QStringLiteral("Heart Rate: Hourly Summary");
    table.header = QStringList{QStringLiteral("Hour"), QStringLiteral("Min\nUsed"), QStringLiteral("#QRSs"),
                               QStringLiteral("Min"),  QStringLiteral("Avg"),       QStringLiteral("Max")};
    // The first column starts at 0 and is widened below. There have to be as many widths as header
    // texts, six of each.
    table.columns = {{0}, {12.5}, {13.5}, {12.5}, {12.5}, {12.5}};
    table.spec = {.topMargin = 6, .marginBetweenTitleAndTable = 3.2};
    for (const auto &[date, hours] : days) {
        const QString day = formatter.formatMonthAndDay(date.startOfDay());
        // The widest day sets the column: a day text of 6 characters needs 10 + 6 = 16, and a
        // shorter one later does not narrow it again.
        table.columns.front().width = std::max(table.columns.front().width, 10.0 + day.size());
        // The row of a day holds a single cell but a colour for each column, so the band runs
        // across the whole table.
        table.rows.push_back({{day}, std::vector<QColor>(table.columns.size(), DAY)});
        for (const HrHourStats &hour : hours) {
            const SeparatedTime time = formatter.getSeparatedTime(QDateTime(date, QTime(hour.hour, 0)));
            // The hour is padded to two digits, so 9 becomes "09", with the meridiem directly
            // behind it.
            QStringList cells{
                QStringLiteral("%1%2").arg(time.hours, 2, 10, QLatin1Char('0')).arg(time.meridiem)};
            for (const int figure : {hour.minutesUsed, hour.qrsComplexes, hour.minHeartRate,
                                     hour.averageHeartRate, hour.maxHeartRate})
                cells += hour.minutesUsed > 0 ? QString::number(figure) : DASHES;
            table.rows.push_back({cells});
        }
    }
    return table;
}

} // namespace

void lay(ReportPages &pages, const Report &report, const EcgSummaryReport &figures)
{
    const ReportConfiguration &configuration = report.configuration;
    laySummary(pages, figures, configuration);

    ReportChart chart = chartOf(figures.heartRate, *report.input);
    chart.events = chartEvents(figures.events, rhythmSigns(), chart.span);
    // The legend goes by the selected kinds, not by the events that were found.
    addLegend(chart, configuration.selectedEventKinds(), rhythmSigns());
    layCharts(pages, {chart});

    // Depends on the choice of asystole alone, not on the display of tables. If it was chosen but
    // did not happen, kindTable() still prints a row of dashes.
    if (const EventKind asystole = rhythm(ASYSTOLE); configuration.eventKinds.contains(asystole))
        layTable(pages, kindTable(pages.formatter(), asystole, figures.events));
    if (configuration.shows(ReportDisplayTypeEnum::Table))
        layTable(pages, hourlyTable(pages.formatter(), figures.days));
}
