/*
 * Imports run as a chain of background jobs: a transfer where an instrument is the source, then
 * the reading of the folder, then the writing into the library. The end of each stage starts the
 * next through run(), which puts the new job into m_job, and an exception in any stage goes to
 * fail(). The three entry points set m_migratedId and m_download before the first job starts, for
 * these two tell the later stages whose data they handle.
 */
#include "app/Importer.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "model/ImportStore.h"
#include "model/TrendLoader.h"
#include "persistence/StoredPaths.h"

#include <QLoggingCategory>
#include <QScopeGuard>

namespace {
Q_LOGGING_CATEGORY(logger, "download")

QString failureText(const DownloadResult &result)
{
    // The hint stands apart as a paragraph of its own: label "Timeout", value 7 and hint "Check
    // the cable" give "Timeout (7)", an empty line and then the hint.
    const QString hint = result.hint.isEmpty() ? QString() : QStringLiteral("\n\n") + result.hint;
    return result.status.label + QStringLiteral(" (%1)").arg(result.status.value) + hint;
}

// A drive may fail for a moment only. Of a hub with a monitor docked in it one half would pass for all.
LoadOutcome loadWhole(const QString &folder)
{
    LoadOutcome outcome = loadTrend(folder);
    // The second outcome replaces the first altogether. If it has no trend either, it is returned
    // as it is and load() shows its status; only a trend that is still partial throws.
    if (!outcome.trend || !outcome.trend->isWhole)
        outcome = loadTrend(folder);
    if (outcome.trend && !outcome.trend->isWhole)
        throw FileError(folder, QStringLiteral("A part of it cannot be read now."));
    return outcome;
}
} // namespace

void Importer::importFromInstrument()
{
    if (isRunning())
        return;
    ConnectionConfigs connection;
    QString dataTransfersPath;
    // The settings are read before any member is touched, so a failure here leaves the state of
    // the former import as it was.
    const auto readSettings = [&] {
        connection = m_model.library.settings.valueOf(Settings::CONNECTION_CONFIGS);
        dataTransfersPath = m_model.library.dataTransfers();
    };
    if (!attempt(m_overlays, readSettings))
        return;

    m_migratedId.reset();
    m_download = std::make_shared<NewDownload>(m_model.library.settings);
    const ProgressSink progress = m_progress.beginDownload(QStringLiteral("Importing Data"));
    // The job works on copies. The init-captures copy the two members themselves, so that the
    // worker does not reach them through this object.
    const auto read = [=, timings = timings, download = m_download](const std::stop_token &stop) {
        return downloadTrend(connection, dataTransfersPath, progress, stop, timings,
                             [&](const QString &folder) { download->willMake(folder); });
    };
    // After a success m_download stays set, because save() still has to keep or remove the folder.
    // Any other outcome, a cancelled transfer included, ends the import here with a caution.
    const auto done = [this](const DownloadResult &result) {
        if (result.outcome == TransferOutcome::Success) {
            load({result.folder, result.info, result.goesUnlessRead});
            return;
        }
        m_download.reset();
        m_progress.end(MessageOverlayType::Caution, QStringLiteral("ERROR"), failureText(result));
    };
    run(read, done);
    openDialog();
}

void Importer::importFromFolder(const QString &folder)
{
    if (isRunning())
        return;
    m_migratedId.reset();
    m_download.reset();
    const QString path = pathToStore(folder, m_model.library.dataTransfers());
    keepFolder(m_model.library.settings, path);
    // Only the folder is given, so goesUnlessRead stays false and load() does not remove what the
    // user chose.
    load({path});
    openDialog();
}

void Importer::reParse(qint64 importId)
{
    if (isRunning())
        return;
    QString folder;
    // A missing import is thrown as a DatabaseError, so that attempt() deals with it as with a
    // failed query.
    const auto findFolder = [&] {
        const std::optional<ImportRow> import = m_model.library.importRepo.getImport(importId);
        if (!import)
            throw DatabaseError(QStringLiteral("There is no such import any more"));
        folder = m_model.library.placeOfDownload(import->download_directory);
    };
    if (!attempt(m_overlays, findFolder))
        return;
    // It must be set before load(), since save() and fail() choose their way and their texts by
    // it.
    m_migratedId = importId;
    m_download.reset();
    load({folder});
    openDialog();
}

void Importer::finish()
{
    if (isRunning())
        m_job->cancel(); // only a transfer heeds it
    // One wait is not enough, because the end of one job may start another: a transfer leads to
    // load() and that to save(), with a new m_job each time. The cancel above reaches only the job
    // that runs at that moment.
    while (isRunning())
        m_job->wait();
}

template <class Work, class Done> void Importer::run(const Work &work, const Done &done)
{
    const auto failed = [this](const std::exception &error) {
        qCWarning(logger, "%s", error.what());
        // The hint is made before fail() is called, because fail() resets m_download.
        const QString hint = m_download ? QStringLiteral("\nThe monitor still has the data.") : QString();
        fail(QStringLiteral("The trend could not be saved.\n%1").arg(QString::fromUtf8(error.what())) + hint);
    };
    m_job = std::make_unique<BackgroundJob>(work, done, failed, nullptr);
}

void Importer::openDialog()
{
    // The callback dereferences currentImportId, which save() sets before it reports the success
    // to the dialog.
    m_overlays.showForm(QStringLiteral("ProgressPopUp/ProgressDialog.qml"),
                        {{QStringLiteral("progress"), QVariant::fromValue<QObject *>(&m_progress)}},
                        [this] { emit imported(*m_model.currentImportId); }, {});
}

void Importer::load(const Source &source)
{
    m_progress.begin(QStringLiteral("Loading Trend File"),
                     QStringLiteral("Trends data loading in progress..."));
    // The source is often a temporary of the caller. The capture copies the struct and not the
    // reference, so the job may outlast this call.
    const auto read = [=](const std::stop_token &) {
        // The guard covers every way out without a trend: an exception while the info is written
        // or the folder is read, and an outcome that holds only a status.
        auto remove = qScopeGuard([&] {
            if (source.goesUnlessRead)
                removeFolder(source.folder);
        });
        if (source.info)
            writeDownloadInfo(source.folder, *source.info);
        LoadOutcome outcome = loadWhole(source.folder);
        if (outcome.trend)
            remove.dismiss();
        return outcome;
    };
    const auto done = [this](const LoadOutcome &outcome) {
        if (outcome.trend)
            save(outcome.trend);
        else
            fail(userText(outcome.status));
    };
    run(read, done);
}

void Importer::save(const std::shared_ptr<const LoadedTrend> &trend)
{
    const auto store = [trend, open = m_model.library.openPaths(), migratedId = m_migratedId,
                        download = m_download](const std::stop_token &) {
        // The worker opens a library of its own from the paths and leaves the one in m_model
        // alone.
        DataLibrary library(open);
        // A re-parse returns before the guard exists, so its failure removes no download.
        if (migratedId) {
            saveReParsedImport(library, *migratedId, *trend);
            return SavedImport{*migratedId, 0, 0};
        }
        // Declared after the library and so destroyed before it: the removal still finds the
        // database open.
        auto refuse = qScopeGuard([&] {
            if (download)
                download->remove(library.database, open.dataTransfers);
        });
        const SavedImport saved = saveImport(library, *trend);
        // From here on the import is in the library. The guard goes before keep() is called, so
        // that a failure there cannot take the saved recording away.
        refuse.dismiss();
        if (download)
            download->keep();
        return saved;
    };
    const auto done = [this, trend](const SavedImport &saved) {
        if (m_migratedId)
            qCInfo(logger,
                   "Successfully re-parsed data that was imported from an old version of Nelvar, ImportId: "
                   "%lld",
                   saved.importId);
        m_download.reset();
        // The model changes only now, after the save, so a failed import leaves the open recording
        // in place.
        m_model.currentImportId = saved.importId;
        m_model.trend = trend;
        m_progress.end(MessageOverlayType::Success, QStringLiteral("Import Successful"),
                       m_migratedId ? QStringLiteral("Successfully Re-Parsed Data") : savedImportText(saved));
    };
    run(store, done);
}

void Importer::fail(const QString &reason)
{
    m_download.reset();
    m_progress.end(MessageOverlayType::Fail, QStringLiteral("Import Failed"),
                   m_migratedId ? QStringLiteral("ReParse Trend Data failed\n") + reason : reason);
}
