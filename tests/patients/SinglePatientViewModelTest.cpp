/*
 * Drives the page of one patient through its view model, without a window, and checks what it
 * lists, selects, shows and asks for. A test fills the library of a new PatientFixture, opens the
 * page on the fixture's patient and then acts on the lists of sessions and spot checks. What
 * leaves the page is read back from the fixture: shown takes what goes on display, dialogs the
 * latest request with its ids, and overlays the entries of the menu. Rows stand latest first while
 * nothing else is sorted by, so the ids returned on adding often appear in reverse.
 */
#include "PatientFixture.h"

#include <QtTest>

using enum SpotCheckTypeEnum;

class SinglePatientViewModelTest : public QObject {
    Q_OBJECT

private slots:
    // Runs once, before a fixture exists or a time is converted. Tokyo is nine hours ahead of UTC,
    // so a time turned to the local zone cannot be mistaken for one left alone.
    void initTestCase() { qputenv("TZ", "Asia/Tokyo"); }
    // The new fixture is built before the assignment destroys the old one, so from the second test
    // on two of them exist for a moment.
    void init() { m_fixture = std::make_unique<PatientFixture>(); }

    void sessionsReadAsTheirClocksDid()
    {
        f().addSessions(1, QStringLiteral("restless"));
        f().addSpotChecks(VitalSign, {0, 2, 1});
        f().addSpotChecks(Zazudav, {0});
        QVERIFY(f().page.open(f().patientId));
        const ListedPatientSession &session = f().sessions().rows()[0];
        // This is nine hours, Tokyo's offset, after the 15:32:09 of June 1 that the spot check of
        // hour 0 shows below. The session follows the local zone, the spot checks do not.
        QCOMPARE(session.date + ' ' + session.time, QStringLiteral("6/2/24 00:32:09"));
        QCOMPARE(session.duration, QStringLiteral("1h 2min 5sec"));
        QCOMPARE(session.comments, QStringLiteral("restless"));
        QStringList times;
        for (const ListedPatientSession &check : f().checks(VitalSign).rows())
            times += check.date + ' ' + check.time;
        // Hours 0, 2 and 1 went in and come out as 2, 1, 0. The Zazudav check is absent because
        // each kind has a list of its own.
        QCOMPARE(times, (QStringList{"6/1/24 17:32:09", "6/1/24 16:32:09", "6/1/24 15:32:09"}));
        QVERIFY(f().page.hasSpotChecks());
        QCOMPARE(f().page.patient().label, QStringLiteral("A-17"));
        QCOMPARE(f().page.patient().dateOfBirth, QStringLiteral("--"));
    }

    void eitherOneSessionIsSelectedOrSpotChecks()
    {
        f().addSessions(2);
        f().addSpotChecks(CCHD, {0, 1});
        f().addSpotChecks(VitalSign, {0});
        f().page.open(f().patientId);
        auto &sessions = f().sessions();
        // Counts in the order continuous sessions, CCHD, VitalSign, so {0, 2, 1} means two CCHD
        // checks and one vital sign check.
        const auto selected = [&] {
            return std::array{sessions.selectedIds().size(), f().checks(CCHD).selectedIds().size(),
                              f().checks(VitalSign).selectedIds().size()};
        };
        using Selected = std::array<size_t, 3>;
        sessions.click(0);
        sessions.click(1);
        // Among continuous sessions the second click replaces the first, whereas spot checks add
        // up, even across kinds, and clear the session.
        QCOMPARE(selected(), (Selected{1, 0, 0}));
        f().checks(CCHD).click(0);
        f().checks(CCHD).click(1);
        f().checks(VitalSign).click(0);
        QCOMPARE(selected(), (Selected{0, 2, 1}));
        // A right click on a selected row keeps the whole selection, so that a menu can act on all
        // of it.
        f().checks(CCHD).rightClick(0);
        QCOMPARE(selected(), (Selected{0, 2, 1}));
        // This click takes row 0 out again and leaves {0, 1, 1}. The right click then meets an
        // unselected row, which becomes the sole selection across both kinds.
        f().checks(CCHD).click(0);
        f().checks(CCHD).rightClick(0);
        QCOMPARE(selected(), (Selected{0, 1, 0}));
        sessions.rightClick(1);
        QCOMPARE(selected(), (Selected{1, 0, 0}));
        QVERIFY(f().page.isItemSelected());
        sessions.click(1);
        QVERIFY(!f().page.isItemSelected());
    }

    void whatAnEarlierVisitLeftGoesWithTheNextClick()
    {
        f().addSpotChecks(CCHD, {0});
        const std::vector<qint64> checks = f().addSpotChecks(VitalSign, {0, 1});
        // Opens the page anew, acts on one vital sign row and returns the ids that the menu's
        // second entry passes to the dialog, which are those selected at that moment.
        const auto selectedAfter = [&](int row, void (SpotCheckSessionList::*action)(int)) {
            f().page.open(f().patientId);
            (f().checks(VitalSign).*action)(row);
            f().page.openMenu(1, 1);
            f().overlays.menu.at(1).chosen();
            return f().dialogs.ids;
        };
        f().page.open(f().patientId);
        f().checks(CCHD).click(0);
        f().checks(VitalSign).click(0);
        // Row 0 was already selected, so within one visit the click would have cleared it. After
        // reopening it starts a new selection instead, and the CCHD check drops out. Row 0 is
        // checks[1], the later of the two.
        QCOMPARE(selectedAfter(0, &SpotCheckSessionList::click), std::vector{checks[1]});
        f().checks(CCHD).click(0);
        QCOMPARE(selectedAfter(0, &SpotCheckSessionList::rightClick), std::vector{checks[1]});
        // Showing all spot checks ends a visit as well: the next click on row 1 leaves checks[0]
        // alone instead of adding it to checks[1].
        f().page.showAllSpotChecks();
        f().checks(VitalSign).click(1);
        QCOMPARE(f().checks(VitalSign).selectedIds(), std::set{checks[0]});
        QCOMPARE(f().checks(CCHD).selectedCount(), 0);
    }

    void whatIsSelectedIsShown()
    {
        const std::vector<qint64> recordings = f().addSessions(2);
        // The ids follow the hours as given, the rows run from late to early: row 0 is vital[0] at
        // hour 5, row 1 is vital[2] at hour 3, row 2 is vital[1] at hour 1.
        const std::vector<qint64> vital = f().addSpotChecks(VitalSign, {5, 1, 3});
        const std::vector<qint64> newborn = f().addSpotChecks(CCHD, {2});
        f().page.open(f().patientId);

        f().page.showSelected();
        QVERIFY(f().shown.empty());
        f().sessions().click(0);
        f().page.showSelected();
        QCOMPARE(std::get<SelectedContinuousSessions>(f().shown.back()).sessionIds,
                 std::vector{recordings[1]});

        // One alone comes with all of its kind.
        f().checks(VitalSign).selectOnly(1);
        f().page.showSelected();
        // What is shown runs from early to late, here hours 1, 3, 5, against the order of the
        // rows. The selected check is the one to begin with, although it is not the first.
        compareShown({vital[1], vital[2], vital[0]}, vital[2], CHARTS);
        f().checks(VitalSign).rightClick(1);
        f().page.showSelected();
        // After a right click the single check comes without the others of its kind, unlike after
        // selectOnly().
        compareShown({vital[2]}, vital[2], CHARTS);
        f().checks(VitalSign).click(0);
        f().page.showSelected();
        compareShown({vital[2], vital[0]}, vital[2], CHARTS);
        f().checks(CCHD).click(0);
        f().page.showSelected();
        // A second kind turns charts into cards. The kinds are merged by time, hours 2, 3, 5, and
        // the earliest check comes first.
        compareShown({newborn[0], vital[2], vital[0]}, newborn[0], CARDS);
        f().page.showAllSpotChecks();
        compareShown({vital[1], newborn[0], vital[2], vital[0]}, vital[1], CARDS);
    }

    void allSpotChecksOfOneKindAreCardsToo()
    {
        const std::vector<qint64> checks = f().addSpotChecks(Zorb, {1, 2});
        f().page.open(f().patientId);
        f().page.showAllSpotChecks();
        // The same kind alone would open as charts through showSelected(); showing all opens cards
        // whatever the number of kinds.
        compareShown(checks, checks[0], CARDS);
    }

    void onlyWhatIsSelectedLeavesThePatient()
    {
        f().addSessions(1);
        const std::vector<qint64> checks = f().addSpotChecks(VitalSign, {1, 2, 3});
        f().page.open(f().patientId);
        // With nothing selected the menu is not filled at all, so there is no entry to choose.
        f().page.openMenu(1, 1);
        QVERIFY(f().overlays.menu.empty());

        f().checks(VitalSign).rightClick(0);
        f().page.openMenu(1, 1);
        f().overlays.menu.at(1).chosen();
        QCOMPARE(f().dialogs.request, QStringLiteral("unassociate"));
        QCOMPARE(f().dialogs.ids, std::vector{checks[2]});
        QVERIFY(f().dialogs.type == TrendSessionType::SpotCheckData);
        // The test makes the change that the dialog was asked for, with no patient as the new
        // owner. done() then has the page read its lists again and drop the selection.
        f().model.library.spotCheckRepo.associateSessions(f().dialogs.ids, {});
        f().dialogs.done();
        QCOMPARE(f().checks(VitalSign).rowCount(), 2);
        QVERIFY(!f().page.isItemSelected());

        f().sessions().rightClick(0);
        f().page.openMenu(1, 1);
        f().overlays.menu.at(0).chosen();
        QCOMPARE(f().dialogs.request, QStringLiteral("associate"));
        QVERIFY(f().dialogs.type == TrendSessionType::ContinuousData);
    }

    void theLatestSessionOfADayStandsFirst()
    {
        const std::vector<qint64> ids = f().addSessions(2);
        f().model.library.continuousRepo.updateContinuousSession(ids[1], [](ContinuousSessionRow &session) {
            // Ten minutes after FIRST_MS, so both sessions share a date and the time of day must
            // decide their order.
            session.start_date_milliseconds = PatientFixture::FIRST_MS + 600'000;
        });
        f().page.open(f().patientId);
        QCOMPARE(f().sessions().rows()[0].date, f().sessions().rows()[1].date);
        QCOMPARE(f().sessions().rows()[0].id, ids[1]);
        // The list is already sorted by this column, latest first, so sorting by it again turns
        // the order round.
        f().sessions().sortBy(static_cast<int>(ContinuousSessionColumn::StartDate));
        QCOMPARE(f().sessions().rows()[0].id, ids[0]);
    }

    void aPatientWhoComesBackIsAsTheUserLeftHim()
    {
        f().addSessions(230);
        f().page.open(f().patientId);
        auto &sessions = f().sessions();
        QCOMPARE(sessions.rowCount(), 150);
        sessions.sort(3, Qt::AscendingOrder);
        // The first block has 150 rows. Row 140 is not yet near enough to its end to fetch more,
        // row 141 is, and 50 rows follow, although 230 sessions exist.
        sessions.fetchBehind(140);
        QCOMPARE(sessions.rowCount(), 150);
        sessions.fetchBehind(141);
        QCOMPARE(sessions.rowCount(), 200);
        sessions.click(180);

        QVERIFY(f().page.open(f().patientId));
        QCOMPARE(sessions.rowCount(), 200);
        QCOMPARE(sessions.firstSelected(), 180);
        QCOMPARE(sessions.sortColumn(), 3);

        // Without this the reopened page keeps its loaded rows, selection and sorting. Afterwards
        // it is back at one block, column 1 and order 1, which is Qt::DescendingOrder.
        f().page.forget();
        QVERIFY(f().page.open(f().patientId));
        QCOMPARE(sessions.rowCount(), 150);
        QCOMPARE(sessions.sortColumn(), 1);
        QCOMPARE(sessions.sortOrder(), 1);
        QVERIFY(!f().page.isItemSelected());
    }

    void aPatientWhoIsGoneShowsNobody()
    {
        f().addSessions(3);
        f().page.open(f().patientId);
        f().page.editPatient();
        QCOMPARE(f().dialogs.request, QStringLiteral("edit"));
        f().model.library.patientRepo.updatePatient(f().patientId, [](PatientRow &patient) {
            // The line break in a label is shown as a slash. The year of birth keeps four digits,
            // as 1924 would otherwise read like the 24 of the session dates.
            patient.label = "Miller\nJane";
            patient.date_of_birth = QDate(1924, 3, 5);
        });
        f().dialogs.done();
        QCOMPARE(f().page.patient().label, QStringLiteral("Miller / Jane"));
        QCOMPARE(f().page.patient().dateOfBirth, QStringLiteral("3/5/1924"));

        QSignalSpy deleted(&f().page, &SinglePatientViewModel::patientDeleted);
        f().page.deletePatient();
        QCOMPARE(f().dialogs.ids, std::vector{f().patientId});
        f().model.library.patientRepo.deletePatient(f().patientId);
        // The patient must be gone from the repository before done(), since the page is to
        // announce the deletion once the dialog has finished.
        f().dialogs.done();
        QCOMPARE(deleted.size(), 1);
        QVERIFY(!f().page.open(f().patientId));
        QCOMPARE(f().page.patient().label, QStringLiteral("--"));
        QCOMPARE(f().sessions().rowCount(), 0);
    }

private:
    PatientFixture &f() { return *m_fixture; }

    enum FirstView { CHARTS, CARDS };
    // Compares the latest display request. std::get throws if that request was for continuous
    // sessions, and a failed QCOMPARE leaves this helper but not the test that called it.
    void compareShown(const std::vector<qint64> &ids, qint64 first, FirstView view)
    {
        const auto &selection = std::get<SelectedSpotChecks>(f().shown.back());
        std::vector<qint64> shownIds;
        for (const SpotCheckSession &session : selection.sessions)
            shownIds.push_back(session.spot_check_id);
        QCOMPARE(shownIds, ids);
        QCOMPARE(selection.selectedSessionId, first);
        QCOMPARE(selection.areCardsFirst, view == CARDS);
    }

    std::unique_ptr<PatientFixture> m_fixture;
};

QTEST_GUILESS_MAIN(SinglePatientViewModelTest)
#include "SinglePatientViewModelTest.moc"
