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
        QTest::newRow("partly filled") << 4 << 10 << 4 << 0 << 3 << 3;
        QTest::newRow("full") << 10 << 10 << 7 << 7 << 6 << 0;
        QTest::newRow("full, next is the first") << 10 << 10 << 0 << 0 << 9 << 3;
        QTest::newRow("no records") << 0 << 10 << 0 << -1 << -1 << -1;
        QTest::newRow("no slots") << 0 << 0 << 0 << -1 << -1 << -1;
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
        QTEST(header.getOrderIndex(3).value_or(-1), "fourth");
    }
};

QTEST_GUILESS_MAIN(DeviceRecordsTest)
#include "DeviceRecordsTest.moc"
