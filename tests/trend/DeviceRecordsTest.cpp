/*
 * Tests two calculations on what a device stores. The first finds the oldest and newest record in
 * a ring of slots from the numbers in its header. The second tells which sessions on a device
 * belong to other patients than a given recording, judged by time and name. Sessions are written
 * as short texts, which sessionOf() turns into records and back-references turn into texts again,
 * so the tables stay readable.
 */
#include "trend/DeviceRecords.h"

#include <QtTest>

class DeviceRecordsTest : public QObject {
    Q_OBJECT

private slots:
    void slotRingKnowsItsAgeOrder_data()
    {
        QTest::addColumn<int>("count");
        QTest::addColumn<int>("slotCount");
        QTest::addColumn<int>("next");
        QTest::addColumn<int>("oldest"); // -1: absent
        QTest::addColumn<int>("newest");
        QTest::addColumn<int>("fourth");
        // As long as slots are free, the oldest record is in slot 0 and the newest just before the
        // next one to be written.
        QTest::newRow("partly filled") << 4 << 10 << 4 << 0 << 3 << 3;
        // In a full ring the next slot to be overwritten holds the oldest record. The fourth is
        // then three further on, with a wrap: (7 + 3) mod 10 = 0. In the row below, the newest
        // wraps the other way, from 0 to 9.
        QTest::newRow("full") << 10 << 10 << 7 << 7 << 6 << 0;
        QTest::newRow("full, next is the first") << 10 << 10 << 0 << 0 << 9 << 3;
        QTest::newRow("no records") << 0 << 10 << 0 << -1 << -1 << -1;
        QTest::newRow("no slots") << 0 << 0 << 0 << -1 << -1 << -1;
        // A count that exceeds the slots can't be true, so the header yields no index at all.
        QTest::newRow("more records than slots") << 11 << 10 << 3 << -1 << -1 << -1;
    }
    void slotRingKnowsItsAgeOrder()
    {
        QFETCH(int, count);
        QFETCH(int, slotCount);
        QFETCH(int, next);
        const SpotCheckRing header{1, count, slotCount, next};
        QTEST(header.oldestRecordIndex().value_or(-1), "oldest");
        QTEST(header.newestRecordIndex().value_or(-1), "newest");
        // The argument counts from the oldest record, starting at 0.
        QTEST(header.getOrderIndex(3).value_or(-1), "fourth");
    }

    // Sessions as "patient from-to", in hours.
    void aRecordingHasNothingOfOthers_data()
    {
        QTest::addColumn<QStringList>("all");
        QTest::addColumn<QStringList>("recording");
        QTest::addColumn<QStringList>("others");
        const QStringList all{"Brown 0-4", "Adams 1-3", "Brown 3-4", " 1-2", "Clark 4-6"};
        // Clark starts at the hour when Brown ends. Touching is not overlapping, so he isn't among
        // the others.
        QTest::newRow("another patient") << all << QStringList{"Brown 0-4"} << QStringList{"Adams 1-3"};
        QTest::newRow("the other way round") << all << QStringList{"Adams 1-3"} << QStringList{"Brown 0-4"};
        QTest::newRow("without a name") << all << QStringList{" 1-2"} << QStringList();
        // No session has this range, so there is no name to tell others by.
        QTest::newRow("of no device") << all << QStringList{"Brown 0-5"} << QStringList();
        QTest::newRow("known to both devices, by two names")
            << QStringList{"Brown 0-4", "Night 0-4"} << QStringList{"Brown 0-4"} << QStringList();
        // Clark's session lies wholly between the two parts of the recording and is still found:
        // the pause counts as part of its time. If Adams is part of the recording too, only Clark
        // is left.
        const QStringList paused{"Brown 0-1", "Adams 1-5", "Brown 3-4", "Clark 2-3"};
        QTest::newRow("others in a pause")
            << paused << QStringList{"Brown 0-1", "Brown 3-4"} << QStringList{"Adams 1-5", "Clark 2-3"};
        QTest::newRow("two patients combined")
            << paused << QStringList{"Brown 0-1", "Adams 1-5"} << QStringList{"Clark 2-3"};
        // Brown's first session ends where the recorded one starts, so both count as one stretch
        // from 0 to 4. That takes in Adams at 0-1, but not at 5-6.
        const QStringList moved{"Brown 0-2", "Brown 2-4", "Adams 0-1", " 1-2", "Adams 5-6"};
        QTest::newRow("others beside a session that goes on")
            << moved << QStringList{"Brown 2-4"} << QStringList{"Adams 0-1"};
        // Of Brown, with a monitor that still bore the name of Adams and then went back to him.
        QTest::newRow("combined, and once under two names")
            << QStringList{"Brown 0-2", "Adams 0-2", "Brown 2-4", "Adams 3-4"}
            << QStringList{"Brown 0-2", "Brown 2-4"} << QStringList{"Adams 3-4"};
    }
    void aRecordingHasNothingOfOthers()
    {
        QFETCH(QStringList, all);
        QFETCH(QStringList, recording);
        std::vector<DeviceSession> sessions;
        std::ranges::transform(all, std::back_inserter(sessions), sessionOf);
        // The function is given times alone and has to find the patients of the recording by
        // matching these with the sessions.
        std::vector<TimeRange> ranges;
        for (const QString &text : recording)
            ranges.push_back(sessionOf(text).range());
        QStringList others;
        // Sessions are in the order of their texts, so the position of one is also the index of
        // the other.
        for (const DeviceSession &session : sessionsOfOthers(sessions, ranges))
            others += all[static_cast<int>(std::ranges::find(sessions, session) - sessions.begin())];
        QTEST(others, "others");
    }

private:
    // "Adams 1-3" gives 2 × 1800 = 3600 records, one every two seconds, from 3,600,000 ms on. The
    // text is cut at its first space, so " 1-2" has an empty name.
    static DeviceSession sessionOf(const QString &text)
    {
        const QStringList hours = text.section(QLatin1Char(' '), 1).split(QLatin1Char('-'));
        return {.numOfRecords = (hours[1].toInt() - hours[0].toInt()) * 1800,
                .startTimeMs = hours[0].toInt() * 3'600'000,
                .patientLabel = text.section(QLatin1Char(' '), 0, 0)};
    }
};

QTEST_GUILESS_MAIN(DeviceRecordsTest)
#include "DeviceRecordsTest.moc"
