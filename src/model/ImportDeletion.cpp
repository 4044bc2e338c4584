/*
 * Deletes imports inside one change of the library and removes their download folders once it has
 * succeeded. What the imports have stored is read out first, then their rows go, and then each of
 * their spot checks is offered to the imports that still hold it. The folders to remove are worked
 * out and noted within the same change, so a throw anywhere in it comes before any file is
 * touched.
 */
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

    // As it was, with its comment and its patient. Rather by an import whose files can be read now. False
    // when there is none.
    bool take(qint64 record, const SpotCheckRow &check)
    {
        // Two rounds over the same holders: a folder that is there wins over an earlier holder
        // whose drive gives no answer. A Missing one matches in neither round and never inherits.
        const std::vector<HeldSpotCheckRow> holders = m_library.heldSpotCheckRepo.prepareHolders(record);
        for (const Presence presence : {Presence::There, Presence::NoAnswer}) {
            for (const HeldSpotCheckRow &held : holders) {
                const Download &download = downloadOf(held.import_id);
                if (download.presence == presence && give(held, download.folder, check))
                    return true;
            }
        }
        return false;
    }

private:
    // Missing is also what an import without a row keeps, so one that was just deleted cannot
    // inherit.
    struct Download {
        QString folder{};
        Presence presence = Presence::Missing;
    };

    // False where yet another import has stored it.
    bool give(const HeldSpotCheckRow &held, const QString &folder, SpotCheckRow check)
    {
        // The id under which the holder knows the check may be taken. If the row is the holder's
        // own, only comment and patient have to move; if it is another import's, the search goes
        // on.
        const auto stored = m_library.spotCheckRepo.getSpotCheckSession(held.spot_check_id);
        if (stored) {
            const bool isSame = stored->import_id == held.import_id;
            if (isSame) // earlier versions stored it again with another time
                join(check, *stored);
            return isSame;
        }
        // `check` is a copy, so a later holder would still get the original. Id, time and folder
        // become the holder's; type, comment and patient stay.
        check.import_id = held.import_id;
        check.spot_check_id = held.spot_check_id;
        check.spot_check_time_milliseconds = held.spot_check_time_milliseconds;
        check.download_directory = folder;
        store(check);
        return true;
    }

    // Adds what the user entered for the one to the other. Nobody but him knows whom of two patients it is
    // about.
    void join(const SpotCheckRow &check, const SpotCheckRow &kept)
    {
        // With patients 5 and 3 and a comment, this throws. Without a comment nothing is lost that
        // the user wrote, and the kept row stays with 3.
        const bool areOfTwo = check.patient_id && kept.patient_id && check.patient_id != kept.patient_id;
        if (areOfTwo && !check.comment.isEmpty()) {
            const DateTimeFormatter formatter(m_library.dateTimeFormat());
            throw DatabaseError(QStringLiteral("The spot check of %1 is in two imports, for two patients. "
                                               "Before you delete one, associate both with the same patient.")
                                    .arg(formatter.fromDeviceMillis(check.spot_check_time_milliseconds)));
        }
        m_library.spotCheckRepo.enterComment(kept.spot_check_id, {}, check.comment);
        // Only fills a gap; a patient that the kept row has is not replaced.
        if (!kept.patient_id && check.patient_id)
            m_library.spotCheckRepo.associateSessions({kept.spot_check_id}, check.patient_id);
    }

    void store(const SpotCheckRow &check)
    {
        m_library.importRepo.updateImport(check.import_id,
                                          [](ImportRow &import) { ++import.count_spotcheck_sessions; });
        m_library.spotCheckRepo.createSpotCheckSession(check);
        if (check.patient_id)
            m_library.patientRepo.updateSessionFigures(*check.patient_id);
    }

    const Download &downloadOf(qint64 importId)
    {
        // Asks for the import and its folder once, however many checks it is a holder of. The map
        // leaves its entries in place, so the reference stays good when others are added.
        const auto [download, isNew] = m_downloads.try_emplace(importId);
        if (const auto import = isNew ? m_library.importRepo.getImport(importId) : std::nullopt)
            download->second = {import->download_directory,
                                presenceOf(m_library.placeOfDownload(import->download_directory))};
        return download->second;
    }

    DataLibrary &m_library;
    std::map<qint64, Download> m_downloads;
};

} // namespace

QStringList deleteImports(DataLibrary &library, const std::set<qint64> &importIds,
                          const std::function<void()> &requireAsNamed)
{
    const QString downloads = library.dataTransfers();
    // On a drive that is gone the files would stay.
    if (!QDir(downloads).exists())
        throw AppDataInsufficientDataLibraryLocation(LibraryProblems::NOT_FOUND);
    const UnusedDownloads unused = changeImports(library, [&] {
        requireAsNamed();
        // Read before the deletion, which takes away the rows that tell folders and checks.
        QStringList folders;
        // A plain map would leave the second row of a record behind in merge(), and its comment
        // and patient would be lost.
        std::multimap<qint64, SpotCheckRow> stored; // earlier versions stored some twice
        for (const qint64 id : importIds) {
            if (const std::optional<ImportRow> import = library.importRepo.getImport(id))
                folders += library.placeOfDownload(import->download_directory);
            stored.merge(library.heldSpotCheckRepo.getStoredRecords(id));
        }
        for (const qint64 id : importIds)
            library.importRepo.deleteImport(id);
        // Only after all deletions: otherwise one import of the set could inherit from another.
        Heirs heirs(library);
        for (const auto &[record, check] : stored) {
            // When this returns without a throw, the check goes with its import.
            if (!heirs.take(record, check))
                requireNotesOfAll(library);
        }
        UnusedDownloads found = unusedDownloads(library.database, downloads, folders);
        noteRemoval(library.settings, found.inLibrary);
        return found;
    });
    // Folders outside the library are not deleted, only answered along with those that could not
    // be.
    return removeDownloads(library.settings, unused.inLibrary) + unused.elsewhere;
}
