/*
 * Checks which time intervals a session of a given length is offered, by comparing their lengths
 * in minutes, joined to one text, with the text of each data row.
 */
#include "reports/configuration/ReportConfiguration.h"

#include <QtTest>

using namespace std::chrono_literals;

class ReportConfigurationTest : public QObject {
    Q_OBJECT

private slots:
    void offersIntervalsThatSuitTheSession_data()
    {
        QTest::addColumn<int>("sessionSec");
        QTest::addColumn<bool>("onlyUpperBound");
        QTest::addColumn<QString>("minutes");
        QTest::newRow("5 hours") << 5 * 3600 << false << "0 120 60 30";
        QTest::newRow("5 hours, as many as you like") << 5 * 3600 << true << "0 120 60 30 10 1";
        QTest::newRow("10 minutes") << 600 << false << "0 10 1";
        QTest::newRow("a moment") << 59 << false << "0";
    }
    void offersIntervalsThatSuitTheSession()
    {
        QFETCH(int, sessionSec);
        QFETCH(bool, onlyUpperBound);
        std::vector<TimeInterval> all;
        // Walks the enumerators by number and stops at ONE_MINUTE, so an enumerator placed after
        // it would not be tried.
        for (int i = 0; i <= static_cast<int>(TimeInterval::ONE_MINUTE); ++i)
            all.push_back(static_cast<TimeInterval>(i));
        QStringList minutes;
        // The 999 ms bring each session as close as possible to the next second: 59 becomes 59.999
        // seconds and must still not be offered one minute.
        for (const TimeInterval interval :
             getAvailableTimeIntervals(all, std::chrono::seconds(sessionSec) + 999ms, onlyUpperBound))
            minutes += QString::number(lengthOf(interval).count());
        QTEST(minutes.join(QLatin1Char(' ')), "minutes");
    }
};

QTEST_GUILESS_MAIN(ReportConfigurationTest)
#include "ReportConfigurationTest.moc"
