/*
 * Checks what is left of a parameter's samples, statistics and events once cuts and a time window
 * are applied, and how measurements close in time are merged. Samples are written as seconds in a
 * string, fill turns them into milliseconds, and textOf writes the resulting runs in the same
 * notation, so a row reads as before and after. Cuts and windows are given in milliseconds.
 */
#include "trend/Trimming.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

Q_DECLARE_METATYPE(std::vector<TimeRange>)

namespace {

// A sample at each second; "|" in front of one is a gap of the parameter's own.
void fill(Parameter &param, const QString &seconds)
{
    for (const QString &word : seconds.split(QLatin1Char(' '))) {
        // A gap is stored as the index of the sample behind it: "0 2 | 20 22" gives gap 2. Each
        // sample's value equals its second, which makes the statistics easy to foresee.
        if (word == QLatin1String("|"))
            param.gaps.push_back(static_cast<int>(param.samples.size()));
        else
            param.samples.push_back({word.toLongLong() * 1000, word.toDouble()});
    }
}

QString textOf(const SampleRuns &runs)
{
    QStringList words;
    for (const std::span<const Sample> run : runs) {
        // Breaks from cuts and from gaps are written alike, since both merely end a run.
        if (!words.isEmpty())
            words << QStringLiteral("|");
        for (const Sample &sample : run)
            words << QString::number(sample.ms / 1000);
    }
    return words.join(QLatin1Char(' '));
}

} // namespace

class TrimmingTest : public QObject {
    Q_OBJECT

private slots:
    void cutsBreakTheLine_data()
    {
        QTest::addColumn<QString>("samples");
        QTest::addColumn<std::vector<TimeRange>>("cuts");
        QTest::addColumn<QString>("kept");
        const auto row = [](const char *name, const char *samples, std::vector<TimeRange> cuts,
                            const char *kept) { QTest::newRow(name) << samples << cuts << kept; };
        // Both ends belong to the cut, so the samples at 4 and 8 go along with the one at 6.
        row("in the middle", "0 2 4 6 8 10 12", {{4000, 8000}}, "0 2 | 10 12");
        row("from the first sample on", "0 2 4 6 8 10 12", {{0, 4000}}, "6 8 10 12");
        row("all but the last sample", "0 2 4 6 8 10 12", {{2000, 10'000}}, "0 | 12");
        row("up to the end", "0 2 4 6 8 10 12", {{2000, 4000}, {8000, 20'000}}, "0 | 6");
        row("everything", "0 2 4", {{0, 4000}}, "");
        // No sample lies in this cut, but the line must still be broken between 2 and 4.
        row("between two samples", "0 2 4 6", {{3000, 3500}}, "0 2 | 4 6");
        // A sample stands for its whole second: the one at 2 reaches to 2999 and is hit by this
        // cut, while a cut from 3000 on, as in the row above, spares it.
        row("within whole seconds", "0 2 4 6", {{2999, 4001}}, "0 | 6");
        row("no cut", "0 2 | 20 22", {}, "0 2 | 20 22");
        row("apart from a gap", "0 2 4 | 20 22 24", {{2000, 3000}}, "0 | 4 | 20 22 24");
        // The sample at 20 lies outside the cut but goes too, because the cut reaches into the gap
        // in front of it.
        row("touching a gap takes the samples beside it", "0 2 4 | 20 22 24", {{4000, 6000}}, "0 2 | 22 24");
        // Here 20 goes for the same reason, while 0, alone in its run, stays.
        row("over two gaps", "0 | 10 12 | 20 22 24", {{8000, 14'000}}, "0 | 22 24");
        row("no samples", "", {{4000, 8000}}, "");
    }
    void cutsBreakTheLine()
    {
        QFETCH(QString, samples);
        QFETCH(std::vector<TimeRange>, cuts);
        Parameter param(*findSpec(1, TandelConstants::SPO2_ID));
        // Splitting an empty string yields one empty word, which fill would turn into a sample at
        // 0.
        if (!samples.isEmpty())
            fill(param, samples);
        QTEST(textOf(runsWithoutCuts(param, cuts)), "kept");
    }

    void cutsSpareSpotChecksBesideThem()
    {
        Parameter param(*findSpec(ChannelConstants::CHANNEL_TEMP_ID, TemperatureConstants::TEMP_ID));
        fill(param, QStringLiteral("0 | 600 | 1200 | 1800"));
        // The first cut lies wholly in the gap between 0 and 600 and takes neither. The second
        // takes 1200 alone and leaves 1800 behind the next gap.
        const std::vector<TimeRange> cuts{{100'000, 200'000}, {1'100'000, 1'300'000}};
        QCOMPARE(textOf(runsWithoutCuts(param, cuts)), "0 | 600 | 1800");
    }

    void trimmedDataIsWhatTheWindowShows()
    {
        Parameter param(*findSpec(1, TandelConstants::SPO2_ID));
        fill(param, QStringLiteral("0 2 4 6 8 10 12"));
        // Index 4 is the sample at 8 seconds. It keeps its place in the line but must not count in
        // the statistics.
        param.samples[4].value = qQNaN();

        const TimeRange cut{4000, 6000};
        // The window starts within the second of sample 2 and ends within that of sample 10, so
        // both are included. The cut is passed as a view of one element.
        const TrimmedData trimmed(param, {2500, 10'900}, {&cut, 1});
        QCOMPARE(textOf(trimmed.samples), QStringLiteral("2 | 8 10"));
        const auto words = [](const ValueStats &stats, bool areWhole) {
            const auto [lowest, highest, mean] = textsOf(stats, 0, areWhole);
            return QStringList{lowest, highest, mean}.join(' ');
        };
        // Only 2 and 10 have values left, so the mean is (2 + 10) / 2 = 6. Whole values lose their
        // decimal in the lowest and highest, but the mean keeps it.
        QCOMPARE(words(trimmed.stats, false), QStringLiteral("2.0 10.0 6.0"));
        QCOMPARE(words(trimmed.stats, true), QStringLiteral("2 10 6.0"));

        // A window may hold a sample and still have no value, and then dashes take the place of
        // figures.
        const TrimmedData noValue(param, {8000, 8000});
        QCOMPARE(noValue.samples.size(), size_t(1));
        QCOMPARE(words(noValue.stats, true), QStringLiteral("- - -"));

        QVERIFY(TrimmedData(param, {13'000, 20'000}).samples.empty());
        // The last sample covers 12,000 to 12,999, so a range from 12,500 meets it and one from
        // 13,000 does not.
        QVERIFY(param.hasSampleIn({12'500, 13'000}));
        QVERIFY(!param.hasSampleIn({13'000, 14'000}));
    }

    // In seconds. The window reaches from 10 to 20.
    void anEventIsShownWhereAnyOfItLies_data()
    {
        QTest::addColumn<int>("from");
        QTest::addColumn<int>("to");
        QTest::addColumn<std::vector<TimeRange>>("cuts");
        QTest::addColumn<bool>("isShown");
        const auto row = [](const char *name, int from, int to, std::vector<TimeRange> cuts, bool isShown) {
            QTest::newRow(name) << from << to << cuts << isShown;
        };
        row("went on when the window began", 2, 11, {}, true);
        // An event that lasts some time no longer counts at its end, so ending at 10 is too early
        // for the window. One without duration, as at 10 or 20 below, counts at its single moment.
        row("was over when it began", 2, 10, {}, false);
        row("goes on through all of it", 2, 30, {}, true);
        row("a moment at the start", 10, 10, {}, true);
        row("a moment at the end", 20, 20, {}, true);
        row("a moment behind it", 21, 21, {}, false);
        row("goes on behind a cut", 12, 16, {{10'000, 14'000}}, true);
        // Between the cuts, 13 to 15 seconds remain visible.
        row("goes on between two cuts", 2, 30, {{4000, 13'000}, {15'000, 22'000}}, true);
        row("within a cut", 12, 14, {{12'000, 14'000}}, false);
        // The second cut begins one millisecond after the first ends, which leaves nothing to show
        // between them. The part from 2 to 10 lies before the window.
        row("within two cuts and before the window", 2, 18, {{10'000, 13'000}, {13'001, 19'000}}, false);
        row("a moment in a cut", 14, 14, {{12'000, 14'000}}, false);
    }
    void anEventIsShownWhereAnyOfItLies()
    {
        QFETCH(int, from);
        QFETCH(int, to);
        QFETCH(std::vector<TimeRange>, cuts);
        Parameter param(*findSpec(1, TandelConstants::SPO2_ID));
        param.events.push_back(
            {.timeMs = from * 1000, .endDateMs = to * 1000, .stateEnum = EventStateEnum::ACTIVE});
        QTEST(!shownEvents(param, cuts, {10'000, 20'000}).empty(), "isShown");
    }

    void measurementsOfTheSameSecondAreMerged()
    {
        const std::vector<Sample> samples{{0, 1}, {0, 2}, {1000, 3}, {2000, 4}, {3000, 5}};
        // The time is measured from the first sample of a group, not from the previous one: 0, 0
        // and 1000 go together, and 2000 opens the next. Otherwise samples one second apart would
        // all chain into a single group.
        const auto merged = mergedMeasurements({samples});
        QCOMPARE(merged.size(), size_t(2));
        QCOMPARE(merged[0].values, (std::vector<double>{1, 2, 3}));
        QCOMPARE(merged[1].ms, qint64(2000));
        QCOMPARE(merged[1].values, (std::vector<double>{4, 5}));
    }
};

QTEST_GUILESS_MAIN(TrimmingTest)
#include "TrimmingTest.moc"
