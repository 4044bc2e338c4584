/*
 * Lays out reports of whole recordings, paints them as PDF and checks what a reader would find
 * there. Each default configuration is tried with all its parts and rules, and marks that collide
 * on a page are an error. For one night, the printed figures are compared with known ones, and
 * again after the comparators of the rules have changed.
 */
#include "Layouts.h"
#include "support/FullRecording.h"
#include "support/Night.h"
#include "trend/catalogue/Channels.h"

using namespace ChannelConstants;
using enum ReportTypeEnum;

class ReportLayoutsTest : public QObject {
    Q_OBJECT

private slots:
    // Look at them: build/dev/pictures/paper-*.png
    void everyPageIsLegible_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("reportType");
        for (const ReportConfiguration &choices : defaultReportConfigurationSet().configurations) {
            // Channel and report type, joined by a hyphen. The name is also the tag that look()
            // receives, so a picture can be traced to its row.
            const QString name =
                QStringLiteral("%1-%2").arg(choices.channelId).arg(static_cast<int>(choices.reportType));
            QTest::newRow(qPrintable(name)) << choices.channelId << static_cast<int>(choices.reportType);
        }
    }
    void everyPageIsLegible()
    {
        QFETCH(int, channel);
        QFETCH(int, reportType);
        // Static, so the recording is written and loaded once for all rows; const, so that no row
        // can alter it for the next.
        static const std::shared_ptr<const ReportInput> input = readSession(fullRecording({}));
        const std::vector<ReportPage> pages =
            pagesOf(input, {allChoices(channel, static_cast<ReportTypeEnum>(reportType))});
        if (pages.empty())
            return; // the recording has another channel for these
        Pdf(paintPdf(pages)).look(QTest::currentDataTag());
        for (const ReportPage &page : pages)
            QCOMPARE(collisions(page).join('\n'), "");
    }

    // Counted from the samples.
    void figuresOfANight()
    {
        const std::shared_ptr<const ReportInput> night = readSession(nightOnMonitor({}), 1);
        ReportConfiguration desaturations = defaultChoices(CHANNEL_TANDEL_ID, DESATURATIONS);
        const QString text =
            Pdf(paintPdf(pagesOf(night, {desaturations, defaultChoices(CHANNEL_TANDEL_ID, PERCENTTIMES)})))
                .text();
        // The figures fit together: 9 events at 1.978 per hour mean about 4.55 hours, and 0:06:32,
        // or 392 seconds, is 2.39% of that.
        for (const char *expected : {"9 Events: SpO₂ < 89%", "1.978/h", "0:06:32 (2.39%)", "97.12%", "2.88%"})
            QVERIFY2(text.contains(QString::fromUtf8(expected)), expected);
        QVERIFY(text.contains(QRegularExpression(QStringLiteral("\\b97 +40\\.17%"))));

        // Samples of exactly 89 now count as well, which raises the events from 9 to 13. Each rule
        // here must have a value limit.
        for (EventRule &rule : desaturations.eventRules)
            rule.valueLimit->comparator = Comparator::LessThanEqual;
        const QString others = textOf(pagesOf(night, {desaturations}));
        for (const char *expected : {"13 Events: SpO₂ ≤ 89%", "a drop in SpO₂ to at most 89%"})
            QVERIFY2(others.contains(QString::fromUtf8(expected)), qPrintable(others));
    }
};

PAPER_TEST_MAIN(ReportLayoutsTest)
#include "ReportLayoutsTest.moc"
