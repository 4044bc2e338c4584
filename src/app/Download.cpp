/*
 * Brings a download into the library in stages that run in the background. The three entry points
 * differ in where the folder comes from: a transfer, the user, or an import made earlier. All go
 * on to load(), which reads the trend, and then to save(), which stores it and makes it the
 * current one. Each stage starts the next from its done callback, and any failure ends in fail().
 * While a job runs, the entry points do nothing.
 */
#include "app/Download.h"

#include "model/ImportStore.h"
#include "model/TrendLoader.h"

#include <QDir>
#include <QLoggingCategory>
#include <QScopeGuard>

namespace {
Q_LOGGING_CATEGORY(logger, "download")

constexpr char LOADING[] = "Loading Trend File";
} // namespace

void Download::importFromInstrument()
{
    if (isRunning())
        return;
    ConnectionConfigs connection;
    QString dataTransfersPath;
    const auto readSettings = [&] {
        connection = m_model.library.settings.valueOf(Settings::CONNECTION_CONFIGS);
        dataTransfersPath = m_model.library.dataTransfers();
    };
    // When the settings cannot be read, the import ends here, before a dialog is open.
    if (!attempt(m_overlays, readSettings))
        return;

    openDialog(QStringLiteral("Importing Data"), true);
    // The work runs in the background, so it gets its own copies of the settings, the timings and
    // the progress object instead of reaching into this one.
    const auto read = [=, progress = m_progress.startDownload(),
                       timings = timings](const std::stop_token &stop) {
        return downloadTrend(connection, dataTransfersPath, progress, stop, timings);
    };
    const auto done = [this](const DownloadResult &result) {
        m_progress.onFileTransferDone(result);
        // Other outcomes stop here, and the progress model alone deals with them.
        if (result.outcome == TransferOutcome::Success)
            load({result.folder, result.info, result.goesUnlessRead});
    };
    run(read, done, {});
}

void Download::importFromFolder(const QString &folder)
{
    if (isRunning())
        return;
    openDialog(LOADING, false);
    load({folder});
}

void Download::reParse(qint64 importId)
{
    if (isRunning())
        return;
    QString folder;
    const auto findFolder = [&] {
        const std::optional<ImportRow> import = m_model.library.importRepo.getImport(importId);
        // Thrown inside attempt(), so an import that has gone is handled like any other database
        // error, and no dialog opens.
        if (!import)
            throw DatabaseError(QStringLiteral("There is no such import any more"));
        folder = import->download_directory;
    };
    if (!attempt(m_overlays, findFolder))
        return;
    openDialog(LOADING, false);
    // The id travels through load() to save(), where it makes the result replace that import
    // instead of adding a new one.
    load({.folder = folder, .migratedId = importId});
}

void Download::finish()
{
    if (isRunning())
        m_job->cancel(); // only a transfer heeds it
    // A loop, because a job that ends can start the next one: a finished transfer starts the load,
    // and that the save.
    while (isRunning())
        m_job->wait();
}

template <class Work, class Done>
void Download::run(const Work &work, const Done &done, MigratedId migratedId)
{
    // An exception from any stage comes here. The id only decides how fail() words the message.
    const auto failed = [this, migratedId](const std::exception &error) {
        qCWarning(logger, "%s", error.what());
        fail(QStringLiteral("The trend could not be saved.\n%1").arg(QString::fromUtf8(error.what())),
             migratedId);
    };
    m_job = std::make_unique<BackgroundJob>(work, done, failed, nullptr);
}

void Download::openDialog(const QString &title, bool isRanged)
{
    // Clears what the last import left, before the dialog shows it. The callback given to the
    // dialog reads currentImportId, which save() has set by the time it reports success.
    m_progress.reset();
    m_overlays.showForm(QStringLiteral("ProgressPopUp/ProgressDialog.qml"),
                        {{QStringLiteral("progressModel"), QVariant::fromValue<QObject *>(&m_progress)},
                         {QStringLiteral("text"), title},
                         {QStringLiteral("ranged"), isRanged}},
                        [this] { emit imported(*m_model.currentImportId); }, {});
}

void Download::load(const Source &source)
{
    emit m_progress.loadStarted();
    m_progress.putTitle(LOADING);
    m_progress.putProgressDescription(QStringLiteral("Trends data loading in progress..."));

    // The source is copied into the lambda, though it comes as a reference. The caller's object is
    // a temporary that is gone when the job runs.
    const auto read = [=](const std::stop_token &) {
        // Removes the folder however the stage ends, by an exception too, if the source asks for
        // that. Only a trend that was read calls it off.
        auto remove = qScopeGuard([&] {
            if (source.goesUnlessRead)
                QDir(source.folder).removeRecursively();
        });
        // Written before the load, so that the folder is complete when it is read.
        if (source.info)
            writeDownloadInfo(source.folder, *source.info);
        LoadOutcome outcome = loadTrend(source.folder);
        if (outcome.trend)
            remove.dismiss();
        return outcome;
    };
    const auto done = [this, migratedId = source.migratedId](const LoadOutcome &outcome) {
        if (outcome.trend)
            save(outcome.trend, migratedId);
        else
            fail(userText(outcome.status), migratedId);
    };
    run(read, done, source.migratedId);
}

void Download::save(const std::shared_ptr<const LoadedTrend> &trend, MigratedId migratedId)
{
    // Opens a library of its own from the same paths, as this runs in the background beside the
    // one that the model uses.
    const auto store = [trend, open = m_model.library.openPaths(), migratedId](const std::stop_token &) {
        DataLibrary library(open);
        if (!migratedId)
            return saveImport(library, *trend);
        saveReParsedImport(library, *migratedId, *trend);
        // The import keeps its id. The two zeros are not shown, as the text for a parse done again
        // does not come from savedImportText().
        return SavedImport{*migratedId, 0, 0};
    };
    const auto done = [this, trend, migratedId](const SavedImport &saved) {
        if (migratedId)
            qCInfo(logger,
                   "Successfully re-parsed data that was imported from an old version of Nelvar, ImportId: "
                   "%lld",
                   saved.importId);
        m_progress.setStatusDescription(migratedId ? QStringLiteral("Successfully Re-Parsed Data")
                                                   : savedImportText(saved));
        // The model changes only once the import is stored, so a failed save leaves the former
        // trend in place. Both are set before readSuccess(), as the dialog may then ask for the
        // id.
        m_model.currentImportId = saved.importId;
        m_model.trend = trend;
        emit m_progress.readSuccess();
    };
    run(store, done, migratedId);
}

void Download::fail(const QString &reason, MigratedId migratedId)
{
    // The text is set before the signal, so that whoever reacts to the failure finds the reason.
    m_progress.setStatusDescription(migratedId ? QStringLiteral("ReParse Trend Data failed\n") + reason
                                               : reason);
    emit m_progress.transferFailed();
}
