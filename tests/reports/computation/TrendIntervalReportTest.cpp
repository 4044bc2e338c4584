/*
 * Checks how a trend report divides a recording into slices of time and what each slice contains:
 * statistics per parameter, pairs of gases, sensors of regional oximetry, and events. Three tests
 * print the whole report and compare it with a golden file, the others look at the slices alone. A
 * report needs a ReportInput made from the recording and a configuration with the channel, the
 * parameters and the lengths of the slices. Tests that change cuts, sensor settings or the span do
 * so on the input, before the report is computed.
 */
#include "reports/computation/TrendIntervalReport.h"
#include "Recording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace CapnographyConstants;
using enum TimeInterval;

class TrendIntervalReportTest : public QObject {
    Q_OBJECT

private slots:
    // Set before each test and not once for all, because the test of the repeated hour changes the
    // zone of the whole process.
    void init() { qputenv("TZ", "UTC"); }

    // A sample on a border belongs to the slice that it begins.
    void slicesOfASession()
    {
        using namespace TandelConstants;
        const EventKind alarm = eventKind(EventFamily::SpO2, EventMember::ALARM_LOW);
        Recording night;
        // Each pair of runs makes 300 samples or 600 s, so the 70 falls exactly on the ten-minute
        // border. It has to be the lowest value of the second slice, while the 80 stays that of
        // the first.
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{1, 80}, {299, 97}, {1, 70}, {299, 97}});
        // The pulse rate stops after 300 s, so the second ten minutes have none. RR_ID is asked
        // for below but was not recorded.
        night.add(CHANNEL_TANDEL_ID, PR_ID, {{150, 60}});
        night.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, alarm, 600, 602);
        const ReportInput input = night.input();
        const auto report =
            trendIntervalReport(input, {.channelId = CHANNEL_TANDEL_ID,
                                        .paramIds = {SPO2_ID, PR_ID, RR_ID},
                                        .eventKinds = {alarm},
                                        .timeIntervals = {TEN_MINUTES, FULL_DURATION, ONE_HOUR}});
        compareWithGolden("Trends", text(*report));
    }

    void gasesAreDrawnInPairs()
    {
        Recording night;
        night.add(CHANNEL_CAPNOGRAPHY_ID, CAPNO_RR_ID, {{10, 14}});
        night.add(CHANNEL_CAPNOGRAPHY_ID, ETCO2_ID, {{10, 38}});
        night.add(CHANNEL_CAPNOGRAPHY_ID, ETO2_ID, {{10, 16}});
        // Fewer samples than its partner, so the mean of both depends on how it is weighted: by
        // samples it would be 244 / 14 or 17.43, by the two means 18.5. The golden text tells them
        // apart.
        night.add(CHANNEL_CAPNOGRAPHY_ID, FIO2_ID, {{4, 21}});
        ReportConfiguration choices{.channelId = CHANNEL_CAPNOGRAPHY_ID,
                                    .paramIds = {ETCO2_ID, FICO2_ID, ETO2_ID, FIO2_ID, CAPNO_RR_ID},
                                    .timeIntervals = {FULL_DURATION}};
        const ReportInput input = night.input();
        compareWithGolden("TrendsOfGases", text(*trendIntervalReport(input, choices)));

        // This parameter was chosen above as well, beside others that have data. By itself it
        // leaves nothing to draw, so there is no report.
        choices.paramIds = {FICO2_ID};
        QVERIFY(!trendIntervalReport(input, choices));
    }

    // The limit, the area below it and the user's baseline are those of the slice's samples.
    void sensorsOfRegionalOximetry()
    {
        using enum RegOxKind;
        const int rso2 = regOxParamId(RSO2, 1);
        const int change = regOxParamId(RSO2_BASELINE_DELTA, 1);
        const int otherSensor = regOxParamId(RSO2, 2);
        Recording night;
        // Ten minutes are 300 samples. The first slice stays at 60, above the limit of 50, and so
        // has no area below it; in the second slice 150 samples lie 10 below the limit for 300 s.
        night.add(CHANNEL_REGOX_ID, rso2, {{300, 60}, {150, 40}, {150, 60}});
        // The recorded change is 0 throughout, so any other change in the text was worked out from
        // the baseline of 50.
        night.add(CHANNEL_REGOX_ID, change, {{600, 0}});
        // A sensor that is chosen but has no value in the whole recording.
        night.add(CHANNEL_REGOX_ID, otherSensor, {{600, qQNaN()}});
        ReportInput input = night.input();
        input.sensorSettings = {{.sensor_id = 1, .base_line_value = 50, .auc_limit_value = 50}};
        // The window is calculated from the sensor settings, so this has to follow their
        // assignment.
        input.window.recalculate(input.trend->channelDataMap, input.sensorSettings);
        const auto report = trendIntervalReport(
            input, {.channelId = CHANNEL_REGOX_ID,
                    .paramIds = {rso2, change, otherSensor},
                    .sensors = {{RegOxConstants::POD_1_ID,
                                 {RegOxConstants::SENSOR_1_ID, RegOxConstants::SENSOR_2_ID}}},
                    .timeIntervals = {TEN_MINUTES}});
        compareWithGolden("TrendsOfRegionalOximetry", text(*report));
    }

    // Of three days between two recordings no page is left, but a flag that somebody set there has its
    // slice.
    void slicesWithoutAnythingAreLeftOut()
    {
        using namespace TandelConstants;
        constexpr int HOUR = 3600;
        Recording nights(60);
        nights.add(CHANNEL_TANDEL_ID, SPO2_ID, {{90, 97}}).add(CHANNEL_TANDEL_ID, PR_ID, {{30, 60}});
        // With slices of eight hours, 74 h falls into the one that begins at 72 h. The first
        // recording is over after 90 minutes, within the first slice, and the flag at 40 h begins
        // one that has no samples.
        nights.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 96}}, 74 * HOUR);
        const EventKind alarm = eventKind(EventFamily::SpO2, EventMember::ALARM_LOW);
        nights.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, alarm, 40 * HOUR, 40 * HOUR);
        const ReportInput input = nights.input();
        const auto report = trendIntervalReport(input, {.channelId = CHANNEL_TANDEL_ID,
                                                        .paramIds = {SPO2_ID, PR_ID},
                                                        .eventKinds = {alarm},
                                                        .timeIntervals = {EIGHT_HOURS}});
        QStringList slices;
        for (const TrendSlice &slice : report->timeIntervals.front().slices) {
            slices += QString::number((slice.span.startMs - Recording::START) / 1000 / HOUR);
            // Both parameters keep their section in each slice, even where one or both have no
            // samples, as around the flag.
            QCOMPARE(slice.sections.size(), size_t(2));
        }
        QCOMPARE(slices.join(QLatin1Char(' ')), QStringLiteral("0 40 72"));
    }

    void notesStayWhereTheChannelIsCut()
    {
        Recording night;
        night.add(CHANNEL_ECG_ID, EcgConstants::HR_ID, {{300, 60}});
        ReportInput input = night.input();
        const qint64 noteMs = Recording::START + 300'000;
        input.manualEvents = {{.timeMs = noteMs}};
        // The cut reaches from a minute before the note to a minute after it. It takes the samples
        // of the channel there, but the note does not belong to the channel and has to stay.
        input.window.cuts[CHANNEL_ECG_ID] = {{noteMs - 60'000, noteMs + 60'000}};
        const auto report = trendIntervalReport(
            input, {.channelId = CHANNEL_ECG_ID,
                    .paramIds = {EcgConstants::HR_ID},
                    .eventKinds = {eventKind(EventFamily::Generic, EventMember::MANUAL_EVENT)},
                    .timeIntervals = {FULL_DURATION}});
        QCOMPARE(report->timeIntervals.front().slices.front().events.size(), size_t(1));
    }

    // The clock shows 02:00 to 03:00 twice.
    void theRepeatedHourOfAutumnHasASliceOfItsOwn()
    {
        qputenv("TZ", "Europe/Berlin");
        // Given in UTC, as local time would be ambiguous here: midnight UTC is 02:00 summer time
        // in Berlin. An hour later the clock goes back from 03:00 to 02:00, so 00:00 and 01:00 UTC
        // are both shown as 02:00, and 02:00 UTC as 03:00.
        const qint64 midnight = QDateTime({2024, 10, 27}, {0, 0}, Qt::UTC).toMSecsSinceEpoch();
        Recording night(60);
        // 180 samples, one a minute, fill the three hours. The last argument is the offset from
        // the start of a recording in seconds, hence the division.
        night.add(CHANNEL_ECG_ID, EcgConstants::HR_ID, {{180, 60}},
                  static_cast<int>((midnight - Recording::START) / 1000));
        ReportInput input = night.input();
        // The span has to begin with these samples and not at the usual start of a recording, as
        // the slices are laid out over it.
        input.header.span.startMs = midnight;
        const auto report = trendIntervalReport(
            input,
            {.channelId = CHANNEL_ECG_ID, .paramIds = {EcgConstants::HR_ID}, .timeIntervals = {ONE_HOUR}});
        QStringList slices;
        for (const TrendSlice &slice : report->timeIntervals.front().slices)
            slices += timeText(slice.span.startMs) + QLatin1Char(' ') +
                      lengthText(slice.span.endMs - slice.span.startMs);
        QCOMPARE(slices.join(QStringLiteral(", ")),
                 QStringLiteral("02:00:00 1:00:00, 02:00:00 1:00:00, 03:00:00 1:00:00"));
    }

private:
    static QString text(const TrendSection &section)
    {
        const ParamStats &stats = section.stats;
        QString text =
            QStringLiteral("%1 %2 to %3, mean %4")
                .arg(stats.param.label, figure(stats.lowest), figure(stats.highest), figure(stats.mean()));
        if (!section.samples.empty()) {
            // The samples are runs, so the end of the line is the last sample of the last run.
            // This expects a run in the list to have at least one sample.
            const Sample &last = section.samples.back().back();
            text += QStringLiteral(", line ends %1 at %2").arg(timeText(last.ms), figure(last.value));
        }
        return text;
    }
    static QString text(const TrendGroupSection &pair)
    {
        return QStringLiteral("%1: %2; %3; mean of both %4")
            .arg(pair.label, text(pair.lower), text(pair.higher), figure(pair.average()));
    }
    static QString text(const RegOxSensorSection &sensor)
    {
        QStringList lines{sensor.podLabel + QStringLiteral(", ") + sensor.sensorLabel};
        for (const RegOxTrend &trend : sensor.trends) {
            lines += text(trend.section);
            // The area is printed only where a limit is set. If the limit is there without an
            // area, NaN goes to figure.
            if (trend.aucLimit)
                lines.back() += QStringLiteral(", area below %1: %2")
                                    .arg(*trend.aucLimit)
                                    .arg(figure(trend.aucValue.value_or(qQNaN())));
        }
        return lines.join(QLatin1Char('\n'));
    }
    static QString text(const TrendIntervalReport &report)
    {
        QString lines;
        for (const auto &[interval, slices] : report.timeIntervals) {
            lines += interval == FULL_DURATION
                         ? QStringLiteral("Full duration\n")
                         : QStringLiteral("Every %1 minutes\n").arg(lengthOf(interval).count());
            for (const auto &[span, sections, events] : slices) {
                lines += QStringLiteral("%1 to %2\n").arg(timeText(span.startMs), timeText(span.endMs));
                for (const auto &section : sections)
                    lines +=
                        std::visit([](const auto &one) { return text(one); }, section) + QLatin1Char('\n');
                for (const ReportEvent &event : events)
                    lines +=
                        timeText(event.startMs) + QLatin1Char(' ') + event.description + QLatin1Char('\n');
            }
        }
        return lines;
    }
};

QTEST_GUILESS_MAIN(TrendIntervalReportTest)
#include "TrendIntervalReportTest.moc"
