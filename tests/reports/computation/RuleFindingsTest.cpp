/*
 * Checks how event rules are applied to a series of samples: when a stretch is long enough to be
 * an event, where it starts and ends, and how artifacts and cuts take samples away from it. Each
 * test lays out runs of samples by count and value, so times follow from the count and the
 * sampling period, which is 2 s unless the recording is given another. The simpler tests compare a
 * line of start times and lengths; those about artifacts look at the flagged ranges and the
 * remaining sample counts.
 */
#include "reports/computation/RuleFindings.h"
#include "Recording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace TandelConstants;

class RuleFindingsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { qputenv("TZ", "UTC"); }

    // An event lasts from its first sample to the first one that no longer fits, so 14 samples at
    // 2 s make 28 s and 15 make 30 s, which is just enough. The 60 samples before it put the start
    // at 120 s, or at 240 s for the 4 s of a handheld.
    void aRuleMustHoldLongEnough_data()
    {
        QTest::addColumn<int>("periodSec");
        QTest::addColumn<int>("samples");
        QTest::addColumn<QString>("events");
        QTest::newRow("28 s") << 2 << 14 << "";
        QTest::newRow("30 s") << 2 << 15 << "12:02:00 0:00:30";
        QTest::newRow("28 s of a handheld") << 4 << 7 << "";
        QTest::newRow("32 s of a handheld") << 4 << 8 << "12:04:00 0:00:32";
    }
    void aRuleMustHoldLongEnough()
    {
        QFETCH(int, periodSec);
        QFETCH(int, samples);
        Recording night(periodSec);
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}, {samples, 85}, {60, 97}});
        // An empty list of events joins to an empty string, which is what the rows that are too
        // short expect.
        QTEST(found(night, below(89, 30)), "events");
    }

    void aSampleWithoutValueEndsAnEvent()
    {
        Recording night;
        // The first event covers the samples at 0 to 8 s and ends with the last of them, not at
        // the missing one at 10 s. The second covers 12 to 16 s, up to the end of the recording,
        // and so lasts 4 s.
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{5, 85}, {1, qQNaN()}, {3, 85}});
        QCOMPARE(found(night, below(89, 1)), QStringLiteral("12:00:00 0:00:08, 12:00:12 0:00:04"));
    }

    // A handheld samples every 4 s; started again, it goes on beside the former rhythm.
    void aHandheldMayStartAgain()
    {
        Recording night(4);
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}});
        // The first part has samples up to 236 s and would go on at 240 s, but this one starts at
        // 242 s. Its low values come 60 samples later, at 482 s or 12:08:02, and 10 of them at 4 s
        // make 40 s.
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}, {10, 85}, {60, 97}}, 242);
        QCOMPARE(found(night, below(89, 30)), QStringLiteral("12:08:02 0:00:40"));
    }

    // 95 and 59 times 96 are 95.983 on average, but devices kept that as 96.
    void meansHaveElevenBits()
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{1, 95}, {59, 96}, {1, 93}, {30, 96}});
        // The limit is a distance below the mean of the 120 s before a sample, here 60 samples.
        // Eleven bits leave steps of 1/16 between 64 and 128, so 95.983 is rounded to 96 and 93
        // lies exactly 3 below it. With the unrounded mean the distance would be 2.983 and there
        // would be no event.
        const EventRule dip{
            .enabled = true, .valueLimit = Limit{Comparator::LessThanEqual, 3}, .windowSizeSeconds = 120};
        QCOMPARE(found(night, dip), QStringLiteral("12:02:00 0:00:02"));
    }

    void artifactsExcludeAnEventAndMarkWholeRows()
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}, {15, 85}, {60, 97}});
        // Second 129 lies in the row of 128 and second 133 in that of 132, so three whole rows are
        // flagged: 6 s of time, and 132 of the 135 samples left.
        addArtifact(night, EventMember::LOW_CONFIDENCE, 129, 133);
        const ReportInput input = night.input();
        const ReportSeries series = reportSeries(input, CHANNEL_TANDEL_ID, SPO2_ID);
        const FlaggedRows artifacts = flaggedRows(input, CHANNEL_TANDEL_ID, *series.param, artifactKinds());
        QCOMPARE(artifacts.timeMs(2000), 6000);
        QCOMPARE(statsOf(without(series.runs, artifacts)).count, 132);
        const RuleFindings found = applyRules({below(89, 30), below(89, 20)}, series, 2000, artifacts);
        QVERIFY(found.events.empty() && found.timesFoundTwice.empty());
        // Both rules match the same 30 s. The second rule counts its excluded event too, yet the
        // list of excluded events has it once. Without artifacts the same stretch is reported as
        // found twice.
        QCOMPARE(found.eventSummaries[1].numExcludedEvents, 1);
        QCOMPARE(found.excludedEvents.size(), size_t(1));
        QCOMPARE(applyRules({below(89, 30), below(89, 20)}, series, 2000).timesFoundTwice.size(), size_t(1));
    }

    // The sensor is off from 12:03:20 until the sample of 12:04:22, which is beside the rhythm of the first.
    void anArtifactMayOutlastARestart()
    {
        Recording night(4);
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}});
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}}, 242);
        addArtifact(night, EventMember::INVALID, 200, 262);
        const ReportInput input = night.input();
        const ReportSeries series = reportSeries(input, CHANNEL_TANDEL_ID, SPO2_ID);
        const FlaggedRows artifacts = flaggedRows(input, CHANNEL_TANDEL_ID, *series.param, artifactKinds());
        // Of the first part the samples at 200 to 236 s go, which are 10, and of the second those
        // at 242 to 262 s, which are 6. The sample at the very end of the artifact is flagged as
        // well.
        QCOMPARE(statsOf(without(series.runs, artifacts)).count, 120 - 10 - 6);
    }

    void anArtifactMayBeginInACut()
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}, {15, 85}, {60, 97}});
        addArtifact(night, EventMember::INVALID, 100, 124);
        ReportInput input = night.input();
        // The cut takes the samples from 90 to 110 s, the last one included, so the first one left
        // to flag is at 112 s although the artifact begins at 100 s.
        input.window.cuts[CHANNEL_TANDEL_ID] = {{Recording::START + 90'000, Recording::START + 110'000}};
        const FlaggedRows artifacts =
            flaggedRows(input, CHANNEL_TANDEL_ID, night.param(CHANNEL_TANDEL_ID, SPO2_ID), artifactKinds());
        QCOMPARE(artifacts.ranges.size(), size_t(1));
        QCOMPARE(artifacts.ranges[0].startMs - Recording::START, 112'000);
        QCOMPARE(artifacts.ranges[0].endMs - Recording::START, 124'000);
    }

private:
    static void addArtifact(Recording &night, EventMember member, int fromSec, int toSec)
    {
        night.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, eventKind(EventFamily::SpO2, member), fromSec, toSec);
    }
    static EventRule below(int value, int seconds)
    {
        return {.enabled = true,
                .valueLimit = Limit{Comparator::LessThan, value},
                .timeLimit = {Comparator::GreaterThanEqual, seconds}};
    }
    // Applies a single rule without artifacts and lists each event as start time and length,
    // separated by commas.
    static QString found(const Recording &night, const EventRule &rule)
    {
        const ReportInput input = night.input();
        QStringList events;
        const ReportSeries series = reportSeries(input, CHANNEL_TANDEL_ID, SPO2_ID);
        for (const RuleEvent &event : applyRules({rule}, series, input.periodMs()).events)
            events += timeText(event.startMs) + QLatin1Char(' ') + lengthText(event.durationMs);
        return events.join(QStringLiteral(", "));
    }
};

QTEST_GUILESS_MAIN(RuleFindingsTest)
#include "RuleFindingsTest.moc"
