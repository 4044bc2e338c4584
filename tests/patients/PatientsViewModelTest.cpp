/*
 * Checks the view model of the patients screen and its list without any window. Each test gets a
 * new library of 230 patients whose first rows are already loaded, so row numbers and ids can be
 * compared directly. The overlays and dialogs only record what they are asked for: a test picks a
 * menu entry, makes the change in the repository itself as the dialog would, and then reports
 * done() or created(). Only that report, or refreshList(), lets the list follow a change in the
 * library.
 */
#include "PatientsScreen.h"

#include <QtTest>

using Role = PatientColumn::Enum;
// The data table below has columns of this enum, and QtTest stores their values as metatypes.
Q_DECLARE_METATYPE(PatientColumn::Enum)

// The list of all patients, and the ways from it.
class PatientsViewModelTest : public QObject {
    Q_OBJECT

private slots:
    // QtTest calls this before each test function and each row of a data table, so no selection,
    // filter or order is carried over.
    void init()
    {
        m_screen = std::make_unique<PatientsScreen>();
        m_screen->addPatients(230);
        m_screen->viewModel.refreshList();
    }
    void cleanup() { m_screen.reset(); }

    void everyPatientIsListedOnce()
    {
        QCOMPARE(list().rowCount(), 150);
        // Row 99 is still 51 rows from the end of the 150 loaded, so nothing is fetched.
        list().fetchBehind(99);
        QCOMPARE(list().rowCount(), 150);
        // Being 50 rows from the end is near enough. Row 100 brings 50 more, row 150 the remaining
        // 30, and row 180 finds nothing left to add.
        for (const int amount : {200, 230, 230}) {
            list().fetchBehind(list().rowCount() - 50);
            QCOMPARE(list().rowCount(), amount);
        }
        for (int row = 0; row < 230; ++row)
            QCOMPARE(list().rows()[row].id, m_screen->ids[row]);
    }

    void filtersFollowTheColumn_data()
    {
        QTest::addColumn<Role>("former");
        QTest::addColumn<Role>("column");
        QTest::addColumn<QString>("typed");
        QTest::addColumn<QString>("filter");
        QTest::newRow("letters for a count") << Role::Label << Role::ContinuousData << "ab"
                                             << "";
        QTest::newRow("a number for a count") << Role::Label << Role::SpotCheckData << "12"
                                              << "12";
        QTest::newRow("more than the field takes") << Role::Mrn << Role::SpotCheckData << "12345678"
                                                   << "";
        QTest::newRow("letters for a text") << Role::Label << Role::Doctor << "ab"
                                            << "ab";
        // The field is disabled while this column sorts, so a filter brought along from another
        // column has to go.
        QTest::newRow("a filter that nobody could clear") << Role::Label << Role::MostRecentImport << "12"
                                                          << "";
        // Former and column are the same here, so setFilter() alone decides what is kept. The
        // typed text also names the row.
        const auto typedDate = [](const char *typed, const char *filter) {
            QTest::newRow(typed) << Role::MostRecentImport << Role::MostRecentImport << typed << filter;
        };
        // A short date passes, also with a time and more text behind it, but not with a lone space
        // behind it or with the year in front.
        typedDate("4/8/19", "4/8/19");
        typedDate("4/8/19 ", "");
        typedDate("4-8-19 15:32:09 extra", "4-8-19 15:32:09 extra");
        typedDate("2019-04-08", "");
    }
    void filtersFollowTheColumn()
    {
        QFETCH(Role, former);
        QFETCH(Role, column);
        QFETCH(QString, typed);
        list().sort(static_cast<int>(former), Qt::AscendingOrder);
        list().setFilter(typed);
        // sortBy() on the column that already sorts would reverse the order, so it is called only
        // for a change of column.
        if (column != former)
            list().sortBy(static_cast<int>(column));
        QTEST(list().filterText(), "filter");
    }

    void theNextPatientGetsAPageOfHisOwn()
    {
        const ContinuousSessionRow session = m_screen->model.library.continuousRepo.createContinuousSession(
            {.patient_id = m_screen->ids.back()});
        list().showPatient(*session.patient_id);
        QVERIFY(m_screen->viewModel.openSelectedPatient());
        // The reference is used again after the second patient is opened, so the page has to
        // refill this same list object and not replace it.
        ContinuousSessionList &sessions = *m_screen->viewModel.patientPage()->continuousSessions();
        sessions.click(0);
        QCOMPARE(sessions.selectedCount(), 1);

        m_screen->viewModel.openMenu(0, 0);
        choose("Delete patient");
        QCOMPARE(m_screen->dialogs.request, QStringLiteral("delete"));
        // The dialog was only recorded, so the test deletes the patient itself before reporting
        // done(). The session outlives its patient and can be given to the next one.
        m_screen->model.library.patientRepo.deletePatient(*session.patient_id);
        m_screen->dialogs.done();

        m_screen->addPatients(1);
        // It is the same session with the same id, so a selection remembered by id would show up
        // again at the end.
        m_screen->model.library.continuousRepo.associateSessions({session.continuous_session_id},
                                                                 m_screen->ids.back());
        list().showPatient(m_screen->ids.back());
        QVERIFY(m_screen->viewModel.openSelectedPatient());
        QCOMPARE(sessions.rowCount(), 1);
        QCOMPARE(sessions.selectedCount(), 0);
    }

    void aNewOrderOrFilterBeginsWithoutSelection()
    {
        list().click(3);
        // The list is sorted by label from the start, so this reverses it and "Bed 00229" comes
        // first.
        list().sortBy(static_cast<int>(Role::Label));
        QVERIFY(list().selectedIds().empty());
        QCOMPARE(list().rows()[0].id, m_screen->ids.back());
        list().click(3);
        list().setFilter(QStringLiteral("bed 0001"));
        QVERIFY(list().selectedIds().empty());
        // Case does not matter, and "bed 0001" matches 00010 to 00019.
        QCOMPARE(list().rowCount(), 10);
        QVERIFY(!list().isNothingFound());
        list().setFilter(QStringLiteral("nobody"));
        QVERIFY(list().isNothingFound());
    }

    void anUnreadableLibraryIsNoEmptyOne()
    {
        // With the connection closed, the next read fails. That has to give one message and no
        // rows, but not the statement that nothing matches.
        m_screen->model.library.database.closeConnection();
        list().setFilter(QStringLiteral("bed"));
        QCOMPARE(m_screen->overlays.messages.size(), 1u);
        QCOMPARE(list().rowCount(), 0);
        QVERIFY(!list().isNothingFound());
    }

    void theListIsKeptForTheWayBack()
    {
        list().sort(static_cast<int>(Role::Mrn), Qt::DescendingOrder);
        // Every number begins with 7, so this filter is set without hiding anyone.
        list().setFilter(QStringLiteral("7"));
        list().fetchBehind(149);
        // Row 180 lies behind the first 150, so it is there again after a refresh only if as many
        // rows are read as before. In descending order it is patient 229 - 180 = 49, whose count
        // changes from 4 to 77.
        list().selectOnly(180);
        const qint64 patient = *list().selectedIds().begin();
        QVERIFY(m_screen->viewModel.openSelectedPatient());
        m_screen->model.library.patientRepo.updatePatient(
            patient, [](PatientRow &changed) { changed.count_spotcheck_sessions = 77; });

        m_screen->viewModel.refreshList();
        QCOMPARE(list().rowCount(), 200);
        QCOMPARE(list().firstSelected(), 180);
        QCOMPARE(list().rows()[180].spotChecks, 77);

        // beginAnew() drops filter, order, selection and the additional rows, and the refresh then
        // reads the first 150.
        m_screen->viewModel.beginAnew();
        m_screen->viewModel.refreshList();
        QCOMPARE(list().rowCount(), 150);
        QCOMPARE(list().filterText(), QString());
        QCOMPARE(list().rows()[0].id, m_screen->ids[0]);
        QCOMPARE(list().firstSelected(), -1);
    }

    void whoIsGoneIsNotOpened()
    {
        QVERIFY(!m_screen->viewModel.openSelectedPatient());
        list().click(1);
        // A click adds to the selection, and with two patients selected there is no single one to
        // open.
        list().click(2);
        QVERIFY(!m_screen->viewModel.openSelectedPatient());
        list().selectOnly(2);
        QVERIFY(m_screen->viewModel.openSelectedPatient());
        m_screen->model.library.patientRepo.deletePatient(m_screen->ids[2]);
        // The list still shows the deleted patient as selected, so opening has to look him up in
        // the library. The refresh then drops him from the selection too.
        QVERIFY(!m_screen->viewModel.openSelectedPatient());
        m_screen->viewModel.refreshList();
        QCOMPARE(list().firstSelected(), -1);
        QCOMPARE(list().rows()[2].id, m_screen->ids[3]);
    }

    void theMenuIsForWhoWasClicked()
    {
        QSignalSpy viewed(&m_screen->viewModel, &PatientsViewModel::viewPatient);
        rightClick(4);
        rightClick(5);
        QCOMPARE(list().selectedIds(), std::set{m_screen->ids[5]});
        choose("View patient's data");
        QCOMPARE(viewed.size(), 1);
        // After a patient was opened, the first click begins a new selection. If it added 6 to the
        // selected 5, the click on 5 would deselect him. As it is, both are selected, and a right
        // click on one of them keeps both.
        list().click(6);
        list().click(5);
        rightClick(5);
        // For several patients only deleting is offered.
        QCOMPARE(menu().size(), 1U);
        choose("Delete patient");
        QCOMPARE(m_screen->dialogs.ids, (std::vector{m_screen->ids[5], m_screen->ids[6]}));
        rightClick(7); // those two must not be deleted in his place
        QCOMPARE(list().selectedIds(), std::set{m_screen->ids[7]});
    }

    void theListShowsWhatWasChanged()
    {
        PatientRepository &stored = m_screen->model.library.patientRepo;
        rightClick(0);
        choose("Edit patient's info");
        QCOMPARE(m_screen->dialogs.request, QStringLiteral("edit"));
        stored.updatePatient(m_screen->ids[0], [](PatientRow &patient) { patient.label = "Zoe\nLi"; });
        m_screen->dialogs.done();
        QCOMPARE(list().firstSelected(), 229); // far below the rows that were loaded
        QCOMPARE(list().rows()[229].label, QStringLiteral("Zoe / Li"));

        list().setFilter(QStringLiteral("bed 0001")); // which hides who is new
        m_screen->viewModel.createPatient();
        const qint64 created = stored.createPatient({}).patient_id;
        m_screen->dialogs.created(created);
        QCOMPARE(list().filterText(), QString());
        QCOMPARE(list().selectedIds(), std::set{created});
        // The empty label sorts first, although the "n/a" shown for it would come after "Bed".
        QCOMPARE(list().rows()[0].id, created);
        QCOMPARE(list().rows()[0].label, QStringLiteral("n/a"));

        rightClick(0);
        choose("Delete patient");
        stored.deletePatient(created);
        m_screen->dialogs.done();
        // Patient 0 is "Zoe" by now and stands at the end, so patient 1 is first.
        QCOMPARE(list().rows()[0].id, m_screen->ids[1]);
        QVERIFY(list().selectedIds().empty());
    }

private:
    AllPatientList &list() { return m_screen->list(); }
    const std::vector<MenuEntry> &menu() const { return m_screen->overlays.menu; }
    // The menu is made for the current selection, so the click on the row has to come before it.
    void rightClick(int row)
    {
        list().rightClick(row);
        m_screen->viewModel.openMenu(0, 0);
    }
    void choose(const char *action)
    {
        const auto item = std::ranges::find(menu(), QLatin1String(action), &MenuEntry::text);
        // Without this check a misspelt action would dereference the end of the menu.
        QVERIFY(item != menu().end());
        item->chosen();
    }

    std::unique_ptr<PatientsScreen> m_screen;
};

// A QCoreApplication is enough here, so the test runs without a display.
QTEST_GUILESS_MAIN(PatientsViewModelTest)
#include "PatientsViewModelTest.moc"
