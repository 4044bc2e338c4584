#include "reports/computation/EcgSummaryReport.h"
#include "Recording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace EcgConstants;
using enum EventMember;

class EcgSummaryReportTest : public QObject {
    Q_OBJECT

private slots:
    void init() { qputenv("TZ", "UTC"); }

    void summary()
    {
        const ReportConfiguration table{.displayTypes = {ReportDisplayTypeEnum::Table}};
        Recording calm;
        calm.add(CHANNEL_ECG_ID, HR_ID, {{1800, 60}});

        Recording ill;
        ill.add(CHANNEL_ECG_ID, HR_ID, {{900, 90}, {900, 60}});
        ill.add(CHANNEL_ECG_ID, PVC_ID, {{10, 3}, {1, 7}, {10, 4}});
        const auto addEvent = [&ill](EventMember rhythm, int fromSec, int toSec) {
            ill.addEvent(CHANNEL_ECG_ID, HR_ID, kind(rhythm), fromSec, toSec);
        };
        addEvent(ATRIAL_FIBRILLATION, -60, 360);
        addEvent(V_TACH, 600, 690);
        addEvent(V_FIB, 660, 780);
        addEvent(ASYSTOLE, 800, 804);
        addEvent(ASYSTOLE, 810, 810);
        addEvent(TACHYCARDIA, 900, 930);
        addEvent(BRADYCARDIA, 950, 980);
        addEvent(TACHYCARDIA, 1000, 1040);
        ReportConfiguration episodes{.eventKinds = {kind(TACHYCARDIA)}};
        for (const auto &[id, comparator] :
             {std::pair(EventRuleIds::TACHYCARDIA_EPISODES, Comparator::GreaterThan),
              std::pair(EventRuleIds::BRADYCARDIA_EPISODES, Comparator::GreaterThanEqual)})
            episodes.eventRules.push_back(
                {.enabled = true, .timeLimit = {comparator, 30}, .id = QLatin1String(id)});

        compareWithGolden("EcgSummary", text(calm.input(), table) +
                                            QStringLiteral("\nWith rhythms; episodes of tachycardia last "
                                                           "longer than 30 s, of bradycardia 30 s\n") +
                                            text(ill.input(), episodes));
        QVERIFY(!ecgSummaryReport(Recording().add(CHANNEL_ECG_ID, HR_ID, {{9, qQNaN()}}).input(), table));
    }

    // The patient fibrillates all the time that the report shows: that is without ten minutes which the user
    // cut out, and without two hours in which the monitor was off.
    void aRhythmMayHaveBegunBeforeTheCrop()
    {
        constexpr int HOUR = 3600;
        Recording night;
        night.add(CHANNEL_ECG_ID, HR_ID, {{1800, 90}}).add(CHANNEL_ECG_ID, HR_ID, {{1800, 90}}, 3 * HOUR);
        night.trend().sessions = {{.numOfRecords = 1800, .startTimeMs = Recording::START},
                                  {.numOfRecords = 1800, .startTimeMs = Recording::START + 3 * HOUR * 1000}};
        for (const int sec : {0, 3 * HOUR})
            night.addEvent(CHANNEL_ECG_ID, HR_ID, kind(ATRIAL_FIBRILLATION), sec, sec + HOUR);
        ReportInput input = night.input();
        input.header.span.startMs = input.window.range.startMs = Recording::START + 600'000;
        input.window.cuts[CHANNEL_ECG_ID] = {{Recording::START + 1'200'000, Recording::START + 1'798'000}};
        const auto report = ecgSummaryReport(input, {.eventKinds = {kind(ATRIAL_FIBRILLATION)}});
        QCOMPARE(report->stats.percentTimeInAFIB, 100);
        QCOMPARE(timeText(report->events.at(0).startMs), "12:00:00");
        QCOMPARE(lengthText(report->events.at(0).durationMs), "1:00:00");
    }

    // At 3:00 it is 2:00 again.
    void hoursOfTheNightInWhichClocksAreSetBack()
    {
        qputenv("TZ", "Europe/Berlin");
        constexpr qint64 MIDNIGHT = 1'729'980'000'000; // 2024-10-27 00:00 in Berlin
        constexpr qint64 HOUR_MS = 3'600'000;
        Recording night;
        Parameter &heartRate = night.param(CHANNEL_ECG_ID, HR_ID);
        heartRate.samples = {{MIDNIGHT - 2000, 70}};
        for (qint64 ms = MIDNIGHT + 2 * HOUR_MS; ms < MIDNIGHT + 6 * HOUR_MS; ms += 2000)
            heartRate.samples.push_back({ms, ms < MIDNIGHT + 5 * HOUR_MS ? 60 : qQNaN()});
        heartRate.findGaps();
        ReportInput input = night.input();
        input.header.span = {MIDNIGHT - 2000, MIDNIGHT + 6 * HOUR_MS};
        input.window.range = {MIDNIGHT - 2000, MIDNIGHT + 6 * HOUR_MS - 1};
        const auto report = ecgSummaryReport(input, {.displayTypes = {ReportDisplayTypeEnum::Table}});
        QCOMPARE(hours(*report), QStringLiteral("2024-10-26\n"
                                                "23: 0 minutes, 2 QRS complexes, 70/70/70\n"
                                                "2024-10-27\n"
                                                "2: 60 minutes, 3600 QRS complexes, 60/60/60\n"
                                                "2: 60 minutes, 3600 QRS complexes, 60/60/60\n"
                                                "3: 60 minutes, 3600 QRS complexes, 60/60/60\n"
                                                "4: 0 minutes, 0 QRS complexes, 0/0/0\n"));
    }

private:
    static EventKind kind(EventMember rhythm) { return eventKind(EventFamily::EcgHR, rhythm); }
    static QString hours(const EcgSummaryReport &report)
    {
        QString lines;
        for (const auto &[day, stats] : report.days) {
            lines += day.toString(Qt::ISODate) + QLatin1Char('\n');
            for (const HrHourStats &hour : stats)
                lines += QStringLiteral("%1: %2 minutes, %3 QRS complexes, %4/%5/%6\n")
                             .arg(hour.hour)
                             .arg(hour.minutesUsed)
                             .arg(hour.qrsComplexes)
                             .arg(hour.minHeartRate)
                             .arg(hour.averageHeartRate)
                             .arg(hour.maxHeartRate);
        }
        return lines;
    }
    static QString episodes(const char *name, int count, const std::optional<ReportEvent> &longest)
    {
        return QStringLiteral("episodes of %1: %2, longest %3\n")
            .arg(QLatin1String(name))
            .arg(count)
            .arg(longest
                     ? lengthText(longest->durationMs) + QStringLiteral(" from ") + timeText(longest->startMs)
                     : QStringLiteral("-"));
    }
    static QString text(const ReportInput &input, const ReportConfiguration &configuration)
    {
        const EcgSummaryReport report = *ecgSummaryReport(input, configuration);
        const HeartRateEventStats &stats = report.stats;
        QString lines = QStringLiteral("ECG summary\n%1 QRS complexes, %2 premature beats\n"
                                       "AFib %3 % of the time, VTach and VFib %4 %, asystoles: %5\n"
                                       "heart rate %6 on average, lowest %7 at %8\n")
                            .arg(stats.qrsComplexes)
                            .arg(stats.pvcCount)
                            .arg(stats.percentTimeInAFIB)
                            .arg(stats.percentTimeInVTACHandVFIB)
                            .arg(stats.asystoleEventCount)
                            .arg(stats.averageHeartRate)
                            .arg(stats.minHeartRate)
                            .arg(timeText(stats.minHeartRateMs));
        lines += episodes("tachycardia", stats.tachyEpisodeEventsCount, stats.longestTachyEvent);
        lines += episodes("bradycardia", stats.bradyEpisodeEventsCount, stats.longestBradyEvent);
        const ParamStats &trend = report.heartRate.stats;
        lines +=
            QStringLiteral("%1 %2 to %3, mean %4\n")
                .arg(trend.param.label, figure(trend.lowest), figure(trend.highest), figure(trend.mean()));
        for (const ReportEvent &event : report.events)
            lines += timeText(event.startMs) + QLatin1Char(' ') + event.description + QLatin1Char('\n');
        return configuration.shows(ReportDisplayTypeEnum::Table) ? lines + hours(report) : lines;
    }
};

QTEST_GUILESS_MAIN(EcgSummaryReportTest)
#include "EcgSummaryReportTest.moc"
