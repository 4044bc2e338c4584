#include "model/ImportDeletion.h"

#include "model/RepeatedSpotChecks.h"
#include "persistence/DownloadRemoval.h"
#include "persistence/SettingsErrors.h"
#include "persistence/StoredPaths.h"

#include <QDir>

namespace {

// As it was, with its comment and its patient.
void handOver(DataLibrary &library, const SpotCheckRow &check)
{
    if (library.spotCheckRepo.getSpotCheckSession(check.spot_check_id))
        return;
    library.importRepo.updateImport(check.import_id,
                                    [](ImportRow &import) { ++import.count_spotcheck_sessions; });
    library.spotCheckRepo.createSpotCheckSession(check);
    if (check.patient_id)
        library.patientRepo.updateSessionFigures(*check.patient_id);
}

} // namespace

QStringList deleteImports(DataLibrary &library, const std::set<qint64> &importIds)
{
    const QString downloads = library.dataTransfers();
    // On a drive that is gone no other import could tell what it holds, and the files would stay.
    if (!QDir(downloads).exists())
        throw AppDataInsufficientDataLibraryLocation(LibraryProblems::NOT_FOUND);
    // Reading the folders takes as long as a network drive does. Nobody waits for that, unless somebody has
    // written meanwhile.
    const qint64 state = library.database.stateOfOthers();
    std::vector<SpotCheckRow> stillHeld = spotChecksHeldByOthers(library, importIds);
    const UnusedDownloads unused = library.database.transaction([&] {
        if (library.database.stateOfOthers() != state)
            stillHeld = spotChecksHeldByOthers(library, importIds);
        QStringList folders;
        for (const qint64 id : importIds) {
            if (const std::optional<ImportRow> import = library.importRepo.getImport(id))
                folders += import->download_directory;
            library.importRepo.deleteImport(id);
        }
        for (const SpotCheckRow &check : stillHeld)
            handOver(library, check);
        UnusedDownloads found = unusedDownloads(library.database, downloads, folders);
        noteRemoval(library.settings, found.inLibrary);
        return found;
    });
    return removeDownloads(library.settings, unused.inLibrary) + unused.elsewhere;
}
