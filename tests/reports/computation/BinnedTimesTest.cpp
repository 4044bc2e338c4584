/*
 * Sorts recorded values into bins and checks how long each bin lasted, as a percentage or as a
 * time. Recording supplies the samples as pairs of a count and a value, and the text helpers turn
 * a report into lines that are compared with a golden file or a literal.
 */
#include "reports/computation/BinnedTimes.h"
#include "Recording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace TandelConstants;

class BinnedTimesTest : public QObject {
    Q_OBJECT

private slots:
    void percentAndActualTimes()
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{300, 97}, {100, 98}, {5, qQNaN()}});
        night.add(CHANNEL_TANDEL_ID, PI_ID, {{3, 1.5}, {1, 21.3}});
        night.add(CHANNEL_TANDEL_ID, SORRIT_ID, {{1, 0.05}, {2, 0.1}, {1, 0.3}, {1, 0.95}});
        // Without a single valid value this parameter cannot fill a report alone, which the last
        // check of this test confirms.
        night.add(CHANNEL_TANDEL_ID, PR_ID, {{10, qQNaN()}});
        const ReportInput input = night.input();
        const ReportConfiguration choices{.channelId = CHANNEL_TANDEL_ID,
                                          .paramIds = {SORRIT_ID, SPO2_ID, PR_ID, RR_ID, PI_ID}};
        compareWithGolden("PercentAndActualTimes",
                          text("% times", *percentTimesReport(input, choices)) +
                              text("Actual times", *actualTimesReport(input, choices)));

        QVERIFY(!actualTimesReport(input, {.channelId = CHANNEL_TANDEL_ID, .paramIds = {PR_ID}}));
    }

    // Its range is -99.9 to 99.9.
    void theChangeOfHaemoglobinHasBinsOfOne()
    {
        const int deltaChb = regOxParamId(RegOxKind::DELTA_CHB, 1);
        Recording night;
        // A sample counts for two seconds and a value on a border belongs to the bin above it. So
        // 0 and 0.9 share the bin 0 to 1 with (3 + 4) * 2 = 14 seconds, while 1 opens the next
        // with 5 * 2 = 10.
        night.add(CHANNEL_REGOX_ID, deltaChb, {{1, -99.9}, {2, -0.5}, {3, 0}, {4, 0.9}, {5, 1}, {6, 99.9}});
        const auto report =
            actualTimesReport(night.input(), {.channelId = CHANNEL_REGOX_ID, .paramIds = {deltaChb}});
        QCOMPARE(binsOf(report->sections.front()),
                 QStringLiteral("-100 to -99 0:00:02, -1 to 0 0:00:04, 0 to 1 0:00:14, "
                                "1 to 2 0:00:10, 99 to 100 0:00:12"));
    }

private:
    static QString text(const BinnedTimesSection &section, double value)
    {
        // Actual times are in seconds and lengthText takes milliseconds; the cast drops a fraction
        // of a second first.
        return section.binType == BinType::PERCENT_TIMES ? figure(value) + QStringLiteral(" %")
                                                         : lengthText(static_cast<qint64>(value) * 1000);
    }
    static QString binsOf(const BinnedTimesSection &section)
    {
        QStringList bins;
        for (const auto &[low, high, value] : section.binnedValues) {
            // Empty bins are left out, which keeps the expected texts short.
            if (value > 0)
                bins += QStringLiteral("%1 to %2 %3").arg(figure(low), figure(high), text(section, value));
        }
        return bins.join(QStringLiteral(", "));
    }
    static QString text(const char *title, const BinnedTimesReport &report)
    {
        QString lines = QStringLiteral("%1, drawn in %2\n").arg(QLatin1String(title), report.unit);
        for (const BinnedTimesSection &section : report.sections) {
            lines += QStringLiteral("%1: %2; at most %3\n")
                         .arg(section.param.label, binsOf(section), text(section, section.maxBinValue()));
        }
        return lines;
    }
};

QTEST_GUILESS_MAIN(BinnedTimesTest)
#include "BinnedTimesTest.moc"
