/*
 * Checks that events, cuts, crops and sensor settings are stored with the session they belong to
 * and come back unchanged or replaced as a whole. Before each test, init builds a database with
 * two neighbouring sessions, whose ids m_first and m_second the tests pass on, alone or together
 * through shown. Edits go in through SessionEditRepository. They are read back as short texts or
 * lists of whole seconds, and in a few tests rows are read or written directly, to check the
 * stored form.
 */
#include "persistence/SessionEditRepository.h"
#include "persistence/SessionRepositories.h"
#include "support/TestDatabase.h"
#include "trend/catalogue/ManualEvents.h"

#include <QtTest>

// An import holds two sessions, one right after the other: samples at 0, 2, … 10 s and at 12, 14, … 20 s.
class SessionEditRepositoryTest : public QObject {
    Q_OBJECT

private slots:
    void init()
    {
        m_database.emplace();
        m_first = addSession(0, 10);
        m_second = addSession(12, 20);
    }
    void cleanup() { m_database.reset(); }

    void eachSessionKeepsItsOwnEvents()
    {
        SessionEditRepository edits(*m_database);
        // The times are out of order on purpose, since the lists below have to come back sorted by
        // time. An event at 20 is still inside, as the last sample belongs to its session.
        for (const int second : {15, 3, 11, 20}) { // 11 lies between the last sample and the next session
            PlacedEvent event = catalogueEvent(second);
            QVERIFY(edits.createNewManualEvent(event, shown()));
            QVERIFY(event.manualEventId != 0);
        }
        // No session reaches 22 s, so nothing is stored and the event keeps the id 0 of one that
        // was never saved.
        PlacedEvent outside = catalogueEvent(22);
        QVERIFY(!edits.createNewManualEvent(outside, shown()));
        QCOMPARE(outside.manualEventId, 0);
        QCOMPARE(seconds(edits.getManualEvents({m_first})), (QVector<qint64>{3, 11}));
        QCOMPARE(seconds(edits.getManualEvents({m_second})), (QVector<qint64>{15, 20}));
        // The order in which the sessions are named has no influence on that of the events.
        QCOMPARE(seconds(edits.getManualEvents({m_second, m_first})), (QVector<qint64>{3, 11, 15, 20}));
    }

    void anEventMovesToTheSessionOfItsNewTime()
    {
        SessionEditRepository edits(*m_database);
        PlacedEvent event = catalogueEvent(3);
        edits.createNewManualEvent(event, shown());
        event.timeMs = 30'000;
        // A time outside both sessions is refused as a whole, and the stored event stays at 3 s
        // although the caller's copy already says 30.
        QVERIFY(!edits.updateManualEvent(event, shown()));
        QCOMPARE(seconds(edits.getManualEvents({m_first})), QVector<qint64>{3});
        event.timeMs = 14'000;
        QVERIFY(edits.updateManualEvent(event, shown()));
        QCOMPARE(seconds(edits.getManualEvents({m_first})), QVector<qint64>());
        QCOMPARE(seconds(edits.getManualEvents({m_second})), QVector<qint64>{14});

        QVERIFY(edits.deleteManualEvent(event.manualEventId));
        // Once the event is gone, deleting and updating it report false rather than throw.
        QVERIFY(!edits.deleteManualEvent(event.manualEventId));
        QVERIFY(!edits.updateManualEvent(event, shown()));
    }

    void eventsAreStoredWithTheirMeaning()
    {
        SessionEditRepository edits(*m_database);
        PlacedEvent fromCatalogue = catalogueEvent(1);
        PlacedEvent own;
        own.timeMs = 2'000;
        own.eventId = 418;
        own.eventData = QStringLiteral("fed, then asleep");
        edits.createNewManualEvent(fromCatalogue, shown());
        edits.createNewManualEvent(own, shown());

        const auto rows = m_database->getAllItems<ManualEventRow>();
        QCOMPARE(rows[0].event_data, QStringLiteral("ICU Cautionary Apnea"));
        QVERIFY(!rows[0].is_custom && rows[0].is_user_added);
        QVERIFY(rows[1].is_custom);
        // An event of the user's own has no type or category in the catalogue. Its row holds its
        // own id in both columns, and reading turns that back into no value, as checked below.
        QCOMPARE(rows[1].event_type_id, std::optional(rows[1].manual_event_id));
        QCOMPARE(rows[1].event_category_id, std::optional(rows[1].manual_event_id));

        const auto events = edits.getManualEvents({m_first});
        QCOMPARE(events[0].eventTypeId, std::optional(101));
        QCOMPARE(events[0].eventCategoryId, std::optional(201));
        QVERIFY(!events[1].eventTypeId && !events[1].eventCategoryId);
        QCOMPARE(events[1].label(), own.eventData);
    }

    void cutsEndWithTheirSession()
    {
        SessionEditRepository edits(*m_database);
        const std::vector<TimeRange> cuts{
            {-5'000, -1'000}, {-1'000, 2'000}, {8'000, 14'000}, {18'000, 99'000}};
        // This cut is to be gone after the next call, because saving replaces all cuts of the
        // channel in these sessions.
        QVERIFY(edits.saveTrendEdits(shown(), TANDEL, {{4'000, 16'000}}));
        QVERIFY(edits.saveTrendEdits(shown(), TANDEL, cuts));
        QVERIFY(edits.saveTrendEdits(shown(), NUVEX, {{4'000, 6'000}}));
        // Each cut is clipped to each session. The one from 8 to 14 s becomes 8-10 and 12-14, the
        // one from -1 to 2 starts at 0, the one to 99 ends at 20, and the one before 0 vanishes.
        QCOMPARE(cutsOf({m_first}, TANDEL), QStringLiteral("0-2 8-10"));
        QCOMPARE(cutsOf({m_second}, TANDEL), QStringLiteral("12-14 18-20"));
        QCOMPARE(cutsOf({m_second, m_first}, TANDEL), QStringLiteral("0-2 8-10 12-14 18-20"));

        // One unknown session makes the whole call fail. The empty list would otherwise have
        // removed the cuts of the first session, which are still there below.
        QVERIFY(!edits.saveTrendEdits({m_first, 99}, TANDEL, {}));
        QVERIFY(edits.saveTrendEdits({m_second}, TANDEL, {}));
        QCOMPARE(cutsOf({m_first}, TANDEL), QStringLiteral("0-2 8-10"));
        QCOMPARE(cutsOf({m_second}, TANDEL), QString());
        QCOMPARE(cutsOf({m_first}, NUVEX), QStringLiteral("4-6"));
    }

    // Their cuts may touch each other, or end before they begin, and their crops name a channel.
    void editsOfEarlierVersionsAreUnderstood()
    {
        // Writes rows directly to the table, past the repository, because saveTrendEdits would not
        // store them in this form.
        const auto store = [this](ModificationType type, TimeRange range) {
            ModificationRow row{.continuous_session_id = m_first,
                                .start_date_milliseconds = range.startMs,
                                .end_date_milliseconds = range.endMs,
                                .modification_channel_uuid = TANDEL,
                                .modification_type = type};
            m_database->createNewItem(row);
        };
        for (const TimeRange &cut :
             {TimeRange{6'000, 8'000}, {2'000, 4'000}, {4'000, 5'000}, {15'000, 10'000}})
            store(ModificationType::Cut, cut);
        store(ModificationType::Crop, {0, 9'000});
        // Reading sorts the cuts, joins 2-4 and 4-5 where they touch, and leaves out the one from
        // 15 to 10. The crop does not show up among them.
        QCOMPARE(cutsOf({m_first}, TANDEL), QStringLiteral("2-5 6-8"));

        SessionEditRepository edits(*m_database);
        edits.saveTrendEdits({m_first}, TANDEL, {});
        QCOMPARE(cutsOf({m_first}, TANDEL), QString());
        // Saving cuts without a crop leaves a stored crop alone, even one that names the same
        // channel.
        QVERIFY(edits.getTrendEdits({m_first}).crop);
    }

    void aCropIsThatOfOneSession()
    {
        SessionEditRepository edits(*m_database);
        QVERIFY(edits.saveTrendEdits({m_first}, TANDEL, {{4'000, 5'000}}, TimeRange{2'000, 8'000}));
        QVERIFY(edits.saveTrendEdits({m_first}, TANDEL, {{4'000, 5'000}}, TimeRange{4'000, 6'000}));
        const auto crop = edits.getTrendEdits({m_first}).crop;
        QVERIFY(crop && crop->startMs == 4'000 && crop->endMs == 6'000);
        // Asking for two sessions gives no crop, even though one of them has one.
        QVERIFY(!edits.getTrendEdits(shown()).crop);

        // Given a type, the deletion takes that kind of edit alone; without one it takes the crop
        // as well.
        edits.deleteTrendEdits(shown(), ModificationType::Cut);
        QCOMPARE(cutsOf({m_first}, TANDEL), QString());
        QVERIFY(edits.getTrendEdits({m_first}).crop);
        edits.deleteTrendEdits(shown());
        QVERIFY(!edits.getTrendEdits({m_first}).crop);
    }

    void sensorSettingsCanBeTakenBack()
    {
        SessionEditRepository edits(*m_database);
        // Writes each setting as sensor:baseline/limit, with -1 for a value that is not set, in
        // the order in which the repository gives them.
        const auto settings = [&] {
            QStringList texts;
            for (const RegOxConfigRow &config : edits.getRegOxConfigs(m_first)) {
                texts += QStringLiteral("%1:%2/%3")
                             .arg(config.sensor_id)
                             .arg(config.base_line_value.value_or(-1))
                             .arg(config.auc_limit_value.value_or(-1));
            }
            return texts.join(QLatin1Char(' '));
        };
        QVERIFY(edits.saveRegOxConfig({m_first}, 1, 70, 50));
        QVERIFY(edits.saveRegOxConfig({m_first}, 2, 65, {}));
        QVERIFY(edits.saveRegOxConfig({m_first}, 1, {}, 50));
        // Sensor 1 now comes last and has lost its 70. Saving puts a new setting in place of the
        // old one and does not merge the two, so a caller has to pass both values each time.
        QCOMPARE(settings(), QStringLiteral("2:65/-1 1:-1/50"));
        // With neither value given, the setting is removed rather than stored empty.
        QVERIFY(edits.saveRegOxConfig({m_first}, 2, {}, {}));
        QCOMPARE(settings(), QStringLiteral("1:-1/50"));
        QVERIFY(!edits.saveRegOxConfig({m_first, 99}, 1, 70, 50));
        QCOMPARE(settings(), QStringLiteral("1:-1/50"));
    }

    void aFailedEditLeavesTheFormerOne()
    {
        SessionEditRepository edits(*m_database);
        edits.saveTrendEdits({m_first}, TANDEL, {{2'000, 4'000}});
        edits.saveRegOxConfig({m_first}, 1, 70, 50);
        // The triggers refuse new rows but not deletions. They have to come after the first edits,
        // which could not be stored otherwise.
        for (const char *table : {"modification", "regox_config"}) {
            m_database->execute(QStringLiteral("CREATE TRIGGER refuse_%1 BEFORE INSERT ON %1 "
                                               "BEGIN SELECT RAISE(ABORT, 'refused'); END")
                                    .arg(QLatin1String(table)));
        }
        QVERIFY_EXCEPTION_THROWN(edits.saveTrendEdits({m_first}, TANDEL, {{6'000, 8'000}}), DatabaseError);
        QVERIFY_EXCEPTION_THROWN(edits.saveRegOxConfig({m_first}, 1, 60, 50), DatabaseError);
        // The former rows have to give way to the new ones in the same transaction. If the removal
        // were kept when the insert fails, both edits would be gone here.
        QCOMPARE(cutsOf({m_first}, TANDEL), QStringLiteral("2-4"));
        QCOMPARE(edits.getRegOxConfigs(m_first).at(0).base_line_value, std::optional(70));
    }

private:
    static constexpr int TANDEL = 1;
    static constexpr int NUVEX = 2;

    qint64 addSession(int firstSecond, int lastSecond)
    {
        // The row needs a name because createNewItem writes the new id into it.
        ContinuousSessionRow session{.start_date_milliseconds = firstSecond * 1000,
                                     .end_date_milliseconds = lastSecond * 1000};
        m_database->createNewItem(session);
        return session.continuous_session_id;
    }
    std::vector<qint64> shown() const { return {m_first, m_second}; }

    static PlacedEvent catalogueEvent(int second)
    {
        // The id stays at its default of 0 until the event is stored.
        PlacedEvent event;
        event.timeMs = second * 1000;
        event.eventTypeId = static_cast<int>(ManualEventTypeEnum::ICU);
        event.eventCategoryId = static_cast<int>(ManualEventCategoryEnum::CAUTIONARY);
        event.eventId = static_cast<int>(ManualEventEnum::APNEA);
        return event;
    }
    static QVector<qint64> seconds(const std::vector<PlacedEvent> &events)
    {
        // Keeps the order of the events, so that comparing the result also checks how they were
        // sorted.
        QVector<qint64> times;
        for (const PlacedEvent &event : events)
            times += event.timeMs / 1000;
        return times;
    }
    QString cutsOf(const std::vector<qint64> &sessions, int channelId)
    {
        // Asks a new repository each time, so the text shows what is in the database. A channel
        // without cuts gives an empty text.
        TrendEdits edits = SessionEditRepository(*m_database).getTrendEdits(sessions);
        QStringList texts;
        for (const TimeRange &cut : edits.cuts[channelId])
            texts += QStringLiteral("%1-%2").arg(cut.startMs / 1000).arg(cut.endMs / 1000);
        return texts.join(QLatin1Char(' '));
    }

    // Held as an optional so that init can build it anew and cleanup can drop it, which keeps the
    // edits of one test from the next.
    std::optional<TestDatabase> m_database;
    qint64 m_first = 0;
    qint64 m_second = 0;
};

QTEST_GUILESS_MAIN(SessionEditRepositoryTest)
#include "SessionEditRepositoryTest.moc"
