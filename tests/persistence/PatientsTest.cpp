/*
 * Checks how patients are listed and what figures each one carries, on a database that is built
 * anew before each test and each row of a test table. The tests write through the repositories
 * with addPatient, addImport and addSession, then read back with list or getPatient. A list is
 * reduced to its labels in order, so one comparison tells both which patients were found and how
 * they were sorted. The repositories are made where they are needed and have m_database in common.
 */
#include "persistence/ImportRepository.h"
#include "persistence/PatientRepository.h"
#include "persistence/SessionRepositories.h"
#include "support/TestDatabase.h"

#include <QtTest>

using Role = PatientColumn::Enum;
// Lets a QVariant hold the enum, which is how addColumn and QFETCH carry it. It has to stand at
// global scope, ahead of its first use.
Q_DECLARE_METATYPE(PatientColumn::Enum)

namespace {

qint64 localTime(int day, int hour)
{
    // Uses the local time zone, so that the filter "03/05/21" covers hours 0 and 23 of that day
    // wherever the test runs.
    return QDateTime(QDate(2021, 3, day), QTime(hour, 0)).toMSecsSinceEpoch();
}

QString labels(const Page<PatientRow> &page)
{
    QStringList labels;
    for (const PatientRow &patient : page.rows)
        labels += patient.label;
    return labels.join(QLatin1Char(' '));
}

} // namespace

// How patients are found, and what they know of their sessions.
class PatientsTest : public QObject {
    Q_OBJECT

private slots:
    void init() { m_database.emplace(); }
    void cleanup() { m_database.reset(); }

    void patientsAreFiltered_data()
    {
        struct Case {
            const char *name;
            Role role;
            const char *filter;
            const char *found; // in the order of the role's column
        };
        // Many filters have a near miss. "0%" would also find Cleo's "100" if the percent sign
        // were a wildcard. Ada has no "o", so finding all three shows that a filter too short for
        // this column is ignored, as an unreadable one is. Counts sort as numbers, 2, 9, 10, where
        // text would put 10 first. A missing birth date comes first, and the two patients with 2
        // spot checks keep the order in which they were added.
        constexpr Case CASES[] = {
            {"none", Role::Label, "", "Ada bob Cleo"},
            {"label", Role::Label, "OB", "bob"},
            {"label, too short", Role::Label, "o", "Ada bob Cleo"},
            {"name", Role::Name, "lace", "Ada"},
            {"percent", Role::Name, "0%", "bob"},
            {"case of other letters", Role::Name, "müll", "Cleo Ada"},
            {"underscore, star", Role::Mrn, "_*", "Cleo"},
            {"backslash, brackets", Role::Mrn, "\\[3]", "Ada"},
            {"question mark", Role::Mrn, "?", "bob"},
            {"quote", Role::Doctor, "O'", "bob"},
            {"birth", Role::Dob, "12/10/1915", "Ada"},
            {"birth, short", Role::Dob, "2/3/1960", "Cleo"},
            {"birth, unreadable", Role::Dob, "12/10/15", "bob Ada Cleo"},
            {"count", Role::ContinuousData, "10", "Ada"},
            {"count, unreadable", Role::ContinuousData, "x", "bob Cleo Ada"},
            {"spot checks", Role::SpotCheckData, "2", "Cleo bob"},
            {"day", Role::MostRecentImport, "03/05/21", "Cleo bob"},
            {"instant", Role::MostRecentImport, "03/05/2021 23:00:00", "bob"},
            {"instant, unreadable", Role::MostRecentImport, "03/05/2021", "Ada Cleo bob"},
        };
        QTest::addColumn<Role>("role");
        QTest::addColumn<QString>("filter");
        QTest::addColumn<QString>("found");
        for (const auto &[name, role, filter, found] : CASES)
            QTest::newRow(name) << role << filter << found;
    }
    void patientsAreFiltered()
    {
        QFETCH(Role, role);
        QFETCH(QString, filter);
        // The order of adding, Cleo, Ada, bob, is expected by no case that finds all three, so an
        // unsorted list would fail there.
        addPatient(
            {0, "Cleo", 0, "12_*3", "Grey", "Cleo Müller 100", QDate(1960, 2, 3), 0, localTime(5, 0), 9, 2});
        addPatient({0, "Ada", 0, "12\\[3]", "Grey", "CLEO MÜLLNER-LOVELACE", QDate(1915, 12, 10), 0,
                    localTime(4, 23), 10, 3});
        addPatient({0, "bob", 0, "123?", "O'Malley", "Bob 100%", {}, 0, localTime(5, 23), 2, 2});
        PatientRepository patients(*m_database);
        QTEST(labels(patients.list({.column = role, .filter = filter})), "found");
    }

    void turkishNamesAreFoundByAnyLetterI()
    {
        addPatient({0, "Bed 7", 0, {}, {}, QStringLiteral("İpek Yılmaz"), {}, 0, {}, 0, 0});
        PatientRepository patients(*m_database);
        // Dotted and dotless i count as one letter in either case: "IPEK" finds İpek and "yilmaz"
        // finds Yılmaz.
        for (const char *filter : {"ipek", "IPEK", "İPEK", "YILMAZ", "yılmaz", "yilmaz"})
            QCOMPARE(patients.list({.column = Role::Name, .filter = filter}).total, 1);
    }

    // All have the same doctor.
    void pagesNeitherRepeatNorSkip()
    {
        for (const char *label : {"a", "b", "c", "d", "e"})
            addPatient({0, label, 0, {}, "Grey", {}, {}, 0, {}, 0, 0});
        PatientRepository patients(*m_database);
        for (const Qt::SortOrder order : {Qt::AscendingOrder, Qt::DescendingOrder}) {
            const auto page = [&](int fromIndex) {
                return patients.list({Role::Doctor, order, "grey"}, {fromIndex, 2});
            };
            // The pages are "a b", "c d" and "e", which join to "a bc de". Descending order gives
            // the same, since equal doctors stay in the order in which they were added.
            QCOMPARE(labels(page(0)) + labels(page(2)) + labels(page(4)), QStringLiteral("a bc de"));
            QVERIFY(page(2).more && !page(4).more);
            QCOMPARE(page(4).total, 5);
        }
    }

    void sessionsChangeTheirPatient()
    {
        const qint64 ada = addPatient({});
        const qint64 bob = addPatient({});
        const qint64 first = addImport(localTime(4, 0));
        const qint64 second = addImport(localTime(5, 0));
        const std::vector<qint64> moved{addSession(first), addSession(second), addSession(second)};
        const qint64 kept = addSession(first);
        ContinuousSessionRepository sessions(*m_database);
        sessions.associateSessions(moved, ada);
        sessions.associateSessions({kept}, ada);
        QCOMPARE(figures(ada), (Figures{4, 0, localTime(5, 0)}));

        // This takes both sessions of the later import from Ada, so her most recent import has to
        // fall back from day 5 to day 4.
        sessions.associateSessions(moved, bob);
        QCOMPARE(figures(ada), (Figures{1, 0, localTime(4, 0)}));
        QCOMPARE(figures(bob), (Figures{3, 0, localTime(5, 0)}));
        QCOMPARE(sessions.getContinuousSession(moved.back())->patient_id, bob);

        // The refused call must leave the figures of both patients alone, Bob's too, who holds
        // these sessions. An unknown session is passed over without an exception.
        QVERIFY_EXCEPTION_THROWN(sessions.associateSessions(moved, 99), DatabaseError); // of no patient
        sessions.associateSessions({99}, ada);                                          // of no session
        QCOMPARE(figures(ada), (Figures{1, 0, localTime(4, 0)}));
        QCOMPARE(figures(bob), (Figures{3, 0, localTime(5, 0)}));

        SpotCheckSessionRepository checks(*m_database);
        checks.createSpotCheckSession({.spot_check_id = 1, .import_id = second});
        checks.associateSessions({1}, ada);
        // The spot check comes from the import of day 5, so the most recent import is taken over
        // both kinds of session.
        QCOMPARE(figures(ada), (Figures{1, 1, localTime(5, 0)}));
        checks.associateSessions({1}, std::nullopt);
        sessions.associateSessions({kept}, std::nullopt);
        QCOMPARE(figures(ada), (Figures{0, 0, std::nullopt}));
    }

private:
    // Continuous sessions, spot checks, most recent import.
    using Figures = std::tuple<qint64, qint64, std::optional<qint64>>;

    Figures figures(qint64 patientId)
    {
        const auto patient = PatientRepository(*m_database).getPatient(patientId);
        return {patient->count_continuous_sessions, patient->count_spotcheck_sessions,
                patient->most_recent_import_milliseconds};
    }
    qint64 addPatient(const PatientRow &patient)
    {
        return PatientRepository(*m_database).createPatient(patient).patient_id;
    }
    qint64 addImport(qint64 dateMs)
    {
        return ImportRepository(*m_database).createImport({.import_date_milliseconds = dateMs}).import_id;
    }
    qint64 addSession(qint64 importId)
    {
        return ContinuousSessionRepository(*m_database)
            .createContinuousSession({.import_id = importId})
            .continuous_session_id;
    }

    std::optional<TestDatabase> m_database;
};

QTEST_GUILESS_MAIN(PatientsTest)
#include "PatientsTest.moc"
