/*
 * Tests the order, paging and filters of the lists that the repositories read from the database.
 * Each test stores rows through the add helpers at the end of the class or through a repository,
 * then reads them back. Sessions carry a short name in download_directory, so names() can turn a
 * list into one text, such as "c b a d", to compare with the expected one.
 */
#include "persistence/CustomEventRepository.h"
#include "persistence/ImportRepository.h"
#include "persistence/SessionRepositories.h"
#include "support/TestDatabase.h"

#include <QtTest>

// Lets Qt Test store the enum in a data column and fetch it again.
Q_DECLARE_METATYPE(ContinuousSessionColumn::Enum)
Q_DECLARE_METATYPE(SpotCheckSessionColumn::Enum)

using Continuous = ContinuousSessionColumn::Enum;
using SpotCheck = SpotCheckSessionColumn::Enum;

namespace {

// The helpers give this import to all sessions and spot checks, so a query for it covers
// everything that a test has added.
constexpr qint64 IMPORT = 1;

// Milliseconds for a full hour in March 2024 in the time zone of the computer, so the expected
// dates and times of day are the same in any zone.
qint64 localTime(int day, int hour)
{
    return QDateTime(QDate(2024, 3, day), QTime(hour, 0)).toMSecsSinceEpoch();
}

// The tests name sessions by their folders.
template <class Session> QString names(const std::vector<Session> &sessions)
{
    QStringList names;
    for (const Session &session : sessions)
        names += session.download_directory;
    return names.join(QLatin1Char(' '));
}

} // namespace

class ListsTest : public QObject {
    Q_OBJECT

private slots:
    // A new database for each test and data row, so ids and totals start afresh.
    void init() { m_database.emplace(); }
    void cleanup() { m_database.reset(); }

    // Where the key is the same, sessions stay in the order a, b, c, d in both directions.
    void continuousSessionsAreSorted_data()
    {
        QTest::addColumn<Continuous>("role");
        QTest::addColumn<QString>("ascending");
        QTest::addColumn<QString>("descending");
        // The dates decide before the hours: c is from the 4th at 23:00, b and a from the 5th at
        // 8:00 and 9:00, d from the 6th.
        QTest::newRow("start") << Continuous::StartDateTime << "c b a d"
                               << "d a b c";
        // a and b are both from the 5th, so b does not come first although it started earlier.
        QTest::newRow("date") << Continuous::StartDate << "c a b d"
                              << "d a b c";
        // The day is ignored: b and d both start at 8:00, a at 9:00 and c at 23:00.
        QTest::newRow("time of day") << Continuous::StartTime << "b d a c"
                                     << "c a b d";
        QTest::newRow("duration") << Continuous::Duration << "c a b d"
                                  << "d a b c";
        // b has no comment and comes first. Case does not count, so "Alpha" and "ALPHA" are equal
        // and c stays before d in both directions.
        QTest::newRow("comment") << Continuous::Comments << "b c d a"
                                 << "a c d b";
        // b has no patient and d has one without a name; both count as an empty label, before Adam
        // and zoe.
        QTest::newRow("patient") << Continuous::PatientLabel << "b d c a"
                                 << "a c b d";
    }
    void continuousSessionsAreSorted()
    {
        QFETCH(Continuous, role);
        const qint64 zoe = addPatient("zoe");
        const qint64 adam = addPatient("Adam");
        const qint64 nameless = addPatient({});
        addSession("a", localTime(5, 9), 60, zoe, "beta");
        addSession("b", localTime(5, 8), 60, {});
        addSession("c", localTime(4, 23), 30, adam, "Alpha");
        addSession("d", localTime(6, 8), 90, nameless, "ALPHA");

        ContinuousSessionRepository sessions(*m_database);
        const auto sorted = [&](Qt::SortOrder order) {
            return names(sessions.list({.importId = IMPORT, .column = role, .order = order}).rows);
        };
        QTEST(sorted(Qt::AscendingOrder), "ascending");
        QTEST(sorted(Qt::DescendingOrder), "descending");
    }

    void pagesEndWithTheList_data()
    {
        QTest::addColumn<int>("fromIndex");
        QTest::addColumn<QString>("shown");
        QTest::addColumn<bool>("more");
        QTest::newRow("first") << 0 << "9 8 7 6 5" << true;
        // more tells that the page is full, not that another row exists: from index 5 the last
        // five rows fill it, so it is true although the next page is empty.
        QTest::newRow("exactly full") << 5 << "4 3 2 1 0" << true;
        QTest::newRow("partly full") << 8 << "1 0" << false;
        QTest::newRow("beyond") << 10 << "" << false;
    }
    void pagesEndWithTheList()
    {
        QFETCH(int, fromIndex);
        const qint64 ada = addPatient("Ada");
        // Session i starts at i o'clock, so the newest first gives 9 down to 0.
        for (int i = 0; i < 10; ++i)
            addSession(QString::number(i), localTime(5, i), 60, ada);
        // Starts at the same hour as session 4. If the lists did not leave it out, it would shift
        // the pages and raise the total to 11.
        const qint64 hidden = addSession("hidden", localTime(5, 4), 60, ada);
        ContinuousSessionRepository sessions(*m_database);
        sessions.updateContinuousSession(hidden,
                                         [](ContinuousSessionRow &session) { session.isVisible = false; });

        const auto order = Qt::DescendingOrder;
        // The list of a patient and the list of an import must page alike.
        for (const Page<ContinuousSession> &page :
             {sessions.list({.patientId = ada, .order = order}, {fromIndex, 5}),
              sessions.list({.importId = IMPORT, .order = order}, {fromIndex, 5})}) {
            QTEST(names(page.rows), "shown");
            QTEST(page.more, "more");
            // The total counts the whole list, even for the page beyond its end.
            QCOMPARE(page.total, 10);
            for (const ContinuousSession &session : page.rows)
                QCOMPARE(session.patient->label, QStringLiteral("Ada"));
        }
    }

    // Those with a patient are p1 to p3, the others u1 to u3.
    void spotChecksOfAnImportAreGrouped_data()
    {
        QTest::addColumn<SpotCheck>("role");
        QTest::addColumn<Qt::SortOrder>("order");
        QTest::addColumn<QString>("all");
        // Those with a patient have the times 1, 3 and 2 for p1 to p3, the others 5, 4 and 6 for
        // u1 to u3. Each group is sorted by itself.
        QTest::newRow("oldest first")
            << SpotCheck::SpotCheckStartTime << Qt::AscendingOrder << "p1 p3 p2 u2 u1 u3";
        // The group with a patient stays in front, although all the others are newer.
        QTest::newRow("newest first")
            << SpotCheck::SpotCheckStartTime << Qt::DescendingOrder << "p2 p3 p1 u3 u1 u2";
        // zoe comes before Adam in descending order. The others have no label to compare and go by
        // time: 6, 5, 4.
        QTest::newRow("patient") << SpotCheck::SpotCheckPatientLabel << Qt::DescendingOrder
                                 << "p1 p2 p3 u3 u1 u2";
        // Without a usable key those with a patient keep the order in which they were stored,
        // while the others still go by time: 4, 5, 6.
        QTest::newRow("no key") << SpotCheck::SpotCheckId << Qt::AscendingOrder << "p1 p2 p3 u2 u1 u3";
    }
    void spotChecksOfAnImportAreGrouped()
    {
        QFETCH(SpotCheck, role);
        QFETCH(Qt::SortOrder, order);
        const qint64 zoe = addPatient("zoe");
        const qint64 adam = addPatient("Adam");
        addSpotCheck("u1", 5, {}, SpotCheckTypeEnum::VitalSign);
        addSpotCheck("p1", 1, zoe, SpotCheckTypeEnum::VitalSign);
        addSpotCheck("p2", 3, adam, SpotCheckTypeEnum::Zorb);
        addSpotCheck("u2", 4, {}, SpotCheckTypeEnum::Zorb);
        addSpotCheck("p3", 2, adam, SpotCheckTypeEnum::VitalSign);
        addSpotCheck("u3", 6, {}, SpotCheckTypeEnum::VitalSign);

        SpotCheckSessionRepository spotChecks(*m_database);
        const auto listed = [&](const SpotCheckQuery &query) { return names(spotChecks.list(query).rows); };
        QTEST(listed({.importId = IMPORT, .column = role, .order = order, .isGrouped = true}), "all");
        // Without grouping the list is in the order of storing, with both kinds mixed.
        QCOMPARE(listed({.importId = IMPORT, .column = SpotCheck::SpotCheckId}),
                 QStringLiteral("u1 p1 p2 u2 p3 u3"));
        // p2 was stored before p3 but is newer, so this list goes by time.
        QCOMPARE(listed({.patientId = adam}), QStringLiteral("p3 p2"));
        // p2 is of the other type and drops out.
        QCOMPARE(listed({.patientId = adam, .type = SpotCheckTypeEnum::VitalSign}), QStringLiteral("p3"));
    }

    void sessionsAreReadInTheOrderOfTheirIds()
    {
        std::vector<qint64> ids;
        // One transaction for all 450 rows spares a commit for each of them.
        m_database->transaction([&] {
            for (int i = 0; i < 450; ++i)
                ids.insert(ids.begin(), addSession(QString::number(i), localTime(5, 1), 60));
        });
        // An id without a session must be skipped: 451 ids give 450 sessions, with no gap at index
        // 100.
        ids.insert(ids.begin() + 100, 9999); // of no session

        const auto sessions = ContinuousSessionRepository(*m_database).getContinuousSessions(ids);
        QCOMPARE(sessions.size(), size_t(450));
        // The ids were put in front one by one, so index 0 holds session 449 and index 449 holds
        // session 0.
        for (size_t i = 0; i < sessions.size(); ++i)
            QCOMPARE(sessions[i].download_directory, QString::number(449 - i));
    }

    void importsComeByDate()
    {
        // In a new database these imports get the ids 1 to 5, and 1 and 5 share the date 20.
        for (const int date : {20, 40, 10, 30, 20}) {
            ImportRow import{.import_date_milliseconds = date};
            m_database->createNewItem(import);
        }
        const auto ids = [&](int fromIndex, int amount, Qt::SortOrder order) {
            QVector<qint64> shown;
            for (const ImportRow &import :
                 ImportRepository(*m_database).list(order, {fromIndex, amount}).rows)
                shown.append(import.import_id);
            return shown;
        };
        // Descending gives the dates 40, 30, 20, 20, 10. The tie between 1 and 5 falls on the
        // border of the pages, so it needs a fixed order, or an import could appear on both pages
        // or on neither.
        QCOMPARE(ids(0, 3, Qt::DescendingOrder), (QVector<qint64>{2, 4, 5}));
        QCOMPARE(ids(3, 3, Qt::DescendingOrder), (QVector<qint64>{1, 3}));
        // The tie turns round with the direction, 1 before 5 here, unlike that of sessions. Asking
        // for 9 of 5 rows returns the 5.
        QCOMPARE(ids(0, 9, Qt::AscendingOrder), (QVector<qint64>{3, 1, 5, 4, 2}));
    }

    void customEventsAreFoundByTheirText()
    {
        CustomEventRepository events(*m_database);
        const qint64 turned = events.createCustomEvent(QStringLiteral("turned")).custom_event_id;
        const qint64 fed = events.createCustomEvent(QStringLiteral("fed")).custom_event_id;
        QVERIFY(events.updateCustomEvent(fed, QStringLiteral("fed by hand")));
        // The whole text has to match: "fed by hand" is not found by "fed".
        QVERIFY(events.getCustomEvents(QStringLiteral("fed")).empty());
        QCOMPARE(events.getCustomEvents(QStringLiteral("fed by hand")).size(), size_t(1));
        QVERIFY(events.deleteCustomEvent(turned));
        // The result tells whether there was such an event, so a second deletion gives false.
        QVERIFY(!events.deleteCustomEvent(turned));
        // Updating a deleted event must not bring it back, which the count below confirms.
        QVERIFY(!events.updateCustomEvent(turned, QString()));
        QCOMPARE(events.getCustomEvents().size(), size_t(1));
    }

private:
    qint64 addPatient(const QString &label)
    {
        PatientRow patient{.label = label};
        // createNewItem fills in the id of the row it is given, so the row cannot be const.
        m_database->createNewItem(patient);
        return patient.patient_id;
    }
    qint64 addSession(const QString &name, qint64 startMs, qint64 durationSec,
                      std::optional<qint64> patient = {}, const QString &comment = {})
    {
        ContinuousSessionRow session{.patient_id = patient,
                                     .import_id = IMPORT,
                                     .start_date_milliseconds = startMs,
                                     .duration_sec = durationSec,
                                     .comment = comment,
                                     .download_directory = name};
        m_database->createNewItem(session);
        return session.continuous_session_id;
    }
    void addSpotCheck(const QString &name, qint64 ms, std::optional<qint64> patient, SpotCheckTypeEnum type)
    {
        const qint64 stored = m_database->countItems<SpotCheckRow>(QStringLiteral("1"));
        // Ids count down from 2^55, so their order is the reverse of the order of storing and a
        // list cannot pass for one by the other. They are also too large for a double to hold
        // exactly: 2^55 - 1 would turn into 2^55.
        SpotCheckRow spotCheck{.spot_check_id = (qint64{1} << 55) - stored,
                               .patient_id = patient,
                               .import_id = IMPORT,
                               .type = static_cast<int>(type),
                               .download_directory = name,
                               .spot_check_time_milliseconds = ms};
        m_database->createNewItem(spotCheck);
    }

    std::optional<TestDatabase> m_database;
};

QTEST_GUILESS_MAIN(ListsTest)
#include "ListsTest.moc"
