/*
 * Writes a simulated night to a folder in the format of a monitor or a handheld, reads it back
 * through parseDownload and compares a short summary of each channel. The parser gets nothing but
 * the folder, so it has to find out the format itself. Oxygen saturation and pulse rate must come
 * out the same for both devices; the remaining checks are for the monitor.
 */
#include "support/Night.h"
#include "support/QZDump.h"
#include "trend/catalogue/Parameters.h"
#include "trenddb/ParseDownload.h"

#include <QtTest>

using namespace TandelConstants;

namespace {

constexpr qint64 MORNING_MS = 1710000000000;

// "97 to 99, 2 gaps, 12 alarms"
QString describe(const ParsedTrend &trend, int paramId)
{
    // The channel must exist and hold samples: the result of the search is dereferenced unchecked,
    // and minmax has no answer for an empty range.
    const Parameter &param = *trend.channelDataMap.findParam(paramId);
    const auto [lowest, highest] = std::ranges::minmax(param.samples, {}, &Sample::value);
    // Events of this protocol are paired first, with the end of the trend as a limit; those of
    // other protocols are counted as they stand.
    const std::vector<DeviceEvent> alarms =
        trend.protocol == TrendProtocol::TAVREK
            ? pairTavrekEvents(param.events, {.firstDateMs = {}, .lastDateMs = trend.endDateMs})
            : param.events;
    // Other alarms are left out of the count, although the summary just says "alarms".
    const auto isLow = [](const DeviceEvent &event) {
        return event.label().contains(QLatin1String("Alarm Low"));
    };
    return QStringLiteral("%1 to %2, %3 gaps, %4 alarms")
        .arg(lowest.value)
        .arg(highest.value)
        .arg(param.gaps.size())
        .arg(std::ranges::count_if(alarms, isLow));
}

} // namespace

// What a clinician would see first.
class NightTest : public QObject {
    Q_OBJECT

private slots:
    void isReadAsItWasRecorded_data()
    {
        QTest::addColumn<bool>("isMonitor");
        QTest::newRow("monitor") << true;
        QTest::newRow("handheld") << false;
    }
    void isReadAsItWasRecorded()
    {
        QFETCH(bool, isMonitor);
        const QTemporaryDir folder;
        if (isMonitor) {
            DownloadInfo info;
            info.downloadTimeMs = MORNING_MS;
            info.serialNumber = QStringLiteral("1234567");
            writeTavrekDownload(folder.path(), nightOnMonitor(info.serialNumber), info);
        } else {
            // Without an offset in the text, Qt takes this as local time.
            const QDateTime evening =
                QDateTime::fromString(QStringLiteral("2024-03-08T22:30:00"), Qt::ISODate);
            writeQZDownload(folder.path(), qzDump(nightOnHandheld(evening)));
        }
        const auto [status, trend] = parseDownload(folder.path());
        // Stops the test with the parser's status before the empty result could be dereferenced.
        QVERIFY2(trend, qPrintable(statusText(status)));

        const std::vector<Sample> &spo2 = trend->channelDataMap.findParam(SPO2_UUID)->samples;
        // From first to last sample: 28,800 - 2 = 28,798 seconds, or 28,798,000 ms.
        QCOMPARE(spo2.back().ms - spo2.front().ms, (8 * 3600 - 2) * 1000);
        QCOMPARE(describe(*trend, SPO2_UUID), QStringLiteral("81 to 98, 2 gaps, 19 alarms"));
        QCOMPARE(describe(*trend, PR_UUID), QStringLiteral("49 to 83, 2 gaps, 0 alarms"));
        if (!isMonitor)
            return;
        QCOMPARE(describe(*trend, CapnographyConstants::CAPNO_RR_UUID),
                 QStringLiteral("1 to 16, 1 gaps, 20 alarms"));
        const std::vector<DeviceSession> &sessions = trend->sessions;
        QCOMPARE(std::ranges::count(sessions, true, &DeviceSession::isOn), 2);
        // front() needs a list that isn't empty, which the count of two has just established.
        QCOMPARE(sessions.front().patientLabel, QStringLiteral("Doe, Jane"));
    }
};

QTEST_GUILESS_MAIN(NightTest)
#include "NightTest.moc"
