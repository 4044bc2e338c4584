/*
 * Drives the page of one import with its two lists, continuous sessions and spot checks, on a
 * library with a database file. init() makes a new fixture with three recordings and opens the
 * import; the tests then select rows, call the page and look at lists, questions, messages and
 * tables. Some change the library directly and open the import again, or report through
 * patients.done(), so that the page takes the change in. Questions are answered by calling
 * accepted() on the remembered one.
 */
#include "SessionsFixture.h"
#include "model/SessionCombiner.h"
#include "support/OldDatabase.h"

#include <QtTest>

using Ids = std::vector<qint64>;
using IdSet = std::set<qint64>;

class ImportSessionViewModelTest : public QObject {
    Q_OBJECT

private slots:
    // Three recordings without a gap, of which Ada has the first.
    void init()
    {
        m = std::make_unique<SessionsFixture>();
        m_import = m->addImport();
        m_ada = m->addPatient("Byron\nAda");
        // The list opens with the last recording on top: row 0 is m_c, row 1 is m_b and row 2 is
        // m_a. The row numbers in the tests rely on it.
        m_a = m->addRecording(m_import, 0, m_ada);
        m_b = m->addRecording(m_import, 1);
        m_c = m->addRecording(m_import, 2);
        m->open(m_import);
    }

    void theHeadTellsAboutTheImport()
    {
        QCOMPARE(m->page.importDataCaptureTime(), QStringLiteral("2h 5min 3sec"));
        m->model.library.settings.saveSetting(Settings::DATE_TIME_FORMAT,
                                              {DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour});
        QSignalSpy changes(&m->page, SIGNAL(importChanged()));
        // Opened again so that the new format of dates reaches the head and the rows.
        m->open(m_import);
        QCOMPARE(m->page.importRecordingDateRange(), QStringLiteral("05-Mar-2024 - 06-Mar-2024"));
        QVERIFY(m->page.importDateTime().startsWith("07-Mar-2024"));
        QVERIFY(text(0, "startDateTimeStr").startsWith("05-Mar-2024"));
        // The time that names another library is passed over, although the number of the import
        // fits; only the 5000 ms of the next call are shown, as 5sec.
        m->page.showCaptureTime(m_import, "of another library", 7000);
        m->page.showCaptureTime(m_import, {}, 5000);
        QCOMPARE(m->page.importDataCaptureTime(), QStringLiteral("5sec"));
        // One change for opening and one for the accepted time; the time of the other library
        // sends none.
        QCOMPARE(changes.size(), 2);
    }

    void onlyNeighboursCombine_data()
    {
        QTest::addColumn<QList<int>>("rows");
        QTest::addColumn<bool>("isCombinable");
        // Rows as the list stands when opened. Rows 0 and 2 leave out the recording between them,
        // while 2, 0, 1 shows that the order of clicks does not matter.
        QTest::newRow("one") << QList<int>{0} << false;
        QTest::newRow("two") << QList<int>{0, 1} << true;
        QTest::newRow("gap") << QList<int>{0, 2} << false;
        QTest::newRow("all") << QList<int>{2, 0, 1} << true;
    }
    void onlyNeighboursCombine()
    {
        QFETCH(const QList<int>, rows);
        for (const int row : rows)
            m->continuous.click(row);
        QTEST(m->page.isItemCombinable(), "isCombinable");
        m->continuous.sortBy(
            static_cast<int>(ContinuousSessionColumn::PatientLabel)); // by patient: rows move, times do not
        // Sorting may put rows side by side that are not so in time, or part those that are, so
        // the answer has to come from the times and stay the same.
        QTEST(m->page.isItemCombinable(), "isCombinable");
        m->page.combineSelected();
        // A selection that cannot be combined leads to no question at all. The comparison also
        // covers the opposite case, where the question has to come.
        QTEST(!m->overlays.questions.empty(), "isCombinable");
        if (!m->overlays.questions.empty())
            QVERIFY(m->overlays.questions[0].text.endsWith(
                QStringLiteral("\n%1 continuous sessions").arg(rows.size())));
    }

    void sessionsAreCombinedAndTakenApart()
    {
        select({m_a, m_b});
        m->page.combineSelected();
        m->overlays.questions.back().accepted();
        QCOMPARE(m->continuous.rowCount(), 2);
        QCOMPARE(m->continuous.selectedIds().size(), 1u);
        const qint64 joined = *m->continuous.selectedIds().begin();
        // Combining makes a session with an id of its own and does not reuse one of its parts.
        QVERIFY(!IdSet({m_a, m_b, m_c}).contains(joined));
        const QString flags = QStringLiteral(
            "SELECT isOriginal, isVisible FROM continuous_session ORDER BY continuous_session_id");
        // In order of id: the parts m_a and m_b are kept but hidden, m_c is untouched, and the new
        // session is visible but not original.
        QCOMPARE(sql(flags), (QStringList{"1|0", "1|0", "1|1", "0|1"}));
        // One row for each of the two parts; taking the session apart depends on them.
        QCOMPARE(sql("SELECT * FROM combined_session").size(), 2);

        m->continuous.click(0); // which was left out, and is not combined with what was before
        QCOMPARE(m->continuous.selectedIds(), IdSet{m_c});
        // Row 1 is the combined session, below m_c. Asking about it also selects it.
        m->page.uncombine(1);
        QCOMPARE(m->continuous.selectedIds(), IdSet{joined});
        m->overlays.questions.back().accepted();
        // The parts are selected in place of the session they came from.
        QCOMPARE(m->continuous.selectedIds(), (IdSet{m_a, m_b}));
        // A selection made by the page gives way to the first click, as before, so m_a does not
        // stay selected.
        m->continuous.click(1);
        QCOMPARE(m->continuous.selectedIds(), IdSet{m_b});
        // The combined session is deleted, not hidden: three rows are left, with both parts
        // visible again.
        QCOMPARE(sql(flags), (QStringList{"1|1", "1|1", "1|1"}));
        QCOMPARE(sql("SELECT * FROM combined_session").size(), 0);
    }

    void aFailedCombinationChangesNothing()
    {
        // Makes each insertion into combined_session fail, so that combining breaks off in the
        // database. Whatever was already written to continuous_session has to be taken back with
        // it.
        m->model.library.database.execute("CREATE TRIGGER refuse BEFORE INSERT ON combined_session "
                                          "BEGIN SELECT RAISE(ABORT, 'refused'); END");
        const QStringList before = sql("SELECT * FROM continuous_session");
        select({m_a, m_b});
        m->page.combineSelected();
        m->overlays.questions.back().accepted();
        QCOMPARE(m->overlays.messages.size(), 1u);
        QCOMPARE(sql("SELECT * FROM continuous_session"), before);
        // The selection stays too, so the user can try again without choosing anew.
        QCOMPARE(m->continuous.selectedIds(), (IdSet{m_a, m_b}));
        QCOMPARE(m->continuous.rowCount(), 3);
    }

    // Earlier versions could fail before they stored which sessions they had combined.
    void aSessionThatCannotBeTakenApartSaysSo()
    {
        combineTrendSessions(m->model.library, {m_a, m_b});
        // Leaves the combined session in place without any record of its parts.
        m->model.library.database.execute("DELETE FROM combined_session");
        m->open(m_import);
        m->page.uncombine(1);
        m->overlays.questions.back().accepted();
        QCOMPARE(m->overlays.messages.size(), 1u);
        // The list still has the combined session and m_c; nothing was removed on the way to the
        // message.
        QCOMPARE(m->continuous.rowCount(), 2);
    }

    void sessionsGetTheirPatient()
    {
        QVERIFY(!m->page.isItemSelectedForAssociating());
        select({m_b});
        // m_b has no patient yet, and without one it cannot be displayed.
        QVERIFY(!m->page.isItemSelectedForDisplay());
        // Only hands the ids and their kind on. The patient is stored by the test itself, and
        // done() then tells the page to read again.
        m->page.associateSelected();
        QCOMPARE(m->patients.ids, Ids{m_b});
        QCOMPARE(m->patients.type, TrendSessionType::ContinuousData);
        m->model.library.continuousRepo.associateSessions({m_b}, m_ada);
        QSignalSpy changes(&m->page, SIGNAL(selectionChanged()));
        m->patients.done();
        QCOMPARE(m->continuous.selectedIds(), IdSet{m_b});
        // The line break in the patient's label becomes " / " in the row, and m_b is still
        // selected after the reading.
        QCOMPARE(text(1, "patientLabelStr"), QStringLiteral("Byron / Ada"));
        QVERIFY(m->page.isItemSelectedForDisplay() && !changes.empty());

        m->continuous.click(0); // the next one is another patient's
        m->page.associateSelected();
        QCOMPARE(m->patients.ids, Ids{m_c});
    }

    void bothKindsAreNeverSelectedTogether()
    {
        for (int check = 0; check < 120; ++check)
            m->addSpotCheck(m_import, check, SpotCheckTypeEnum::Zorb);
        m->open(m_import);
        m->continuous.selectAll();
        // One click among the spot checks clears the whole selection of the other list; the click
        // at the end shows the same in the other direction.
        m->checks.click(3);
        QVERIFY(m->continuous.selectedIds().empty());
        m->checks.selectAll();
        QCOMPARE(m->checks.selectedIds().size(), 120u);
        m->page.associateSelected();
        // The kind handed on follows the list that holds the selection, so ids of spot checks are
        // not taken for those of continuous sessions.
        QCOMPARE(m->patients.type, TrendSessionType::SpotCheckData);
        QCOMPARE(m->patients.ids.size(), 120u);
        m->continuous.click(0);
        QVERIFY(m->checks.selectedIds().empty());
    }

    void aRecordingIsShown()
    {
        select({m_a});
        m->page.showSelected();
        QCOMPARE(std::get<SelectedContinuousSessions>(m->shown.back()).sessionIds, Ids{m_a});
        // Now both have the same patient, yet two recordings at once are still not shown: the
        // count below stays at 1.
        m->model.library.continuousRepo.associateSessions({m_b}, m_ada);
        select({m_a, m_b});
        m->page.showSelected();
        QCOMPARE(m->shown.size(), 1u);

        select({m_a});
        m->model.library.continuousRepo.deleteContinuousSession(m_a); // by another Nelvar
        // m_a is still selected in the list but gone from the library. The page has to notice that
        // before it shows anything, and a message comes instead.
        m->page.showSelected();
        QCOMPARE(m->shown.size(), 1u);
        QCOMPARE(m->overlays.messages.at(0).text, QStringLiteral("Unable to view Trend Session"));
    }

    // One brings the others of its kind and patient along, but not those of another patient of that name.
    void spotChecksAreShown()
    {
        using enum SpotCheckTypeEnum;
        const qint64 otherAda = m->addPatient("Ada");
        // The second number sets the order in time, so "late" is added first but belongs after
        // "early".
        const qint64 late = m->addSpotCheck(m_import, 9, VitalSign, m_ada);
        const qint64 early = m->addSpotCheck(m_import, 1, VitalSign, m_ada);
        const qint64 zorb = m->addSpotCheck(m_import, 5, Zorb, m_ada);
        m->addSpotCheck(m_import, 2, VitalSign, otherAda);
        const qint64 nobodys = m->addSpotCheck(m_import, 3, VitalSign);
        // Same kind and same patient, but from another import, so it must not come along.
        m->addSpotCheck(m->addImport(), 4, VitalSign, m_ada);
        m->open(m_import);

        // Returns the ids handed over for display in their order, or none if nothing was shown.
        // The earlier results are cleared first, or a refusal would seem to show the last ones
        // again.
        const auto shownFor = [&](const IdSet &ids) {
            m->shown.clear();
            m->checks.setSelected(ids);
            m->page.showSelected();
            Ids shown;
            if (!m->shown.empty()) {
                for (const auto &check : std::get<SelectedSpotChecks>(m->shown.back()).sessions)
                    shown.push_back(check.spot_check_id);
            }
            return shown;
        };
        // One selected check brings "early" along, sorted by time. The Zorb check, the other
        // patient's and the one without a patient stay out.
        QCOMPARE(shownFor({late}), (Ids{early, late}));
        QCOMPARE(std::get<SelectedSpotChecks>(m->shown.back()).selectedSessionId, late);
        // With two selected, just these two are shown: "early" is not added, and the kinds may
        // differ.
        QCOMPARE(shownFor({late, zorb}), (Ids{zorb, late}));
        // The second check has no patient, so the two do not belong together and nothing is shown.
        QCOMPARE(shownFor({late, nobodys}), Ids());
    }

    void theSelectionWaitsForTheSameImport()
    {
        select({m_a, m_b});
        m->continuous.sortBy(static_cast<int>(ContinuousSessionColumn::PatientLabel));
        m->model.library.continuousRepo.deleteContinuousSession(m_b);
        m->open(m_import);
        // After the same import was read again, m_a is still selected, while the deleted m_b has
        // left the selection. The sorting stays as well.
        QCOMPARE(m->continuous.selectedIds(), IdSet{m_a});
        QCOMPARE(m->continuous.sortColumn(), 5);
        m->open(m->addImport());
        QCOMPARE(m->continuous.rowCount(), 0);
        m->open(m_import);
        // Going to another import drops the selection for good, and the sorting returns to column
        // 0; coming back does not restore them.
        QVERIFY(m->continuous.selectedIds().empty());
        QCOMPARE(m->continuous.sortColumn(), 0);
    }

    // Another import's sessions must not stand under the name of this one.
    void anUnreadableImportShowsNothing()
    {
        // Read before the table is renamed, so that the import itself is known and only reading
        // its sessions fails.
        const ImportRow other = *m->model.library.importRepo.getImport(m->addImport());
        m->model.library.database.execute("ALTER TABLE continuous_session RENAME TO gone");
        m->page.open(other);
        // The rows of the import opened by init() have to go although the new ones could not be
        // read.
        QCOMPARE(m->continuous.rowCount(), 0);
        QVERIFY(!m->continuous.isNothingFound()); // else the page says that there are none
        QVERIFY(!m->overlays.messages.empty());
    }

private:
    // Selects by id, so it does not depend on how the rows are sorted.
    void select(const IdSet &ids) { m->continuous.setSelected(ids); }
    QString text(int row, const char *role) const
    {
        return m->continuous.index(row).data(m->continuous.roleNames().key(role)).toString();
    }
    // Asks the database by its path and not through the page, so the tests see what was really
    // stored. The columns of a row are joined by "|".
    QStringList sql(const QString &statement) const
    {
        return runSql(m->model.library.database.path(), statement);
    }

    std::unique_ptr<SessionsFixture> m;
    qint64 m_import = 0;
    qint64 m_ada = 0;
    qint64 m_a = 0;
    qint64 m_b = 0;
    qint64 m_c = 0;
};

QTEST_GUILESS_MAIN(ImportSessionViewModelTest)
#include "ImportSessionViewModelTest.moc"
