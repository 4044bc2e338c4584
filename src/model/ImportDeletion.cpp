#include "model/ImportDeletion.h"

#include "foundation/FileHelper.h"
#include "model/SpotCheckNotes.h"
#include "persistence/DownloadRemoval.h"
#include "persistence/SettingsErrors.h"
#include "persistence/StoredPaths.h"

#include <QDir>

namespace {

// Finds another import for what a deleted one has stored.
class Heirs {
public:
    explicit Heirs(DataLibrary &library) : m_library(library) {}

    // As it was, with its comment and its patient.
    void take(qint64 record, SpotCheckRow check)
    {
        for (const HeldSpotCheckRow &held : m_library.heldSpotCheckRepo.getHolders(record)) {
            const std::optional<QString> &folder = folderOf(held.import_id);
            if (!folder)
                continue;
            const auto stored = m_library.spotCheckRepo.getSpotCheckSession(held.spot_check_id);
            if (!stored) {
                check.import_id = held.import_id;
                check.spot_check_id = held.spot_check_id;
                check.spot_check_time_milliseconds = held.spot_check_time_milliseconds;
                check.download_directory = *folder;
                return store(check);
            }
            if (stored->import_id == held.import_id) // earlier versions stored it again with another time
                return;
        }
    }

private:
    void store(const SpotCheckRow &check)
    {
        m_library.importRepo.updateImport(check.import_id,
                                          [](ImportRow &import) { ++import.count_spotcheck_sessions; });
        m_library.spotCheckRepo.createSpotCheckSession(check);
        if (check.patient_id)
            m_library.patientRepo.updateSessionFigures(*check.patient_id);
    }

    // Absent where its files are gone.
    const std::optional<QString> &folderOf(qint64 importId)
    {
        const auto [folder, isNew] = m_folders.try_emplace(importId);
        if (const auto import = isNew ? m_library.importRepo.getImport(importId) : std::nullopt;
            import && presenceOf(import->download_directory) != Presence::Missing)
            folder->second = import->download_directory;
        return folder->second;
    }

    DataLibrary &m_library;
    std::map<qint64, std::optional<QString>> m_folders;
};

} // namespace

QStringList deleteImports(DataLibrary &library, const std::set<qint64> &importIds,
                          const std::function<void()> &requireAsNamed)
{
    const QString downloads = library.dataTransfers();
    // On a drive that is gone the files would stay.
    if (!QDir(downloads).exists())
        throw AppDataInsufficientDataLibraryLocation(LibraryProblems::NOT_FOUND);
    const UnusedDownloads unused = changeImports(library, importIds, [&] {
        requireAsNamed();
        QStringList folders;
        std::map<qint64, SpotCheckRow> stored;
        for (const qint64 id : importIds) {
            if (const std::optional<ImportRow> import = library.importRepo.getImport(id))
                folders += import->download_directory;
            stored.merge(library.heldSpotCheckRepo.getStoredRecords(id));
        }
        for (const qint64 id : importIds)
            library.importRepo.deleteImport(id);
        Heirs heirs(library);
        for (const auto &[record, check] : stored)
            heirs.take(record, check);
        UnusedDownloads found = unusedDownloads(library.database, downloads, folders);
        noteRemoval(library.settings, found.inLibrary);
        return found;
    });
    return removeDownloads(library.settings, unused.inLibrary) + unused.elsewhere;
}
