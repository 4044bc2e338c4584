/*
 * Checks the logic behind the imports screen without showing it: headings, loading in portions,
 * selection, opening, capture times and deletion. Tests store imports through the fixture, refresh
 * the list so that it sees them, and then act on rows, where row 0 is the newest import. Menus and
 * questions are only remembered by the fixture's overlays; a test calls chosen() or accepted()
 * itself and can change the library in between. That gap is what the deletion tests use to imitate
 * another program or a failing database.
 */
#include "ImportsFixture.h"
#include "ui/OverlayTexts.h"

#include <QtTest>
#include <filesystem>

class ImportsViewModelTest : public QObject {
    Q_OBJECT

private slots:
    // There is no cleanup(): the next test's fixture is built first, and the assignment then
    // destroys the former one.
    void init() { m_fixture = std::make_unique<ImportsFixture>(); }

    void headingsTellHowLongAgo_data()
    {
        QTest::addColumn<QString>("imported");
        QTest::addColumn<QString>("now");
        QTest::addColumn<QString>("heading");
        const auto row = [](const char *imported, const char *now, const char *heading) {
            QTest::newRow(imported) << imported << now << heading;
        };
        // "Today" goes by the calendar day: almost 24 hours still count, while in the next row two
        // hours across midnight do not.
        row("2024-06-30T00:05", "2024-06-30T23:55", "Today");
        row("2024-06-29T23:00", "2024-06-30T01:00", "This Week");
        // Here 7 days and 23 hours have passed, which is still a week. Two hours later it is 8
        // days and one hour, and the heading changes.
        row("2024-06-22T12:00", "2024-06-30T11:00", "This Week");
        row("2024-06-22T12:00", "2024-06-30T13:00", "This Month");
        // Months go by the calendar, too: May is the month before June although 50 days have
        // passed, and 30 April, just eleven days earlier, already falls under the year.
        row("2024-05-11T12:00", "2024-06-30T13:00", "Last Month");
        row("2024-04-30T12:00", "2024-06-30T13:00", "This Year");
        // The year is decisive even for an import made two hours ago: across New Year it gets none
        // of the nearer headings.
        row("2023-12-31T23:00", "2024-01-01T01:00", "later");
    }
    void headingsTellHowLongAgo()
    {
        QFETCH(QString, imported);
        QFETCH(QString, now);
        QTEST(dateTimeSection(QDateTime::fromString(imported, Qt::ISODate),
                              QDateTime::fromString(now, Qt::ISODate)),
              "heading");
    }

    void allImportsComeOnceAndNewestFirst()
    {
        std::vector<qint64> newestFirst;
        for (int hoursAgo = 0; hoursAgo < 115; ++hoursAgo) {
            const qint64 former = m_fixture->store(hoursAgo).import_id;
            const qint64 latter = m_fixture->store(hoursAgo).import_id; // at the same time
            // Of two imports with the same time, the one stored later comes first. Without such a
            // fixed order, loading in portions could repeat or skip one of a pair at a border.
            newestFirst.insert(newestFirst.end(), {latter, former});
        }
        AllImportsList &list = m_fixture->list;
        m_fixture->imports->refreshAllImports();
        QCOMPARE(list.rowCount(), 100);
        // Of 100 loaded rows, 89 is still too early and 90 brings the next 50: loading starts ten
        // rows before the end.
        list.fetchBehind(89);
        QCOMPARE(list.rowCount(), 100);
        list.fetchBehind(90);
        QCOMPARE(list.rowCount(), 150);
        m_fixture->imports->refreshAllImports(); // after a look at something else
        QCOMPARE(list.rowCount(), 150);
        // Leads from 150 rows to 200 and then to all 230. The last call finds nothing more to load
        // and must not add rows twice.
        for (const int row : {149, 199, 229})
            list.fetchBehind(row);
        std::vector<qint64> ids;
        for (const ListedImport &row : list.rows())
            ids.push_back(row.id);
        QCOMPARE(ids, newestFirst);
    }

    void theListBeginsWithNothingSelected()
    {
        const ContinuousSessionRow recording{.import_id = m_fixture->store(1).import_id};
        m_fixture->model.library.continuousRepo.createContinuousSession(recording);
        ImportsViewModel &imports = *m_fixture->imports;
        ImportSessionList &sessions = *imports.importPage()->continuousSessions();
        imports.openImport(recording.import_id);
        sessions.selectAll();
        // Opening the import that is already open keeps its selected sessions. Only after a visit
        // to the list, as below, does it begin with none.
        imports.openImport(recording.import_id); // back from what was shown
        QCOMPARE(sessions.selectedIds().size(), 1u);

        imports.refreshAllImports();
        m_fixture->list.click(0);
        imports.refreshAllImports();
        QVERIFY(m_fixture->list.selectedIds().empty());
        imports.openImport(recording.import_id);
        QVERIFY(sessions.selectedIds().empty());
    }

    // By "Ok", by a double click and in the menu.
    void everyWayToAnImportAsksWhetherItMustBeReadAgain()
    {
        const qint64 ready = m_fixture->store(1).import_id;
        // Being older, this import is row 1 and the ready one is row 0; choose() below relies on
        // that.
        const qint64 migrated = m_fixture->store(2).import_id;
        m_fixture->model.library.importRepo.updateImport(
            migrated, [](ImportRow &import) { import.isFromMigration = true; });
        ImportsViewModel &imports = *m_fixture->imports;
        QSignalSpy opened(&imports, &ImportsViewModel::importOpened);
        QSignalSpy refused(&imports, &ImportsViewModel::reParseRequired);
        // Both ways must end in the same check, so they run through the same expectations. With
        // one import selected, entry 0 of the menu opens it.
        const std::function<void(int)> ways[] = {
            [&](int row) {
                m_fixture->list.selectOnly(row);
                imports.viewSelectedImport();
            },
            [&](int row) {
                m_fixture->list.rightClick(row);
                imports.openMenu(0, 0);
                m_fixture->overlays.menu.at(0).chosen();
            },
        };
        imports.refreshAllImports();
        for (const auto &choose : ways) {
            // The signals and the current import are reset for each way, or the first one's
            // results would pass for the second's.
            opened.clear();
            refused.clear();
            m_fixture->model.currentImportId.reset();
            choose(1);
            QCOMPARE(QList<QVariantList>(refused), (QList<QVariantList>{{migrated}}));
            QCOMPARE(opened.size(), 0);
            QVERIFY(!m_fixture->model.currentImportId);
            choose(0);
            QCOMPARE(opened.size(), 1);
            QCOMPARE(m_fixture->model.currentImportId, ready);
        }
        // openImport() itself does not ask; the check belongs to the ways by which the user
        // chooses.
        imports.openImport(migrated);
        QCOMPARE(m_fixture->model.currentImportId, migrated);
    }

    void captureTimesAreFoundWhateverTheUserLooksAt()
    {
        const ImportRow first = m_fixture->storeDownload(1);
        const ImportRow second = m_fixture->storeDownload(2);
        const ImportRow lost = m_fixture->store(3, {}, QStringLiteral("/nowhere"));
        const ImportRow again = m_fixture->store(4, {}, second.download_directory);
        AllImportsList &list = m_fixture->list;
        m_fixture->imports->refreshAllImports();
        // The rows are 0 to 3, so -1 and 4 lie just outside and must do no harm.
        for (int row = -1; row <= 4; ++row)
            list.calculateCaptureTime(row);
        // The refresh builds the rows anew while times are still being calculated, and they must
        // go on showing that.
        m_fixture->imports->refreshAllImports();
        QVERIFY(list.rows()[0].isCalculating);

        const auto shown = [&] {
            QStringList texts;
            for (const ListedImport &row : list.rows())
                texts += row.isCalculating ? QStringLiteral("...") : row.dataCaptureTime;
            return texts;
        };
        // Five samples two seconds apart make 10 seconds. The missing folder ends as an error in
        // its row, and nothing is stored for it, while the import that shares a folder gets its
        // own result.
        QTRY_COMPARE(shown(), (QStringList{"10sec", "10sec", "ERROR", "10sec"}));
        QCOMPARE(m_fixture->storedCaptureTime(first), 10'000);
        QCOMPARE(m_fixture->storedCaptureTime(second), 10'000);
        QVERIFY(!m_fixture->storedCaptureTime(lost));
        QCOMPARE(m_fixture->storedCaptureTime(again), 10'000);
    }

    void openingAnImportFindsItsCaptureTime()
    {
        const ImportRow import = m_fixture->storeDownload(1);
        m_fixture->imports->openImport(import.import_id);
        const QObject *session = m_fixture->imports->importPage();
        // Empty at first, since the calculation started by opening has not finished yet.
        QCOMPARE(session->property("importDataCaptureTime"), QVariant(QString()));
        QTRY_COMPARE(session->property("importDataCaptureTime"), QVariant("10sec"));
        QCOMPARE(m_fixture->storedCaptureTime(import), 10'000);

        m_fixture->imports->openImport(m_fixture->storeDownload(2).import_id);
        // Destroys the view model while the second calculation may still be running; the test
        // passes if nothing breaks.
        m_fixture->imports.reset(); // the program closes meanwhile
    }

    void aCaptureTimeIsNeverStoredForAnotherImport()
    {
        DataLibrary &library = m_fixture->model.library;
        const ImportRow import = m_fixture->storeDownload(1);
        DataCaptureTimes times(library);
        // A calculation is known by the import's id together with its folder, and isCalculating()
        // below asks for the same pair.
        times.calculate(import.import_id, import.download_directory);
        library.importRepo.deleteImport(import.import_id);
        // Of another library, for which the user left this one.
        ImportRow next = import;
        // The copy differs from the deleted import in its folder alone, so this must be enough for
        // the late result to be turned away.
        next.download_directory = QStringLiteral("/elsewhere");
        next = library.importRepo.createImport(next);
        QTRY_VERIFY(!times.isCalculating(import.import_id, import.download_directory));
        QVERIFY(!m_fixture->storedCaptureTime(next));
    }

    void deletesAllSelectedOrNone()
    {
        const qint64 open = m_fixture->store(1).import_id;
        const qint64 kept = m_fixture->store(2).import_id;
        m_fixture->store(3);
        ImportsViewModel &imports = *m_fixture->imports;
        imports.openImport(open);
        imports.refreshAllImports();
        m_fixture->list.click(0);
        m_fixture->list.click(2);
        // The row is part of the selection, so the right click keeps both rows, and the menu has
        // one entry, for deleting.
        m_fixture->list.rightClick(2);
        imports.openMenu(0, 0);
        QCOMPARE(m_fixture->overlays.menu.size(), 1U);
        m_fixture->overlays.menu.at(0).chosen();
        // A copy, so that it can be accepted twice below whatever the overlays remember meanwhile.
        const Overlay question = m_fixture->overlays.questions.back();
        QCOMPARE(question.title, QString(OverlayTexts::IMPORTS_DELETE_TITLE));
        const auto date = [this](int row) { return m_fixture->list.rows()[row].downloadDate; };
        // Imports of one and three hours: 2 + 1 continuous sessions and 1 + 3 spot checks.
        QVERIFY(question.text.endsWith("\n2 imports with 3 continuous sessions and 4 spot checks:\n" +
                                       date(0) + "; " + date(2)));
        QCOMPARE(m_fixture->list.rowCount(), 3);

        Database &database = m_fixture->model.library.database;
        // Makes the database refuse to delete the third import. The first must then stay as well,
        // so all three are counted afterwards, and the open one stays open.
        database.execute(
            QStringLiteral("CREATE TRIGGER full BEFORE DELETE ON download WHEN OLD.import_id = 3 "
                           "BEGIN SELECT RAISE(ABORT, 'disk full'); END"));
        question.accepted();
        QCOMPARE(m_fixture->overlays.messages.size(), 1u);
        QCOMPARE(m_fixture->model.library.importRepo.getNumberOfImports(), 3);
        QCOMPARE(m_fixture->model.currentImportId, open);

        database.execute(QStringLiteral("DROP TRIGGER full"));
        // The same question works once the obstacle is gone. As the open import was among the
        // deleted ones, no import is current any more.
        question.accepted();
        QCOMPARE(m_fixture->list.rowCount(), 1);
        QCOMPARE(m_fixture->list.rows()[0].id, kept);
        QVERIFY(m_fixture->list.selectedIds().empty());
        QVERIFY(!m_fixture->model.currentImportId);
    }

    void whatCannotBeReadIsNotLeftOutOfTheQuestion()
    {
        m_fixture->store(1);
        m_fixture->store(2);
        m_fixture->imports->refreshAllImports();
        m_fixture->list.selectAll();
        m_fixture->imports->openMenu(0, 0);
        // The menu is already open when the table disappears, so reading the imports for the
        // question fails. The user gets a message instead of a question with incomplete numbers.
        m_fixture->model.library.database.execute(QStringLiteral("ALTER TABLE download RENAME TO gone"));
        m_fixture->overlays.menu.at(0).chosen();
        QCOMPARE(m_fixture->overlays.messages.size(), 1u);
        QVERIFY(m_fixture->overlays.questions.empty());
    }

#ifndef Q_OS_WIN
    void filesThatCannotBeDeletedAreTold()
    {
        DataLibrary &library = m_fixture->model.library;
        const QString folder =
            *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH) + QStringLiteral("/1");
        // No text that Qt knows leads to a file of this name.
        const std::filesystem::path stubborn = folder.toStdString() + "/\xff";
        std::filesystem::create_directories(stubborn);
        m_fixture->store(1, {}, folder);
        m_fixture->imports->refreshAllImports();
        m_fixture->list.rightClick(0);
        m_fixture->imports->openMenu(0, 0);
        // With a single import, entry 0 opens and entry 1 deletes.
        m_fixture->overlays.menu.at(1).chosen();
        m_fixture->overlays.questions.back().accepted();
        // The files left behind are reported with their folder, but they do not hold up the
        // deletion: the import is gone from the list and the library.
        QVERIFY(m_fixture->overlays.messages.back().text.contains(folder));
        QCOMPARE(m_fixture->list.rowCount(), 0);
        QCOMPARE(library.importRepo.getNumberOfImports(), 0);
        // Removed the way it was made, as Qt could not name it.
        std::filesystem::remove(stubborn);
    }
#endif
    // Somebody else deleted the import that had stored the monitor's spot checks before.
    void anImportThatGotSpotChecksMeanwhileStays()
    {
        ImportRepository &stored = m_fixture->model.library.importRepo;
        const qint64 id = m_fixture->store(1).import_id;
        m_fixture->imports->refreshAllImports();
        m_fixture->list.selectAll();
        m_fixture->imports->openMenu(0, 0);
        m_fixture->overlays.menu.at(1).chosen();
        // The question is already open, and now its numbers no longer hold. Accepting it must
        // delete nothing and give a message; only a new question, with the present numbers, may
        // lead to deletion.
        stored.updateImport(id, [](ImportRow &import) { ++import.count_spotcheck_sessions; });
        m_fixture->overlays.questions.back().accepted();
        QCOMPARE(m_fixture->overlays.messages.size(), 1u);
        QCOMPARE(stored.getNumberOfImports(), 1);
        m_fixture->overlays.menu.at(1).chosen();
        m_fixture->overlays.questions.back().accepted();
        QCOMPARE(stored.getNumberOfImports(), 0);
    }

    void anImportThatAnotherProgramPutInItsPlaceStays()
    {
        const qint64 listed = m_fixture->store(2).import_id;
        m_fixture->imports->refreshAllImports();
        const auto askToDelete = [this] {
            m_fixture->list.rightClick(0);
            m_fixture->imports->openMenu(0, 0);
            m_fixture->overlays.menu.at(1).chosen();
        };
        askToDelete();
        m_fixture->model.library.importRepo.deleteImport(listed);
        m_fixture->store(1);
        // The list still shows the import that is gone, so this attempt must not ask about the new
        // one: there is still just the first question.
        askToDelete();
        QCOMPARE(m_fixture->overlays.questions.size(), 1u);
        m_fixture->overlays.questions.back().accepted(); // about the former one
        // The list now shows the newcomer, which neither the failed attempt nor the old question
        // has deleted.
        QCOMPARE(m_fixture->list.rowCount(), 1);
        QCOMPARE(m_fixture->model.library.importRepo.getNumberOfImports(), 1);
    }

private:
    std::unique_ptr<ImportsFixture> m_fixture;
};

// Runs with a core application only, so nothing in these tests may need a window.
QTEST_GUILESS_MAIN(ImportsViewModelTest)
#include "ImportsViewModelTest.moc"
