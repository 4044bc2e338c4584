#include "model/RepeatedSpotChecks.h"

#include "foundation/FileError.h"
#include "trend/DownloadInfo.h"
#include "trenddb/TrendImport.h"

#include <openssl/evp.h>

namespace {

DeviceSpotChecks readSpotChecks(const QString &folder)
{
    const ParseOutcome outcome = parseData(folder, {.onlySpotChecks = true});
    return outcome.trend ? std::move(outcome.trend->sessionRecords) : DeviceSpotChecks();
}

// Rows do not name their device, but their ids are made with its number.
bool isOfDevice(const SpotCheckRow &row, const QString &serialNumber)
{
    return row.spot_check_id == spotCheckId(serialNumber, row.spot_check_time_milliseconds);
}

const SpotCheck *findStored(const DeviceSpotChecks &records, const SpotCheckRow &row)
{
    for (const SpotCheckGroup &group : records.groups) {
        const auto check = group.sessions.find(row.spot_check_time_milliseconds);
        if (check != group.sessions.end() &&
            row.type == static_cast<int>(*spotCheckType(group.key.eventInfoType)))
            return check->second.get();
    }
    return nullptr;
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

// Recorded after all of its kind that the folder holds.
bool isNewer(const SpotCheckHeader &record, const DeviceSpotChecks &records)
{
    const SpotCheckGroup *group = records.find(record.key);
    return group && !group->sessions.empty() &&
           std::ranges::all_of(group->sessions, [&record](const auto &session) {
               return session.second->header.counterSec < record.counterSec;
           });
}

std::optional<QString> serialNumberOf(const QString &folder)
{
    try {
        return readDownloadInfo(folder).info.serialNumber;
    } catch (const FileError &) {
        return std::nullopt;
    }
}

// A spot check whose import is to be deleted.
struct Orphan {
    SpotCheckRow row;
    std::optional<SpotCheckHeader> record; // absent when its folder cannot be read
};

std::vector<Orphan> findOrphans(DataLibrary &library, const std::set<qint64> &importIds)
{
    std::map<QString, std::vector<SpotCheckRow>> rowsByFolder;
    for (const SpotCheckRow &row : library.spotCheckRepo.getAllSpotChecks()) {
        if (importIds.contains(row.import_id))
            rowsByFolder[row.download_directory].push_back(row);
    }
    std::vector<Orphan> orphans;
    for (const auto &[folder, rows] : rowsByFolder) {
        const DeviceSpotChecks records = readSpotChecks(folder);
        for (const SpotCheckRow &row : rows) {
            const SpotCheck *check = findStored(records, row);
            orphans.push_back({row, check ? std::optional(check->header) : std::nullopt});
        }
    }
    return orphans;
}

// Takes them out of `orphans`.
std::vector<Orphan> takeThoseOf(const QString &serialNumber, std::vector<Orphan> &orphans)
{
    const auto first = std::partition(orphans.begin(), orphans.end(), [&](const Orphan &orphan) {
        return !isOfDevice(orphan.row, serialNumber);
    });
    std::vector<Orphan> taken(first, orphans.end());
    orphans.erase(first, orphans.end());
    return taken;
}

// Moves those that the import's folder holds to `held`, as it has them.
void takeHeld(const ImportRow &import, const QString &serialNumber, std::vector<Orphan> &orphans,
              std::vector<SpotCheckRow> &held)
{
    const DeviceSpotChecks records = readSpotChecks(import.download_directory);
    std::erase_if(orphans, [&](const Orphan &orphan) {
        const SpotCheck *check =
            orphan.record ? findSame(records, *orphan.record) : findStored(records, orphan.row);
        if (!check)
            return false;
        SpotCheckRow &row = held.emplace_back(orphan.row);
        row.import_id = import.import_id;
        row.download_directory = import.download_directory;
        row.spot_check_time_milliseconds = check->header.timeStamp;
        row.spot_check_id = spotCheckId(serialNumber, check->header.timeStamp);
        return true;
    });
}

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

std::set<const SpotCheck *> storedWithOtherTimes(DataLibrary &library, const QString &serialNumber,
                                                 std::vector<const SpotCheck *> checks)
{
    std::set<const SpotCheck *> stored;
    if (serialNumber.isEmpty() || checks.empty())
        return stored;
    // The newest come first.
    std::map<std::pair<qint64, QString>, std::vector<SpotCheckRow>, std::greater<>> rowsByFolder;
    for (const SpotCheckRow &row : library.spotCheckRepo.getAllSpotChecks()) {
        if (isOfDevice(row, serialNumber))
            rowsByFolder[{row.import_id, row.download_directory}].push_back(row);
    }
    for (const auto &[place, rows] : rowsByFolder) {
        if (checks.empty())
            break;
        const DeviceSpotChecks records = readSpotChecks(place.second);
        for (const SpotCheckRow &row : rows) {
            const SpotCheck *known = findStored(records, row);
            std::erase_if(checks, [&](const SpotCheck *check) {
                return known && check->header.isSameRecord(known->header) && stored.insert(check).second;
            });
        }
        // What is newer than this download is in no older one.
        std::erase_if(checks, [&](const SpotCheck *check) { return isNewer(check->header, records); });
    }
    return stored;
}

std::vector<SpotCheckRow> spotChecksHeldByOthers(DataLibrary &library, const std::set<qint64> &importIds)
{
    std::vector<SpotCheckRow> held;
    std::vector<Orphan> orphans = findOrphans(library, importIds);
    const size_t total = orphans.size();
    std::map<QString, std::vector<Orphan>> orphansByDevice;
    constexpr int ALL = std::numeric_limits<int>::max();
    for (const ImportRow &import : library.importRepo.pageOfImports(0, ALL, Qt::DescendingOrder).rows) {
        if (held.size() == total)
            break;
        const std::optional<QString> serialNumber = serialNumberOf(import.download_directory);
        if (importIds.contains(import.import_id) || !serialNumber)
            continue;
        const auto [device, isNew] = orphansByDevice.try_emplace(*serialNumber);
        if (isNew)
            device->second = takeThoseOf(*serialNumber, orphans);
        if (!device->second.empty())
            takeHeld(import, *serialNumber, device->second, held);
    }
    return held;
}
