/*
 * Imports downloads into a test library, deletes imports again and checks what becomes of spot
 * checks that several downloads contain. Such a check should be stored once, pass to another
 * import that holds it when its own is deleted, and go when none holds it. A test describes the
 * monitor's state in a Monitor; download() writes it as a folder of files, loads that folder and
 * saves it as an import; deleteImports() then takes imports away. Helpers create the awkward
 * cases: no notes, an unreadable record file, an absent folder. Tests share m_model, which is
 * rebuilt around them, and m_downloads, which goes on counting.
 */
#include "model/ImportDeletion.h"
#include "model/ImportStore.h"
#include "model/SpotCheckNotes.h"
#include "model/TrendLoader.h"
#include "support/SessionRecordFile.h"
#include "support/TavrekFolder.h"
#include "support/TestModel.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>
#include <random>

namespace {

// The samples lie two seconds apart. Expected times depend on this number: the 60 s taken off in
// aCheckOutlivesTheImportThatBroughtIt are 100 - 40.
constexpr int SAMPLES = 50; // up to second 100 of the monitor's counter
constexpr qint32 CLOCK_SEC = 1'600'000'000;
const QString SERIAL = QStringLiteral("1000012345");

// What a monitor would hand out at its next download. clockSec belongs to counter second 100, so a
// check at counter second 40 falls on clockSec - 60, and moving clockSec gives the same checks
// other times. Tests use designated initializers, which have to follow the order of the fields.
struct Monitor {
    qint32 clockSec = CLOCK_SEC;                                              // at the last sample
    std::vector<std::pair<qint32, int>> pulses{{40, 61}, {50, 62}, {60, 63}}; // spot checks by the counter
    QString serialNumber = SERIAL;
    // Taken off the time of the download, not off the monitor's clock, so it changes which import
    // looks older.
    qint64 computerLateSec = 0;
    // Empty when the monitor is connected directly.
    QString hub{}; // in which it is docked
    QString timeZone = QLatin1String(GMT);
};

} // namespace

// A monitor hands out its spot checks with every download.
class RepeatedDownloadsTest : public QObject {
    Q_OBJECT

private slots:
    // Qt Test calls init() and cleanup() around each data row too, so no row sees the imports of
    // another.
    void init() { m_model.emplace(); }
    void cleanup() { m_model.reset(); }

    // The three downloads hold 3, 4 and 5 checks. If the repeated ones are recognised, 5 are
    // stored; if not, 3 + 4 + 5 = 12.
    void eachCheckIsStoredOnce_data()
    {
        QTest::addColumn<int>("drift"); // of the clock, from one download to the next
        QTest::addColumn<QString>("serialNumber");
        QTest::addColumn<bool>("isFolderThere");
        QTest::addColumn<int>("stored");
        QTest::newRow("the clock goes right") << 0 << SERIAL << true << 5;
        QTest::newRow("a second off") << 1 << SERIAL << true << 5;
        // The checks of seconds 40 and 50 are 10 s apart, so after this drift the first has the
        // time that the second had before. Comparing times alone would take one for the other.
        QTest::newRow("as far as from one check to the next") << 10 << SERIAL << true << 5;
        QTest::newRow("summer time") << 3600 << SERIAL << true << 5;
        QTest::newRow("perhaps another monitor") << 1 << QString() << true << 12;
        QTest::newRow("nothing to compare with") << 1 << SERIAL << false << 12;
    }
    void eachCheckIsStoredOnce()
    {
        QFETCH(int, drift);
        QFETCH(QString, serialNumber);
        QFETCH(bool, isFolderThere);
        Monitor monitor{.serialNumber = serialNumber};
        // 0 adds no check, so the first download has the three default ones.
        for (const qint32 newCheckSec : {0, 80, 90}) {
            if (newCheckSec > 0)
                monitor.pulses.emplace_back(newCheckSec, 62);
            const ImportRow import = download(monitor);
            // The clock moves while the counter seconds of the checks stay, which is how a
            // repeated check can be recognised.
            monitor.clockSec += drift;
            if (!isFolderThere)
                QVERIFY(QDir(import.download_directory).removeRecursively());
        }
        QTEST(static_cast<int>(checks().size()), "stored");
    }

    // After a reset, say.
    void otherMeasurementsAreOtherChecks()
    {
        download({});
        // Second 40 with pulse 61 is a known check in spite of the clock. Pulse 99 at second 50
        // and a check at second 61 instead of 60 are new: 3 + 2 = 5.
        download({.clockSec = CLOCK_SEC + 1, .pulses = {{40, 61}, {50, 99}, {61, 63}}});
        QCOMPARE(checks().size(), size_t(5));
    }

    void aClearedMonitorCountsFromTheBeginning()
    {
        Monitor monitor;
        const ImportRow before = download(monitor);
        monitor.pulses = {{20, 71}};
        // The first round adds the check of second 20 (3 + 1 = 4), the next one that of second 40
        // (5), and the last adds nothing. Second 40 was in use before the monitor was cleared, but
        // with pulse 61 instead of 72, so it is another check.
        for (const size_t stored : {4, 5, 5}) {
            ++monitor.clockSec;
            download(monitor);
            QCOMPARE(checks().size(), stored);
            monitor.pulses = {{20, 71}, {40, 72}};
        }
        // Import ids are taken to be consecutive, so this is the import that brought the check of
        // second 20. The two downloads after it hold that check as well, and the count stays at 5.
        const qint64 second = before.import_id + 1;
        QCOMPARE(deleteImports(m_model->library, {second}), QStringList());
        QCOMPARE(checks().size(), size_t(5));
        // No download after the clearing holds these three checks, so they go with their import: 5
        // - 3 = 2.
        QCOMPARE(deleteImports(m_model->library, {before.import_id}), QStringList());
        QCOMPARE(checks().size(), size_t(2));
    }

    // The computer's clock was wrong, and the second import looks like the oldest one.
    void aCheckIsFoundWhateverTheComputersClockSaid()
    {
        Monitor monitor{.pulses = {{40, 61}}};
        download(monitor);
        monitor.pulses.emplace_back(50, 62);
        // Makes the second import look more than three years older than the first.
        monitor.computerLateSec = 100'000'000;
        const ImportRow second = download(monitor);
        monitor.computerLateSec = 0;
        ++monitor.clockSec;
        const ImportRow third = download(monitor);
        QCOMPARE(checks().size(), size_t(2));
        QCOMPARE(deleteImports(m_model->library, {second.import_id}), QStringList());
        QCOMPARE(checks().size(), size_t(2));
        // It has taken over the check of second 50 from the deleted import. The one of second 40
        // still belongs to the first, hence 1 and not 2.
        QCOMPARE(m_model->library.importRepo.getImport(third.import_id)->count_spotcheck_sessions, 1);
    }

    void aCheckOutlivesTheImportThatBroughtIt()
    {
        DataLibrary &library = m_model->library;
        Monitor monitor{.pulses = {{40, 61}}};
        const ImportRow first = download(monitor);
        const qint64 ada = library.patientRepo.createPatient({}).patient_id;
        const qint64 id = checks().front().spot_check_id;
        library.spotCheckRepo.associateSessions({id}, ada);
        library.spotCheckRepo.updateSpotCheckSession(
            id, [](SpotCheckRow &check) { check.comment = QStringLiteral("restless"); });
        ++monitor.clockSec;
        const ImportRow second = download(monitor);
        ++monitor.clockSec;
        const ImportRow third = download(monitor);
        // The same times and pulses as in the first download, but of another serial number. These
        // three have to stay out of the deletions below.
        download({.serialNumber = QStringLiteral("another")});

        // The check passes to the latest import that holds it: first to the third, then back to
        // the second. The order of the pairs matters, as each deletion starts from where the one
        // before left the check.
        for (const auto &[deleted, heir] : {std::pair(first, third), std::pair(third, second)}) {
            QCOMPARE(deleteImports(library, {deleted.import_id}), QStringList());
            // For the third import the drift is 2, so the check is expected at (CLOCK_SEC + 2 -
            // 60) * 1000. The check takes on the time by the clock of its new import and, as its
            // id is made from serial number and time, a new id too. Comment and patient have to
            // come along.
            const qint64 drift = heir.import_id - first.import_id; // a second for each download
            const qint64 timeMs = (CLOCK_SEC + drift - 60) * 1000;
            const auto check = library.spotCheckRepo.getSpotCheckSession(spotCheckId(SERIAL, timeMs));
            QVERIFY(check);
            QCOMPARE(check->spot_check_time_milliseconds, timeMs);
            QCOMPARE(check->import_id, heir.import_id);
            QCOMPARE(check->download_directory, heir.download_directory);
            QCOMPARE(check->comment, QStringLiteral("restless"));
            QCOMPARE(library.importRepo.getImport(heir.import_id)->count_spotcheck_sessions, 1);
            const PatientRow patient = *library.patientRepo.getPatient(ada);
            QCOMPARE(patient.count_spotcheck_sessions, 1);
            QCOMPARE(patient.most_recent_import_milliseconds, heir.import_date_milliseconds);
        }
        // The last import that holds the check. Now it goes, although it has a comment and a
        // patient.
        QCOMPARE(deleteImports(library, {second.import_id}), QStringList());
        QCOMPARE(library.patientRepo.getPatient(ada)->count_spotcheck_sessions, 0);
        QCOMPARE(checks().size(), size_t(3)); // of the other monitor
    }

    void aCheckOutlivesItsFiles_data()
    {
        QTest::addColumn<bool>("isNoted");
        QTest::newRow("noted") << true;
        QTest::newRow("of an earlier version") << false;
    }
    // Two equal downloads, of which the first owns the checks and loses its files. The second has
    // to inherit them, either by the notes or, without these, by what its own files say.
    void aCheckOutlivesItsFiles()
    {
        QFETCH(const bool, isNoted);
        const ImportRow first = download({});
        const ImportRow second = download({});
        QVERIFY(QDir(first.download_directory).removeRecursively());
        if (!isNoted)
            forgetNotes();
        QCOMPARE(deleteImports(m_model->library, {first.import_id}), QStringList());
        QCOMPARE(m_model->library.importRepo.getImport(second.import_id)->count_spotcheck_sessions, 3);
    }

    void aCheckStaysWithAnImportOnAStickThatIsNotPluggedIn()
    {
        const ImportRow first = download({});
        const ImportRow second = download({});
        const ImportRow third = download({});
        takeAway(third);
        // The import whose folder can be reached comes first as heir, although the third is later.
        // When that one is deleted too, the checks go to the import on the stick rather than being
        // lost.
        for (const auto &[deleted, heir] : {std::pair(first, second), std::pair(second, third)}) {
            QCOMPARE(deleteImports(m_model->library, {deleted.import_id}), QStringList());
            QCOMPARE(checks().size(), size_t(3));
            QCOMPARE(checks().front().import_id, heir.import_id);
        }
    }

    // Earlier versions stored it again when the clock had moved.
    void whatWasEnteredForACheckStoredTwiceIsJoined_data()
    {
        QTest::addColumn<bool>("goBoth");
        QTest::newRow("one of them is deleted") << false;
        QTest::newRow("both are, and another import holds it") << true;
    }
    void whatWasEnteredForACheckStoredTwiceIsJoined()
    {
        QFETCH(const bool, goBoth);
        DataLibrary &library = m_model->library;
        SpotCheckSessionRepository &repository = library.spotCheckRepo;
        const ImportRow first = download({.pulses = {{40, 61}}});
        const ImportRow second = download({.clockSec = CLOCK_SEC + 1, .pulses = {{40, 61}}});
        if (goBoth)
            download({.clockSec = CLOCK_SEC + 2, .pulses = {{40, 61}}});
        // Builds the second row by hand: the same measurement, but with the second import, a time
        // one second later and the id that belongs to that time.
        SpotCheckRow again = checks().front();
        const qint64 id = again.spot_check_id;
        again.import_id = second.import_id;
        again.spot_check_time_milliseconds += 1000;
        again.spot_check_id = spotCheckId(SERIAL, again.spot_check_time_milliseconds);
        again.comment = QStringLiteral("slept well");
        repository.createSpotCheckSession(again);
        repository.enterComment(id, {}, QStringLiteral("dizzy"));
        const qint64 ada = library.patientRepo.createPatient({}).patient_id;
        const qint64 bob = library.patientRepo.createPatient({}).patient_id;
        repository.associateSessions({id}, ada);
        repository.associateSessions({again.spot_check_id}, bob);

        std::set<qint64> deleted{first.import_id};
        if (goBoth)
            deleted.insert(second.import_id);
        // One check cannot belong to two patients, so the deletion is refused as a whole and both
        // rows stay. Once one row has no patient, the other's is kept and the same deletion
        // succeeds.
        QVERIFY_EXCEPTION_THROWN(static_cast<void>(deleteImports(library, deleted)), DatabaseError);
        QCOMPARE(checks().size(), size_t(2));
        repository.associateSessions({again.spot_check_id}, std::nullopt);
        QCOMPARE(deleteImports(library, deleted), QStringList());
        QCOMPARE(checks().size(), size_t(1));
        // If the first import goes alone, its check joins the row that the second already has,
        // whose text then comes first. If both go, the two rows meet in the third import, and the
        // text of the earlier one leads.
        QCOMPARE(checks().front().comment, QString(goBoth ? "dizzy; slept well" : "slept well; dizzy"));
        QCOMPARE(library.patientRepo.getPatient(ada)->count_spotcheck_sessions, 1);
    }

    void aCheckKeepsWhatIsWrittenDuringItsDeletion()
    {
        DataLibrary &library = m_model->library;
        const ImportRow first = download({});
        download({});
        const qint64 id = checks().front().spot_check_id;
        // Without notes the deletion has to look into the folders, which gives the other program
        // time to write.
        forgetNotes();
        Database other(library.database.path()); // of another Nelvar
        other.openOrCreate();
        // A second connection to the same database file. Its comment would be lost if the deletion
        // wrote back a row that it had read before.
        s_whileFoldersAreRead = [&] { SpotCheckSessionRepository(other).enterComment(id, {}, "restless"); };
        // The first message logged during the deletion triggers the comment, so info messages must
        // not be filtered out.
        QLoggingCategory::installFilter(
            [](QLoggingCategory *category) { category->setEnabled(QtInfoMsg, true); });
        // qInstallMessageHandler() takes a plain function pointer, so the lambda cannot capture
        // anything and finds its task in a static member. std::exchange empties that member before
        // the task runs, so it runs once even if it logs something itself.
        const auto former =
            qInstallMessageHandler([](QtMsgType, const QMessageLogContext &, const QString &) {
                if (const auto act = std::exchange(s_whileFoldersAreRead, {}))
                    act();
            });
        const QStringList left = deleteImports(library, {first.import_id});
        // Before the comparisons, because a failing QCOMPARE leaves the function at once and the
        // handler would stay installed.
        qInstallMessageHandler(former);
        QCOMPARE(left, QStringList());
        // If it were still set, no message would have come and the comment would not have been
        // written during the deletion.
        QVERIFY(!s_whileFoldersAreRead);
        QCOMPARE(library.spotCheckRepo.getSpotCheckSession(id)->comment, QStringLiteral("restless"));
    }

    void nothingIsDeletedWhileTheDriveIsGone()
    {
        DataLibrary &library = m_model->library;
        const ImportRow first = download({});
        download({});
        // True if the deletion throws and has changed nothing: three checks and both imports are
        // there. A deletion that goes through yields false.
        const auto isRefused = [&] {
            try {
                static_cast<void>(deleteImports(library, {first.import_id}));
                return false;
            } catch (const std::exception &) {
                return checks().size() == 3 && library.importRepo.getImport(first.import_id) &&
                       library.database.countItems<ImportRow>(QStringLiteral("1")) == 2;
            }
        };
        const QString downloads = *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH);
        const QString elsewhere = downloads + QStringLiteral(" elsewhere");
        // Takes the files of both imports away at once, as a missing drive does, while the
        // database stays within reach.
        QVERIFY(QDir().rename(downloads, elsewhere));
        QVERIFY(isRefused());
        QVERIFY(QDir().rename(elsewhere, downloads));
    }

    void whatIsNotedNeedsNoFiles()
    {
        const ImportRow first = download({});
        // The notes made at import say that the second import holds the same checks, so its
        // unreadable file does not matter when the first is deleted.
        makeUnreadable(download({}));
        QCOMPARE(deleteImports(m_model->library, {first.import_id}), QStringList());
        QCOMPARE(checks().size(), size_t(3));
        // The same goes for a new download: with the clock a second off, its three checks are
        // recognised without that file.
        download({.clockSec = CLOCK_SEC + 1});
        QCOMPARE(checks().size(), size_t(3));
    }

    // It may hold the same checks as an import that is deleted.
    void aFormerImportThatCannotBeReadRefusesOnlyTheirLoss_data()
    {
        QTest::addColumn<bool>("isAway");
        QTest::addColumn<bool>("isOtherReadable");
        QTest::newRow("a file does not answer") << false << true;
        QTest::newRow("its stick is not plugged in") << true << true;
        QTest::newRow("nor can the deleted one") << true << false;
    }
    void aFormerImportThatCannotBeReadRefusesOnlyTheirLoss()
    {
        QFETCH(const bool, isAway);
        QFETCH(const bool, isOtherReadable);
        DataLibrary &library = m_model->library;
        const ImportRow first = download({});
        const ImportRow second = download({});
        forgetNotes();
        isAway ? takeAway(second) : makeUnreadable(second);
        if (!isOtherReadable)
            makeUnreadable(first);
        QString refusal;
        try {
            static_cast<void>(deleteImports(library, {first.import_id}));
        } catch (const std::exception &error) {
            refusal = QString::fromUtf8(error.what());
        }
        // The refusal has to give the date of the import that could not be read, which is the
        // second in each of the rows, even when the deleted one is unreadable too.
        const QDateTime date = QDateTime::fromMSecsSinceEpoch(second.import_date_milliseconds);
        QVERIFY(refusal.contains(DateTimeFormatter(library.dateTimeFormat()).formatDatetime(date)));
        QVERIFY(library.importRepo.getImport(first.import_id));

        // This import holds the same three checks and can be read. Nothing is lost with the first
        // one any more, so the deletion refused above goes through, although the second still
        // cannot be read.
        const ImportRow third = download({});
        QCOMPARE(checks().size(), size_t(3));
        QCOMPARE(deleteImports(library, {first.import_id}), QStringList());
        QCOMPARE(library.importRepo.getImport(third.import_id)->count_spotcheck_sessions, 3);
        // The returned list has one entry for the import whose folder is away. A record file that
        // cannot be read leaves none.
        QCOMPARE(deleteImports(library, {second.import_id, third.import_id}).size(), isAway ? 1 : 0);
        QCOMPARE(checks().size(), size_t(0));
    }

    // Countries change them at short notice, and the files are read by the new ones.
    void aCheckIsKnownAfterNewRulesForItsTimeZone_data()
    {
        QTest::addColumn<bool>("isNoted");
        QTest::addColumn<QString>("newZone");
        // Names of this kind have their sign reversed: Etc/GMT-2 is two hours ahead of GMT. Seen
        // from there, the new zones move the clock an hour forward, an hour back and two hours
        // back.
        for (const char *zone : {"Etc/GMT-3", "Etc/GMT-1", "GMT"}) {
            QTest::addRow("%s", zone) << true << QString(zone);
            QTest::addRow("%s, of an earlier version", zone) << false << QString(zone);
        }
    }
    void aCheckIsKnownAfterNewRulesForItsTimeZone()
    {
        QFETCH(const bool, isNoted);
        QFETCH(const QString, newZone);
        DataLibrary &library = m_model->library;
        Monitor monitor{.pulses = {}, .timeZone = QStringLiteral("Etc/GMT-2")};
        // Counter seconds -17900 to -3500, exactly an hour apart, with pulses 60 to 64. When the
        // zone moves by an hour, a check lands on the time of its neighbour, and the time alone
        // would lead to the wrong one.
        for (int hour = 0; hour < 5; ++hour) // as monitors take them by themselves
            monitor.pulses.emplace_back(100 - 3600 * (5 - hour), 60 + hour);
        const ImportRow first = download(monitor);
        // The comment keeps the pulse that the row had at first. areRight compares it with what
        // the files yield later; the two checks added afterwards have no comment and share the
        // pulse 70.
        for (const SpotCheckRow &check : checks())
            library.spotCheckRepo.enterComment(check.spot_check_id, {}, QString::number(pulseOf(check)));
        monitor.pulses.emplace_back(90, 70);
        const ImportRow second = download(monitor);
        if (!isNoted)
            forgetNotes();

        // From here on the files are read by the new zone, while the rows keep the times stored
        // under the old one.
        for (const ImportRow &import : {first, second}) {
            DownloadInfo info = readDownloadInfo(import.download_directory).info;
            info.deviceTimeZone = newZone;
            writeDownloadInfo(import.download_directory, info);
        }
        const auto areRight = [&] {
            return std::ranges::all_of(checks(), [&](const SpotCheckRow &check) {
                return pulseOf(check) == (check.comment.isEmpty() ? 70 : check.comment.toInt());
            });
        };
        QVERIFY(areRight());
        monitor.timeZone = newZone;
        monitor.pulses.emplace_back(100, 70);
        download(monitor);
        QCOMPARE(checks().size(), size_t(7));
        QVERIFY(areRight());
        QCOMPARE(deleteImports(library, {first.import_id}), QStringList());
        QCOMPARE(checks().size(), size_t(7));
        QVERIFY(areRight());
    }

    // Of hourly checks, two have the same time then.
    void theHourThatComesTwiceHasAllItsChecks()
    {
        constexpr qint32 END_OF_SUMMER_TIME_SEC = 1'603'587'600;
        // The check of second 40 falls 1740 s after the change and the other one 1860 s before it.
        // Clocks go back from 3:00 to 2:00, so both read 2:29 in local time.
        Monitor monitor{.clockSec = END_OF_SUMMER_TIME_SEC + 1800,
                        .pulses = {{40 - 3600, 61}, {40, 62}},
                        .timeZone = QStringLiteral("Europe/Berlin")};
        const ImportRow first = download(monitor);
        commentOnPulses(first.import_id);
        monitor.pulses.erase(monitor.pulses.begin());
        download(monitor);
        const auto comments = [this] {
            QStringList all;
            for (const SpotCheckRow &check : checks())
                all += check.comment + QLatin1Char('/') + QString::number(pulseOf(check));
            all.sort();
            return all;
        };
        QCOMPARE(comments(), (QStringList{"61/61", "62/62"}));
        QCOMPARE(deleteImports(m_model->library, {first.import_id}), QStringList());
        // Pulse 61 was in the first import alone and goes with it. Pulse 62 has to keep its own
        // comment, although both checks show the same local time.
        QCOMPARE(comments(), QStringList("62/62"));
    }

    // And may be asked without one.
    void aMonitorKeepsItsChecksInEachHub()
    {
        // The download then carries the serial number of the hub, which differs from one to the
        // next, so the checks have to be recognised by the monitor's own.
        const ImportRow first = download({.hub = QStringLiteral("a hub")});
        download({.hub = QStringLiteral("another hub")});
        const ImportRow last = download({});
        QCOMPARE(checks().size(), size_t(3));
        QCOMPARE(deleteImports(m_model->library, {first.import_id}), QStringList());
        QCOMPARE(m_model->library.importRepo.getImport(last.import_id)->count_spotcheck_sessions, 3);
    }

    // A long time on a ward, the same at each run.
    void aCheckStaysWhileAnyImportHoldsIt()
    {
        // This generator yields the same numbers everywhere for the same seed. The remainder keeps
        // that true, whereas the results of the standard distributions may differ between
        // libraries.
        std::mt19937 random(1);
        const auto below = [&random](int end) { return static_cast<int>(random() % end); };
        std::array monitors{Monitor{.pulses = {}}, Monitor{.pulses = {}, .serialNumber = "another"}};
        // The expected state: which checks each import holds. A check is named by its pulse, which
        // is unique because each round uses its own rate.
        std::map<qint64, std::set<int>> heldByImport;
        for (int rate = 1; rate <= 200; ++rate) {
            Monitor &monitor = monitors[below(2)];
            // By the clock often in the same second as another one.
            monitor.pulses.emplace_back(rate * 1000, rate);
            // A check of the next round lies 1000 counter seconds later, so a clock set back by
            // 1000 s gives it the time of the one before. With clockSec C, check 5 falls on C -
            // 100 + 5000; with C - 1000, check 6 falls on C - 1100 + 6000, the same second.
            monitor.clockSec += (below(3) - 1) * 1000;
            monitor.computerLateSec = below(5) == 0 ? 100'000'000 : 0;
            monitor.hub = QStringList{{}, "a hub", "another hub"}[below(3)];
            // There are at least nine then and at most seven go, so two or more remain.
            if (monitor.pulses.size() > 8)
                monitor.pulses.erase(monitor.pulses.begin(), monitor.pulses.begin() + below(8));

            if (below(3) > 0) {
                const qint64 id = download(monitor).import_id;
                for (const auto &[counterSec, pulse] : monitor.pulses)
                    heldByImport[id].insert(pulse);
                commentOnPulses(id);
            } else if (!heldByImport.empty()) {
                const auto any =
                    std::next(heldByImport.begin(), below(static_cast<int>(heldByImport.size())));
                // The newest import goes together with a random one, so checks often lose a likely
                // heir too. Both may be the same import, which the set allows for.
                const std::set<qint64> ids{any->first, heldByImport.rbegin()->first};
                QCOMPARE(deleteImports(m_model->library, ids), QStringList());
                std::erase_if(heldByImport, [&](const auto &import) { return ids.contains(import.first); });
            }
            std::set<int> held;
            for (const auto &[id, pulses] : heldByImport)
                held.insert(pulses.begin(), pulses.end());
            // A multiset shows a check that is stored twice. One that lost its comment would count
            // as 0 and show as well.
            std::multiset<int> stored;
            for (const SpotCheckRow &check : checks())
                stored.insert(check.comment.toInt());
            QVERIFY(stored == std::multiset<int>(held.begin(), held.end()));
        }
    }

    void filesGoWithTheLastImportThatNeedsThem()
    {
        DataLibrary &library = m_model->library;
        const ImportRow import = download({});
        const ImportRow other = download({});
        // A second import that refers to the same folder. The folder may go when neither of the
        // two is left.
        ImportRow again = import;
        again.import_id = 0;
        again = library.importRepo.createImport(again);
        QCOMPARE(deleteImports(library, {import.import_id}), QStringList());
        QVERIFY(QFileInfo::exists(import.download_directory));
        QCOMPARE(deleteImports(library, {again.import_id}), QStringList());
        QVERIFY(!QFileInfo::exists(import.download_directory));
        QVERIFY(QFileInfo::exists(other.download_directory));
    }

private:
    // Writes the monitor's state to a new folder, loads it and saves it as an import. The row
    // returned is a copy from that moment; counts that change later have to be read from the
    // library again.
    ImportRow download(const Monitor &monitor)
    {
        DataLibrary &library = m_model->library;
        const QString folder = *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH) +
                               QStringLiteral("/%1").arg(++m_downloads);
        const bool isDocked = !monitor.hub.isEmpty();
        DownloadInfo info;
        // Each download is a minute later by the computer's clock, whatever the monitor's clock
        // does, so imports follow each other in time unless computerLateSec reverses them.
        info.downloadTimeMs = (CLOCK_SEC + m_downloads * 60 - monitor.computerLateSec) * 1000;
        // In a hub, the monitor's own number stands in the field for the attached device, and its
        // records lie in TrendRemote instead of Trend.
        info.serialNumber = isDocked ? monitor.hub : monitor.serialNumber;
        info.deviceTimeZone = monitor.timeZone;
        info.attachedCorvin4SerialNumber = monitor.serialNumber;
        const TavrekDirectory directory{.sessions = {{SAMPLES}},
                                        .lastCaptureSec = monitor.clockSec,
                                        .serialNumber = monitor.serialNumber};
        writeTavrekDownload(folder, directory, info);
        const QString path = folder + QLatin1String(isDocked ? "/TrendRemote" : "/Trend");
        if (isDocked)
            writeTavrekDirectory(path, directory);
        SessionRecordFile file{.records = {}, .serialNumber = monitor.serialNumber};
        for (const auto &[counterSec, rate] : monitor.pulses) {
            file.records.push_back({SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                    vitalSignsPayload({{"Tandel", {pulse(rate)}}}), counterSec});
        }
        writeSessionRecords(path, file);
        const SavedImport saved = saveImport(library, *loadTrend(folder).trend);
        return *library.importRepo.getImport(saved.importId);
    }
    // As its card shows it; 0 when there is none.
    int pulseOf(const SpotCheckRow &check)
    {
        // Goes through the files of the import by type and stored time, so it shows whether a row
        // still leads to its own measurement. The folder has to be among those read, as at()
        // throws otherwise.
        const SpotCheckSession stored =
            *m_model->library.spotCheckRepo.getSpotCheckSession(check.spot_check_id);
        const SpotChecksOutcome read = loadSpotChecks(m_model->library, {stored});
        const auto found = read.spotChecks.at(check.download_directory)
                               .findStored(check.type, check.spot_check_time_milliseconds);
        return found ? static_cast<int>(
                           found->findParam(ChannelConstants::CHANNEL_TANDEL_ID, TandelConstants::PR_ID)
                               ->samples.front()
                               .value)
                     : 0;
    }
    // On those that the import has stored.
    void commentOnPulses(qint64 importId)
    {
        SpotCheckSessionRepository &repository = m_model->library.spotCheckRepo;
        for (const SpotCheckRow &check : repository.getSpotChecksFromImport(importId))
            repository.enterComment(check.spot_check_id, {}, QString::number(pulseOf(check)));
    }
    // Its spot checks are there, but their file does not answer.
    static void makeUnreadable(const ImportRow &import)
    {
        // A folder takes the file's name, so the path exists but cannot be read as a file.
        const QString records = import.download_directory + QStringLiteral("/Trend/sessionRecords.dat");
        QVERIFY(QFile::remove(records) && QDir().mkdir(records));
    }
    void takeAway(const ImportRow &import)
    {
        // Changes the stored path alone; the files stay where they are.
        m_model->library.importRepo.updateImport(import.import_id, [](ImportRow &row) {
            row.download_directory = QStringLiteral("/no stick/download");
        });
    }
    // As if an earlier version had added the imports.
    void forgetNotes() { m_model->library.database.execute(QStringLiteral("DELETE FROM held_spot_check")); }
    std::vector<SpotCheckRow> checks() { return m_model->library.spotCheckRepo.getAllSpotChecks(); }

    static inline std::function<void()> s_whileFoldersAreRead;
    std::optional<TestModel> m_model;
    // Not reset between tests, which keeps folder names and download times distinct throughout the
    // run.
    int m_downloads = 0;
};

// Runs the tests with a QCoreApplication, so no display is needed.
QTEST_GUILESS_MAIN(RepeatedDownloadsTest)
#include "RepeatedDownloadsTest.moc"
