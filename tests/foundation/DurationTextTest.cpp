/*
 * Checks the three ways to write a number of seconds: in words, as on a clock, and with days. Each
 * row has one duration and its text in all three, chosen where a form gains a part or changes. The
 * last test covers short labels, one day in the singular, and plurals.
 */
#include "foundation/DurationText.h"

#include <QtTest>

class DurationTextTest : public QObject {
    Q_OBJECT

private slots:
    void durationsInTheirForms_data()
    {
        QTest::addColumn<int>("seconds");
        QTest::addColumn<QString>("words");
        QTest::addColumn<QString>("clock");
        QTest::addColumn<QString>("span");
        QTest::newRow("nothing") << 0 << "0sec"
                                 << "00:00:00"
                                 << "0:00:00";
        // Leading parts of zero are left out in words, but the clock always has all three.
        QTest::newRow("seconds") << 5 << "5sec"
                                 << "00:00:05"
                                 << "0:00:05";
        QTest::newRow("minutes") << 65 << "1min 5sec"
                                 << "00:01:05"
                                 << "0:01:05";
        // Once there are hours, minutes and seconds are written even if they are 0.
        QTest::newRow("whole hour") << 3600 << "1h 0min 0sec"
                                    << "01:00:00"
                                    << "1:00:00";
        QTest::newRow("all parts") << 3725 << "1h 2min 5sec"
                                   << "01:02:05"
                                   << "1:02:05";
        // Exactly 4 days, 4 * 86400 s, are still given in hours by the words. An hour more, in the
        // next row, and they take the form with days, while the clock goes on counting hours: 97.
        QTest::newRow("4 days") << 345600 << "96h 0min 0sec"
                                << "96:00:00"
                                << "4 days, 0:00:00";
        QTest::newRow("beyond 4 days") << 349200 << "4 days, 1:00:00"
                                       << "97:00:00"
                                       << "4 days, 1:00:00";
    }
    void durationsInTheirForms()
    {
        QFETCH(int, seconds);
        QTEST(durationInWords(seconds), "words");
        QTEST(durationOnClock(seconds), "clock");
        QTEST(durationWithDays(seconds), "span");
    }

    void shortLabelsAndPlurals()
    {
        // The flag shortens min to m and sec to s; the hours keep their h.
        QCOMPARE(durationInWords(3725, true), QStringLiteral("1h 2m 5s"));
        // 93784 s are 86400 and 7384 more, which is 2 hours, 3 minutes and 4 seconds. A single day
        // has no s, unlike the 4 days above.
        QCOMPARE(durationWithDays(93784), QStringLiteral("1 day, 2:03:04"));
        QCOMPARE(plural(QStringLiteral("Event"), 1), QStringLiteral("Event"));
        // Only 1 is singular; 0 takes the plural.
        QCOMPARE(plural(QStringLiteral("Event"), 0), QStringLiteral("Events"));
    }
};

QTEST_GUILESS_MAIN(DurationTextTest)
#include "DurationTextTest.moc"
