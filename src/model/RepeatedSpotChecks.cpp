#include "model/RepeatedSpotChecks.h"

#include "foundation/FileError.h"
#include "trend/DownloadInfo.h"
#include "trenddb/ParseDownload.h"

#include <openssl/evp.h>

namespace {

// What the folder of a download holds. Nothing when it cannot be read.
struct HeldChecks {
    QString serialNumber;
    DeviceSpotChecks records;

    // Whether it follows from what is missing here that others lack it, too. Devices without a number may be
    // several.
    bool isTelling() const { return !serialNumber.isEmpty() && !records.groups.empty(); }
};

HeldChecks readSpotChecks(const QString &folder)
{
    const ParseOutcome outcome = parseDownload(folder, {.onlySpotChecks = true});
    return outcome.trend ? HeldChecks{outcome.trend->serialNumber, std::move(outcome.trend->spotChecks)}
                         : HeldChecks();
}

// The library does not name a check's device, but its id is made with the number.
bool isOfDevice(const SpotCheckName &check, const QString &serialNumber)
{
    return check.id == spotCheckId(serialNumber, check.timeMs);
}

const SpotCheck *findStored(const DeviceSpotChecks &records, const SpotCheckRow &row)
{
    return records.findStored(row.type, row.spot_check_time_milliseconds).get();
}

const SpotCheck *findSame(const DeviceSpotChecks &records, const SpotCheckHeader &record)
{
    if (const SpotCheckGroup *group = records.find(record.key)) {
        for (const auto &[timeMs, check] : group->sessions) {
            if (check->header.isSameRecord(record))
                return check.get();
        }
    }
    return nullptr;
}

std::optional<QString> serialNumberOf(const QString &folder)
{
    try {
        return readDownloadInfo(folder).info.serialNumber;
    } catch (const FileError &) {
        return std::nullopt;
    }
}

// The imports on one side of another, the nearest first. A device has a check from the moment when it records
// it until it needs the room or is cleared, and never again. So what the next download lacks is in none
// behind it, and most questions end with a single folder.
class Side {
public:
    Side(qint64 beside, std::vector<qint64> nearestFirst, bool isNewer)
        : imports(std::move(nearestFirst)), m_beside(beside), m_isNewer(isNewer)
    {}

    void rememberLacking(const void *check, qint64 importId)
    {
        if (isInOrder(m_beside, importId))
            m_lackedBy.try_emplace(check, importId);
    }
    bool mayHave(qint64 importId, const void *check) const
    {
        const auto lackedBy = m_lackedBy.find(check);
        return lackedBy == m_lackedBy.end() || !isInOrder(lackedBy->second, importId);
    }

    const std::vector<qint64> imports;

private:
    // By their dates they are. Where a computer's clock was wrong, or an old download came late, their ids
    // tell otherwise, and nothing follows from one for the other.
    bool isInOrder(qint64 nearId, qint64 farId) const { return m_isNewer ? nearId < farId : nearId > farId; }

    const qint64 m_beside;
    const bool m_isNewer;
    std::map<const void *, qint64> m_lackedBy;
};

class OtherImports {
public:
    OtherImports(DataLibrary &library, std::set<qint64> without)
        : m_library(library), m_without(std::move(without)), m_ids(library.importRepo.idsByDate())
    {}

    Side olderThan(qint64 importId) const
    {
        return {importId, stillThere(std::reverse_iterator(std::ranges::find(m_ids, importId)), m_ids.rend()),
                false};
    }
    Side newerThan(qint64 importId) const
    {
        const auto place = std::ranges::find(m_ids, importId);
        return {importId, stillThere(place == m_ids.end() ? place : place + 1, m_ids.end()), true};
    }

    // What the library knows without a look at the files. Those beside it are asked along: on a network drive
    // each question alone would take as long as all of them.
    struct Known {
        QString folder;
        std::optional<SpotCheckName> anyCheck; // absent where the import brought nothing new
    };
    const Known &known(qint64 importId)
    {
        if (!m_known.contains(importId))
            m_library.database.readTogether([&] { askAround(importId); });
        return m_known[importId];
    }
    const HeldChecks &checksOf(qint64 importId)
    {
        const auto [read, isNew] = m_read.try_emplace(importId);
        if (isNew)
            read->second = readSpotChecks(known(importId).folder);
        return read->second;
    }

private:
    void askAround(qint64 importId)
    {
        constexpr std::ptrdiff_t ON_EACH_SIDE = 20;
        const auto place = std::ranges::find(m_ids, importId);
        const auto first = place - std::min(ON_EACH_SIDE, place - m_ids.begin());
        const auto last = place + std::min(ON_EACH_SIDE, m_ids.end() - place);
        for (const qint64 id : std::span(first, last)) {
            if (const std::optional<ImportRow> import = m_library.importRepo.getImport(id))
                m_known[id] = {import->download_directory, m_library.spotCheckRepo.anyFromImport(id)};
        }
    }

    template <class Iterator> std::vector<qint64> stillThere(Iterator first, Iterator last) const
    {
        std::vector<qint64> ids(first, last);
        std::erase_if(ids, [this](qint64 id) { return m_without.contains(id); });
        return ids;
    }

    DataLibrary &m_library;
    const std::set<qint64> m_without;
    const std::vector<qint64> m_ids;
    std::map<qint64, Known> m_known;
    std::map<qint64, HeldChecks> m_read;
};

// Moves those that the library has with the times of this download from `sought` to `stored`.
void takeStored(DataLibrary &library, const HeldChecks &download, std::vector<const SpotCheck *> &sought,
                std::set<const SpotCheck *> &stored)
{
    std::map<const SpotCheck *, qint64> ids;
    std::vector<qint64> allIds;
    for (const SpotCheck *check : sought) {
        if (const SpotCheck *same = findSame(download.records, check->header)) {
            allIds.push_back(spotCheckId(download.serialNumber, same->header.timeStamp));
            ids.emplace(check, allIds.back());
        }
    }
    std::map<qint64, std::optional<int>> types;
    for (const SpotCheckSession &session : library.spotCheckRepo.getSpotCheckSessions(allIds))
        types.emplace(session.spot_check_id, session.type);
    std::erase_if(sought, [&](const SpotCheck *check) {
        const auto id = ids.find(check);
        const auto type = id == ids.end() ? types.end() : types.find(id->second);
        return type != types.end() &&
               type->second == static_cast<int>(*spotCheckType(check->header.key.eventInfoType)) &&
               stored.insert(check).second;
    });
}

// A spot check whose import is to be deleted.
struct Orphan {
    SpotCheckRow row;
    std::optional<SpotCheckHeader> record; // absent when its folder cannot be read
    std::optional<SpotCheckRow> heir{};    // as the last import has it of those that were asked
};

// Finds other imports that hold the spot checks of one.
class HeirSearch {
public:
    HeirSearch(DataLibrary &library, OtherImports &others, qint64 importId)
        : m_others(others), m_importId(importId)
    {
        std::map<QString, HeldChecks> folders;
        for (SpotCheckRow &row : library.spotCheckRepo.getSpotChecksFromImport(importId)) {
            const auto [folder, isNew] = folders.try_emplace(row.download_directory);
            if (isNew)
                folder->second = readSpotChecks(row.download_directory);
            const SpotCheck *check = findStored(folder->second.records, row);
            if (check)
                m_serialNumber = folder->second.serialNumber;
            m_orphans.push_back({std::move(row), check ? std::optional(check->header) : std::nullopt});
        }
    }

    // As rows of the newest that has them.
    std::vector<SpotCheckRow> run()
    {
        if (m_orphans.empty())
            return {};
        Side newer = m_others.newerThan(m_importId);
        // The last download of a device with much room has them all.
        const auto last = std::find_if(newer.imports.rbegin(), newer.imports.rend(),
                                       [this](qint64 id) { return isOfDevice(id); });
        if (last != newer.imports.rend())
            ask(*last, withoutHeir());
        std::vector<Orphan *> open = withoutHeir();
        for (const qint64 import : newer.imports)
            ask(import, open, newer);
        Side older = m_others.olderThan(m_importId);
        for (const qint64 import : older.imports)
            ask(import, withoutHeir(), older);

        std::vector<SpotCheckRow> held;
        for (const Orphan &orphan : m_orphans) {
            if (orphan.heir)
                held.push_back(*orphan.heir);
        }
        return held;
    }

private:
    // Mostly the library knows, without a look at the files.
    bool isOfDevice(qint64 importId)
    {
        const OtherImports::Known &known = m_others.known(importId);
        if (m_serialNumber && known.anyCheck)
            return ::isOfDevice(*known.anyCheck, *m_serialNumber);
        const SpotCheckRow &orphan = m_orphans.front().row;
        const std::optional<QString> serialNumber = serialNumberOf(known.folder);
        if (!serialNumber ||
            !::isOfDevice({orphan.spot_check_id, orphan.spot_check_time_milliseconds}, *serialNumber))
            return false;
        m_serialNumber = serialNumber;
        return true;
    }

    std::vector<Orphan *> withoutHeir()
    {
        std::vector<Orphan *> orphans;
        for (Orphan &orphan : m_orphans) {
            if (!orphan.heir)
                orphans.push_back(&orphan);
        }
        return orphans;
    }

    void ask(qint64 importId, std::vector<Orphan *> orphans, Side &side)
    {
        std::erase_if(orphans, [&](const Orphan *orphan) { return !side.mayHave(importId, orphan); });
        if (orphans.empty() || !isOfDevice(importId))
            return;
        ask(importId, orphans);
        const HeldChecks &download = m_others.checksOf(importId);
        for (const Orphan *orphan : orphans) {
            if (download.isTelling() && orphan->record && !findSame(download.records, *orphan->record))
                side.rememberLacking(orphan, importId);
        }
    }

    void ask(qint64 importId, const std::vector<Orphan *> &orphans)
    {
        const HeldChecks &download = m_others.checksOf(importId);
        for (Orphan *orphan : orphans) {
            const SpotCheck *check = orphan->record ? findSame(download.records, *orphan->record)
                                                    : findStored(download.records, orphan->row);
            if (!check)
                continue;
            SpotCheckRow &row = orphan->heir.emplace(orphan->row);
            row.import_id = importId;
            row.download_directory = m_others.known(importId).folder;
            row.spot_check_time_milliseconds = check->header.timeStamp;
            row.spot_check_id = spotCheckId(download.serialNumber, check->header.timeStamp);
        }
    }

    OtherImports &m_others;
    const qint64 m_importId;
    std::optional<QString> m_serialNumber;
    std::vector<Orphan> m_orphans;
};

} // namespace

qint64 spotCheckId(const QString &serialNumber, qint64 timeMs)
{
    const QString serial = serialNumber.isEmpty() ? QStringLiteral("0000000000") : serialNumber;
    const QByteArray key = serial.toUtf8() + QByteArray::number(timeMs);
    std::array<uchar, 7> digest{};
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> shake(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    if (!EVP_DigestInit_ex(shake.get(), EVP_shake128(), nullptr) ||
        !EVP_DigestUpdate(shake.get(), key.constData(), key.size()) ||
        !EVP_DigestFinalXOF(shake.get(), digest.data(), digest.size()))
        throw DatabaseError(QStringLiteral("There is no SHAKE-128 to make ids with"));

    qint64 id = 0;
    for (const uchar byte : digest)
        id = id << 8 | byte;
    return id;
}

std::set<const SpotCheck *> storedWithOtherTimes(DataLibrary &library, qint64 importId,
                                                 const QString &serialNumber,
                                                 const std::vector<const SpotCheck *> &checks)
{
    std::set<const SpotCheck *> stored;
    if (serialNumber.isEmpty() || checks.empty())
        return stored;
    OtherImports others(library, {});
    for (Side side : {others.olderThan(importId), others.newerThan(importId)}) {
        for (const qint64 import : side.imports) {
            std::vector<const SpotCheck *> sought = checks;
            std::erase_if(sought, [&](const SpotCheck *check) {
                return stored.contains(check) || !side.mayHave(import, check);
            });
            // One that brought nothing new has nothing that those behind it lack.
            if (sought.empty())
                continue;
            const std::optional<SpotCheckName> &any = others.known(import).anyCheck;
            if (!any || !isOfDevice(*any, serialNumber))
                continue;
            const HeldChecks &download = others.checksOf(import);
            takeStored(library, download, sought, stored);
            for (const SpotCheck *check : sought) {
                if (download.isTelling() && !findSame(download.records, check->header))
                    side.rememberLacking(check, import);
            }
        }
    }
    return stored;
}

std::vector<SpotCheckRow> spotChecksHeldByOthers(DataLibrary &library, const std::set<qint64> &importIds)
{
    std::vector<SpotCheckRow> held;
    OtherImports others(library, importIds);
    for (const qint64 importId : importIds)
        std::ranges::move(HeirSearch(library, others, importId).run(), std::back_inserter(held));
    return held;
}
