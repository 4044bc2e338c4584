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
    std::optional<std::vector<HeldSpotCheckRow>> checks{}; // absent while its files do not answer
};

// Where a share is gone, all that lies on it seems to be missing. It may come back at any moment.
bool hasFiles(const DataLibrary &library, const QString &folder)
{
    if (presenceOf(folder) == Presence::There)
        return true;
    static_cast<void>(isMissing(library.dataTransfers()));
    return presenceOf(folder) == Presence::There;
}

void readChecks(const DataLibrary &library, Reading &reading)
{
    const QString &folder = reading.import.download_directory;
    try {
        const ParsedTrend trend = hasFiles(library, folder) ? readSpotChecks(folder) : ParsedTrend();
        reading.checks = heldSpotChecks(trend.serialNumber, trend.spotChecks);
    } catch (const std::exception &error) {
        qCWarning(logger, "A former import cannot be read: %s", error.what());
    }
}

QString textOfUnreadable(const std::vector<ImportRow> &imports, const DateTimeFormat &format)
{
    const DateTimeFormatter formatter(format);
    QStringList dates;
    for (const ImportRow &import : imports)
        dates += formatter.formatDatetime(QDateTime::fromMSecsSinceEpoch(import.import_date_milliseconds));
    return QStringLiteral("%1 cannot be read now: %2.\nTry again later, or delete what stays unreadable.")
        .arg(countText(dates.size(), QStringLiteral("import")), listNames(dates));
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

std::vector<HeldSpotCheckRow> heldSpotChecks(const QString &serialNumber, const DeviceSpotChecks &checks)
{
    std::vector<HeldSpotCheckRow> held;
    std::set<qint64> ids;
    std::set<qint64> records;
    for (const SpotCheckGroup &group : checks.groups) {
        for (const auto &[timeMs, check] : group.sessions) {
            const qint64 id = spotCheckId(serialNumber, timeMs);
            const qint64 record = check->header.record.value_or(id);
            // Two devices may have measured in the same second: only one of the checks can be stored.
            if (ids.insert(id).second && records.insert(record).second)
                held.push_back(
                    {.record = record, .spot_check_id = id, .spot_check_time_milliseconds = timeMs});
        }
    }
    return held;
}

void readFormerImports(DataLibrary &library, const std::set<qint64> &toBeDeleted, FormerImports &known)
{
    std::vector<Reading> readings;
    for (ImportRow &import : library.heldSpotCheckRepo.getImportsWithoutNotes()) {
        if (!known.contains(import.import_id))
            readings.push_back({std::move(import)});
    }
    if (readings.empty())
        return;
    forEachInParallel(readings, [&](Reading &reading) { readChecks(library, reading); });

    std::vector<ImportRow> unreadable;
    for (Reading &reading : readings) {
        if (reading.checks)
            known.emplace(reading.import.import_id, std::move(*reading.checks));
        else if (!toBeDeleted.contains(reading.import.import_id))
            unreadable.push_back(reading.import);
    }
    if (!unreadable.empty())
        throw DatabaseError(textOfUnreadable(unreadable, library.dateTimeFormat()));
}

void noteFormerImports(DataLibrary &library, const FormerImports &known)
{
    library.heldSpotCheckRepo.makeTable();
    for (const ImportRow &import : library.heldSpotCheckRepo.getImportsWithoutNotes()) {
        if (const auto held = known.find(import.import_id); held != known.end())
            library.heldSpotCheckRepo.note(held->first, held->second);
    }
}
