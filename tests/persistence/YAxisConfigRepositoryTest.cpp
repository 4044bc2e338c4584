/*
 * Tests the stored ranges of the y axes against a new database for each test. init empties the
 * table first, so one test can count what addDefaultYAxisConfigs puts in and the other what
 * updateYAxisConfig changes.
 */
#include "persistence/YAxisConfigRepository.h"
#include "support/TestDatabase.h"

#include <QtTest>
#include <set>

class YAxisConfigRepositoryTest : public QObject {
    Q_OBJECT

private slots:
    void init()
    {
        m_database.emplace();
        // The condition "1" holds for every row, so no range is left from the creation of the
        // database.
        m_database->deleteRows<YAxisConfigRow>(QStringLiteral("1"));
    }
    void cleanup() { m_database.reset(); }

    void theFirstRangesComeFromTheCatalogue()
    {
        YAxisConfigRepository ranges(*m_database);
        ranges.addDefaultYAxisConfigs();

        // A set counts each pair of channel and parameter once, so 77 is the number of different
        // pairs, not of rows.
        std::set<std::pair<int, int>> params;
        for (const YAxisConfigRow &config : ranges.getAllYAxisConfigs())
            params.emplace(config.channel_uuid, config.parameter_uuid);
        QCOMPARE(params.size(), size_t(77));
        for (const int channelId : {7, 5}) { // blood pressure, alone and combined with temperature
            const auto systolic = ranges.getYAxisConfig(channelId, 700);
            QVERIFY(systolic);
            QCOMPARE(systolic->current_min_value, 40.0);
            QCOMPARE(systolic->current_max_value, 260.0);
        }
    }

    void aChangedRangeIsStoredOnce()
    {
        YAxisConfigRepository ranges(*m_database);
        QVERIFY(ranges.updateYAxisConfig(50, 50000, 1, 2));
        QVERIFY(ranges.updateYAxisConfig(50, 50000, 0.5, 3));
        // A limit that is not a number is refused, and the 0.5 and 3 stored before must survive
        // it.
        QVERIFY(!ranges.updateYAxisConfig(50, 50000, 0, qQNaN()));

        const std::vector<YAxisConfigRow> stored = ranges.getAllYAxisConfigs();
        QCOMPARE(stored.size(), size_t(1));
        QCOMPARE(stored.front().current_min_value, 0.5);
        QCOMPARE(stored.front().current_max_value, 3.0);
    }

private:
    std::optional<TestDatabase> m_database;
};

QTEST_GUILESS_MAIN(YAxisConfigRepositoryTest)
#include "YAxisConfigRepositoryTest.moc"
