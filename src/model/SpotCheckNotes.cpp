/*
 * Works out which spot checks each import's files hold, and matches them with the stored ones even
 * when their times have moved. Files are read first, in parallel, into a map of known imports; the
 * notes are then written from that map, and whatever still lacks notes can stop the caller with an
 * error. Matching goes by the device's record first and then by a shift in time that many checks
 * share. A check without a record uses its id instead, so both kinds fit into the same maps.
 */
#include "model/SpotCheckNotes.h"

#include "foundation/DurationText.h"
#include "foundation/FileHelper.h"
#include "model/ListedNames.h"
#include "trenddb/DownloadFiles.h"
#include "trenddb/ParseDownload.h"

#include <QLoggingCategory>
#include <openssl/evp.h>

namespace {

Q_LOGGING_CATEGORY(logger, "model.spotchecks")

struct Reading {
    ImportRow import;
    // Stays unset when reading fails, which differs from an empty list: that one says the import
    // holds no checks and can be noted.
    HeldSpotChecks checks{};
};

// Runs for several imports at once, so it writes to its own reading alone. An error is caught here
// and leaves that import without checks, while the others go on.
void readChecks(const DataLibrary &library, Reading &reading)
{
    const QString folder = library.placeOfDownload(reading.import.download_directory);
    try {
        // A folder that is missing counts as read and holding nothing, so its import does not
        // block later work.
        const ParsedTrend trend = isMissing(folder) ? ParsedTrend() : readSpotChecks(folder);
        reading.checks = heldSpotChecks(trend.serialNumber, trend.spotChecks);
    } catch (const std::exception &error) {
        qCWarning(logger, "A former import cannot be read: %s", error.what());
    }
}

// By record, or by id where it is not known.
using StoredChecks = std::map<qint64, SpotCheckRow>;

// How far zones can be apart, and moved by new rules.
constexpr qint64 FINEST_ZONES_MS = 15LL * 60 * 1000;
constexpr qint64 FARTHEST_ZONES_MS = 26LL * 3600 * 1000;

// From the times that are stored to those of the files: which brings most of them together.
std::optional<qint64> commonShiftMs(const std::vector<HeldSpotCheckRow> &held, const StoredChecks &stored)
{
    // Each pair of a held and a stored check votes for the shift between them.
    std::map<qint64, int> matches;
    for (const HeldSpotCheckRow &check : held) {
        for (const auto &[record, row] : stored) {
            const qint64 shiftMs = check.spot_check_time_milliseconds - row.spot_check_time_milliseconds;
            // Only whole quarters of an hour count: a shift of 3600000 ms is 4 times 900000 and
            // gets a vote, one of 100000 ms does not.
            if (std::abs(shiftMs) <= FARTHEST_ZONES_MS && shiftMs % FINEST_ZONES_MS == 0)
                ++matches[shiftMs];
        }
    }
    // The most votes win, and among equals the smallest shift: with 3 votes each for 0 and
    // 3600000, it is 0.
    const auto best = std::ranges::max_element(
        matches, {}, [](const auto &match) { return std::pair(match.second, -std::abs(match.first)); });
    return best == matches.end() ? std::nullopt : std::optional(best->first);
}

// Finds the stored checks among those that files hold, and answers them by record. Those of an earlier
// version are known by their time alone.
StoredChecks matchStored(std::vector<HeldSpotCheckRow> held, StoredChecks stored)
{
    StoredChecks matched;
    // First by record, whatever the times say. Extracting an unknown record gives an empty node,
    // whose insertion reports false, so that check stays for the search by time.
    std::erase_if(held, [&](const HeldSpotCheckRow &check) {
        return matched.insert(stored.extract(check.record)).inserted;
    });
    // One shift need not fit all, as with checks from summer and winter time, so the rest is tried
    // again with its own best shift. Each round removes at least one pair, which ends the loop.
    while (const std::optional<qint64> shiftMs = commonShiftMs(held, stored)) {
        std::erase_if(held, [&](const HeldSpotCheckRow &check) {
            const auto row = std::ranges::find_if(stored, [&](const auto &candidate) {
                return candidate.second.spot_check_time_milliseconds + *shiftMs ==
                       check.spot_check_time_milliseconds;
            });
            if (row == stored.end())
                return false;
            matched.emplace(check.record, row->second);
            // A stored check can belong to one held check only.
            stored.erase(row);
            return true;
        });
    }
    return matched;
}

// With the ids and times under which the import has stored them.
std::vector<HeldSpotCheckRow> asStored(DataLibrary &library, qint64 importId,
                                       std::vector<HeldSpotCheckRow> held)
{
    StoredChecks stored;
    for (const SpotCheckRow &row : library.spotCheckRepo.getSpotChecksFromImport(importId))
        stored.emplace(row.spot_check_id, row);
    const StoredChecks matched = matchStored(held, std::move(stored));
    for (HeldSpotCheckRow &check : held) {
        // A check that has no stored counterpart keeps the id and time computed from the file.
        if (const auto row = matched.find(check.record); row != matched.end()) {
            check.spot_check_id = row->second.spot_check_id;
            check.spot_check_time_milliseconds = row->second.spot_check_time_milliseconds;
        }
    }
    return held;
}

} // namespace

// Hashes the serial number followed by the time in decimal digits, so the same check gets the same
// id from each download. Any change to this key or to the digest's length would make new ids
// differ from the stored ones.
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
    // The first byte is the highest: 1 and then 2 give 1 * 256 + 2 = 258. Seven bytes fill 56
    // bits, so the id cannot become negative.
    for (const uchar byte : digest)
        id = id << 8 | byte;
    return id;
}

// The id made from the time takes the place of a missing record, which lets matchStored() compare
// it with stored rows that are keyed by id.
qint64 recordOf(const QString &serialNumber, const SpotCheckHeader &check)
{
    return check.record ? *check.record : spotCheckId(serialNumber, check.timeStamp);
}

// Of checks that share an id or a record, the first one met is kept. Both are therefore unique in
// the result, as the maps by record need.
std::vector<HeldSpotCheckRow> heldSpotChecks(const QString &serialNumber, const DeviceSpotChecks &checks)
{
    std::vector<HeldSpotCheckRow> held;
    std::set<qint64> ids;
    std::set<qint64> records;
    for (const SpotCheckGroup &group : checks.groups) {
        for (const auto &[timeMs, check] : group.sessions) {
            const qint64 id = spotCheckId(serialNumber, timeMs);
            const qint64 record = recordOf(serialNumber, check->header);
            // Two devices may have measured in the same second: only one of the checks can be stored.
            if (ids.insert(id).second && records.insert(record).second)
                held.push_back(
                    {.record = record, .spot_check_id = id, .spot_check_time_milliseconds = timeMs});
        }
    }
    return held;
}

// Maps the time in the files to the stored time, for checks that were found in the given imports.
std::map<qint64, qint64> changedTimes(DataLibrary &library, const std::set<qint64> &importIds,
                                      const std::vector<HeldSpotCheckRow> &held)
{
    StoredChecks stored;
    library.database.readTogether([&] {
        // When several imports have the same record, merge() keeps the row that came first.
        for (const qint64 id : importIds)
            stored.merge(library.heldSpotCheckRepo.getStoredRecords(id));
    });
    const StoredChecks matched = matchStored(held, std::move(stored));
    std::map<qint64, qint64> times;
    for (const HeldSpotCheckRow &check : held) {
        if (const auto row = matched.find(check.record); row != matched.end())
            times.emplace(check.spot_check_time_milliseconds, row->second.spot_check_time_milliseconds);
    }
    // An empty answer means that no time differs. If one does, the unchanged ones stay in too:
    // 5000 to 5000 beside 7000 to 3607000.
    if (std::ranges::all_of(times, [](const auto &time) { return time.first == time.second; }))
        times.clear();
    return times;
}

void readFormerImports(DataLibrary &library, FormerImports &known)
{
    std::vector<Reading> readings;
    for (ImportRow &import : library.heldSpotCheckRepo.getImportsWithoutNotes()) {
        if (!known.contains(import.import_id))
            readings.push_back({std::move(import)});
    }
    if (readings.empty())
        return;
    // The threads fill separate readings; the shared map is changed only after they are done.
    forEachInParallel(readings, [&](Reading &reading) { readChecks(library, reading); });
    for (Reading &reading : readings)
        known.emplace(reading.import.import_id, std::move(reading.checks));
}

// Asks again which imports lack notes, so one that was noted or deleted since the reading is
// passed over. Imports that could not be read get no note and are still found by
// requireNotesOfAll().
void noteFormerImports(DataLibrary &library, const FormerImports &known)
{
    library.heldSpotCheckRepo.makeTable();
    for (const ImportRow &import : library.heldSpotCheckRepo.getImportsWithoutNotes()) {
        if (const auto held = known.find(import.import_id); held != known.end() && held->second)
            library.heldSpotCheckRepo.note(held->first, asStored(library, held->first, *held->second));
    }
}

// Throws if a single import lacks notes, and names the import dates so that the user can tell
// which downloads are meant.
void requireNotesOfAll(DataLibrary &library)
{
    const std::vector<ImportRow> imports = library.heldSpotCheckRepo.getImportsWithoutNotes();
    if (imports.empty())
        return;
    const DateTimeFormatter formatter(library.dateTimeFormat());
    QStringList dates;
    for (const ImportRow &import : imports)
        dates += formatter.formatDatetime(QDateTime::fromMSecsSinceEpoch(import.import_date_milliseconds));
    throw DatabaseError(QStringLiteral("%1 may hold the same spot checks, but cannot be read now: %2.\n"
                                       "Connect the drive, or try again later.")
                            .arg(countText(dates.size(), QStringLiteral("import")), listNames(dates)));
}
