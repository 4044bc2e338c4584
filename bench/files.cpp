// Counts how often the program asks the files of its library, and how often its window waits for them. A
// network drive takes milliseconds for each, whatever the computer: 60 on the window's thread freeze it for
// 0.3 seconds at 5 ms.
#include "Bench.h"
#include "FullDownload.h"
#include "app/StartUp.h"
#include "imports/ImportsViewModel.h"
#include "model/ImportStore.h"
#include "model/TrendLoader.h"
#include "model/export/TrendExport.h"
#include "patients/PatientDialogs.h"
#include "patients/PatientsViewModel.h"
#include "reports/configuration/ReportConfigurationStore.h"
#include "settings/DataLibrarySetting.h"
#include "support/RememberedOverlays.h"
#include "support/SessionRecordFile.h"
#include "support/TavrekFolder.h"
#include "support/slowdrive/SlowDrive.h"
#include "trend/catalogue/Channels.h"

#include <QCoreApplication>
#include <QLoggingCategory>
#include <QTemporaryDir>
#include <QtTest>
#include <future>

namespace {

constexpr int PATIENTS = 300;
constexpr int IMPORTS = 300;
constexpr int MONITORS = 10;
constexpr int NEW_CHECKS = 30; // since the monitor's last download
constexpr int HELD_CHECKS = 60;
constexpr qint32 DAY_SEC = 86400;
constexpr qint32 FIRST_SEC = 1'710'000'000; // after the full download
constexpr int SAMPLES = 1800;

// The monitor's n-th download, with a spot check for each half hour.
void writeDownload(const QString &folder, int monitor, int number)
{
    // Ten digits, different for each monitor: monitor 3 is 1000000003.
    const QString serialNumber = QStringLiteral("10000%1").arg(monitor, 5, 10, QLatin1Char('0'));
    // Three days ahead even for download 0, so that its oldest check, 59 × 2,880 = 169,920 seconds
    // earlier, still has a positive time.
    const qint32 counterSec = (number + 3) * DAY_SEC; // at the last sample
    DownloadInfo info;
    // The sum in seconds still fits 32 bits; only the milliseconds need 64. Monitors follow each
    // other by ten minutes within a day.
    info.downloadTimeMs = (FIRST_SEC + number * DAY_SEC + monitor * 600) * qint64{1000};
    info.serialNumber = serialNumber;
    writeTavrekDownload(folder,
                        {.sessions = {{SAMPLES}},
                         .lastCaptureSec = FIRST_SEC + number * DAY_SEC,
                         .timeIndex = counterSec / 2,
                         .serialNumber = serialNumber},
                        info);
    SessionRecordFile file{.records = {}, .serialNumber = serialNumber};
    // A check comes every 48 minutes, 30 a day, and a download holds two days of them. So it
    // repeats the newer half of the one before: check 31 of download 0 and check 1 of download 1
    // both have the rate 71 and the counter 175,680.
    for (int check = 1; check <= HELD_CHECKS; ++check) {
        const qint32 beforeSec = (HELD_CHECKS - check) * DAY_SEC / NEW_CHECKS;
        const double rate = 40 + (number * NEW_CHECKS + check) % 97; // the same in each download
        file.records.push_back({SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                vitalSignsPayload({{"Tandel", {pulse(rate)}}}), counterSec - beforeSec});
    }
    writeSessionRecords(folder + QStringLiteral("/Trend"), file);
}

void saveDownload(DataLibrary &library, const QString &folder)
{
    if (const LoadOutcome loaded = loadTrend(folder); loaded.trend)
        saveImport(library, *loaded.trend);
    else
        qFatal("A download cannot be read");
}

void fillDrive(DataLibrary &library, const QString &fullDownload)
{
    // One transaction around everything, so that the rows are not committed one by one.
    library.database.transaction([&] {
        for (int i = 0; i < PATIENTS; ++i) {
            PatientRow patient;
            patient.label = QStringLiteral("Patient %1").arg(i);
            library.patientRepo.createPatient(patient);
        }
        for (int i = 0; i < IMPORTS; ++i) {
            const QString folder = QStringLiteral("%1/%2").arg(library.dataTransfers()).arg(i);
            // Import 37 is download 3 of monitor 7. The downloads of one day come from all ten
            // monitors before the next day begins, so each monitor's own arrive in order, from 0
            // to 29.
            writeDownload(folder, i % MONITORS, i / MONITORS);
            saveDownload(library, folder);
            // Counts on a new library, where ids begin at 1 and follow the order of saving. The
            // patients and imports that main() asks for by number need the same.
            const ImportRow import = *library.importRepo.getImport(i + 1);
            if (i == 0)
                std::printf("%lld spot checks in the first import\n", import.count_spotcheck_sessions);
        }
        saveDownload(library, fullDownload);
    });
}

// `limit` is for all operations, `windowLimit` for those that the window waits for.
template <class Work> void count(const char *what, double limit, double windowLimit, Work work)
{
    // The counters run on through the whole program, so only the difference belongs to this work.
    // The work must not return before its threads are done, or their operations fall into the next
    // figure. A figure above its limit sets hasFailed through print().
    const long before = SlowDrive::operations();
    const long windowBefore = SlowDrive::operationsOnMainThread();
    work();
    print(what, {{static_cast<double>(SlowDrive::operations() - before), "file operations", limit},
                 {static_cast<double>(SlowDrive::operationsOnMainThread() - windowBefore),
                  "on the window's thread", windowLimit}});
}

// As the program does it.
template <class Work> void onWorker(Work work)
{
    // std::launch::async demands a thread of its own; without it the work might run inside get(),
    // on the window's thread. get() waits for the end, so callers may use the results at once.
    std::async(std::launch::async, work).get();
}

template <class Condition> void waitUntil(Condition condition)
{
    // Ten minutes. qWaitFor() handles events meanwhile, which actions need to report their end to
    // this thread.
    constexpr int MINUTES_MS = 600'000;
    if (!QTest::qWaitFor(condition, MINUTES_MS))
        qFatal("An action does not end");
}

} // namespace

int main(int argc, char *argv[])
{
    // Without the drive, this process only passes its arguments on and returns the result.
    // Everything below runs with the drive in place.
    if (!SlowDrive::isThere())
        return SlowDrive::runWithDrive(NELVAR_SLOW_DRIVE, argc, argv);
    const QCoreApplication app(argc, argv);
    QLoggingCategory::setFilterRules(QStringLiteral("*=false"));
    const QString drive = qEnvironmentVariable("SLOW_DRIVE");
    RememberedOverlays overlays;
    const QString fullDownload = drive + QStringLiteral("/data_transfers/full");
    {
        // This library lives only in this block, so the model below begins with objects of its
        // own. The move to the drive comes before fillDrive(), which asks the library where its
        // downloads belong.
        DataLibrary library;
        library.openSettings();
        library.changeLibraryTo(drive);
        ReportConfigurationStore(library).load();
        writeFullDownload(fullDownload);
        fillDrive(library, fullDownload);
    }

    MainModel model;
    DataLibrary &library = model.library;
    StartUp startUp(library, overlays, [] {});
    // The limit of 0 means that the start may not ask for a single file on the window's thread.
    count("Start", 65, 0, [&] { startUp.run(); });
    PatientDialogs dialogs(library, overlays);
    PatientsViewModel patients(library, overlays, dialogs, ShowSessions());
    count("Open the patients", 20, 20, [&] { patients.refreshList(); });
    count("Open a patient", 10, 10, [&] { patients.patientPage()->open(1); });
    ImportsViewModel imports(model, overlays, dialogs, ShowSessions());
    count("Open an import", 27, 27, [&] { imports.openImport(IMPORTS / 2); });

    // Read outside the count, so that only storing the cut is measured.
    const ContinuousSessionRow recording = *library.continuousRepo.getContinuousSession(1);
    count("Store a cut", 33, 33, [&] {
        const TimeRange cut{recording.start_date_milliseconds, recording.start_date_milliseconds + 60'000};
        if (!library.editRepo.saveTrendEdits({1}, ChannelConstants::CHANNEL_TANDEL_ID, {cut}))
            qFatal("The cut is not stored");
    });
    // Import 150 is download 14 of monitor 9. Its file repeats 30 checks of download 13 and brings
    // 30 new ones.
    SessionIds checks{TrendSessionType::SpotCheckData, {}};
    for (const SpotCheckRow &row : library.spotCheckRepo.getSpotChecksFromImport(IMPORTS / 2))
        checks.ids.push_back(row.spot_check_id);
    count("Associate 30 spot checks", 160, 33, [&] {
        // Plays the user: the dialog leaves its form in `overlays`, where patient 1 is selected
        // and the form accepted.
        dialogs.associateSessions(checks, [] {});
        const Form picker = overlays.forms.back();
        picker.properties["patients"].value<PatientPickerList *>()->selectPatient(1);
        picker.accepted();
    });
    // An action that did nothing would stay below its limits, so the result is checked, and after
    // the count, to keep this query out of it.
    if (library.spotCheckRepo.getSpotCheckSession(checks.ids.back())->patient_id != 1)
        qFatal("The spot checks have no patient");

    const QString folder = library.dataTransfers() + QStringLiteral("/new");
    // Download 30 of monitor 0, the one after its last in the library: half of its checks are
    // already there. It is written and loaded ahead, so that the figure is for saving alone.
    writeDownload(folder, 0, IMPORTS / MONITORS);
    const LibraryPaths open = library.openPaths();
    const LoadOutcome loaded = loadTrend(folder);
    count("Save an import of a known monitor", 115, 0, [&] {
        onWorker([&] {
            // Qt allows a database connection only in the thread that made it, so the worker opens
            // the same library for itself. That opening is part of the figure.
            DataLibrary own(open);
            saveImport(own, *loaded.trend);
        });
    });

    // The import was saved through another DataLibrary, so the list is read again before its first
    // row is taken for the newest.
    imports.refreshAllImports();
    const qint64 before = library.importRepo.getNumberOfImports();
    count("Delete the newest import", 155, 20, [&] {
        // Each step needs the one before: the click picks the row, the last entry of its menu asks
        // a question, and the answer deletes.
        imports.allImports()->rightClick(0);
        imports.openMenu(0, 0);
        overlays.menu.back().chosen();
        overlays.questions.back().accepted();
    });
    if (library.importRepo.getNumberOfImports() != before - 1)
        qFatal("The import is still there");

    // Outlives the first count, since the export below uses what it loaded. onWorker() has waited
    // by then, so no lock is needed.
    std::shared_ptr<const LoadedTrend> trend;
    count("Open 4 days", 135, 0, [&] { onWorker([&] { trend = loadTrend(fullDownload).trend; }); });
    count("Export 4 days as CSV", 60, 0, [&] {
        const TrendExport data{trend, {.range = {trend->startMs, trend->endMs}}, {}};
        onWorker([&] {
            if (!exportToFile(data, drive + QStringLiteral("/export.csv"), ExportType::CSV).success)
                qFatal("The export failed");
        });
    });

    const QTemporaryDir target;
    count("Move the library", 30'000, 5, [&] {
        DataLibrarySetting setting(library, overlays, LibraryAction::Move);
        // Taken before the folder is set, so that the wait below ends with the question this move
        // asks and not with an earlier one.
        const size_t questions = overlays.questions.size();
        setting.setFolderPath(QUrl::fromLocalFile(target.path()).toString());
        waitUntil([&] { return overlays.questions.size() > questions; });
        overlays.questions.back().accepted();
        waitUntil([&] { return !setting.isBusy(); });
    });
    if (!library.database.path().startsWith(target.path()))
        qFatal("The library did not move");
    // A figure above its limit doesn't end the program, so the others are still printed before the
    // exit code tells of it.
    return hasFailed ? EXIT_FAILURE : EXIT_SUCCESS;
}
