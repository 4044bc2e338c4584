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
            const QString name =
                QStringLiteral("%1-%2").arg(choices.channelUUID).arg(static_cast<int>(choices.reportType));
            QTest::newRow(qPrintable(name)) << choices.channelUUID << static_cast<int>(choices.reportType);
        }
    }
    void everyPageIsLegible()
    {
        QFETCH(int, channel);
        QFETCH(int, reportType);
        static const std::shared_ptr<const ReportInput> input = readSession(fullRecording({}));
        const std::vector<ReportPage> pages =
            pagesOf(input, {allChoices(channel, static_cast<ReportTypeEnum>(reportType))});
        if (pages.empty())
            return; // the recording has another channel for these
        Pdf(paintPdf(pages)).look(QTest::currentDataTag());
        for (const ReportPage &page : pages)
            QCOMPARE(collisions(page).join('\n'), "");
    }

    void desaturationsOfANight()
    {
        const QString text = textOf({defaultChoices(CHANNEL_TANDEL_UUID, DESATURATIONS)});
        for (const char *expected : {"9 Events: SpO₂ < 89%", "1.978/h", "0:06:32 (2.39%)"})
            QVERIFY2(text.contains(QString::fromUtf8(expected)), expected);
    }

private:
    static QString textOf(const std::vector<ReportConfiguration> &choices)
    {
        return Pdf(paintPdf(pagesOf(readSession(nightOnMonitor({}), 1), choices))).text();
    }
};

PAPER_TEST_MAIN(ReportLayoutsTest)
#include "ReportLayoutsTest.moc"
