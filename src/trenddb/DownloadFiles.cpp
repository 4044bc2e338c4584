/*
 * Keeps what readAhead() found for each path, be it bytes, absence or an exception, and lets
 * read() repeat that result. Paths not read ahead go to the drive at once.
 */
#include "trenddb/DownloadFiles.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"

namespace {

// Nobody asks before whether it is there: that would take as long as reading it.
std::optional<QByteArray> readIfThere(const QString &path)
{
    try {
        return readBytesFromFile(path);
    } catch (const FileError &) {
        if (isMissing(path))
            return std::nullopt;
        throw;
    }
}

} // namespace

void DownloadFiles::readAhead(const std::vector<QString> &paths)
{
    std::vector<Outcome> outcomes(paths.size());
    forEachInParallel(outcomes, [&](Outcome &outcome) {
        try {
            // The item's address gives its index. The vector is not resized meanwhile, so each
            // thread writes to its own slot alone.
            outcome.bytes = readIfThere(paths[static_cast<size_t>(&outcome - outcomes.data())]);
        } catch (...) {
            // Work for forEachInParallel() must not throw, so the exception waits here until
            // read() asks for this path.
            outcome.failure = std::current_exception();
        }
    });
    // The threads have ended by now, so the map needs no lock.
    for (size_t i = 0; i < paths.size(); ++i)
        m_ahead.insert_or_assign(paths[i], std::move(outcomes[i]));
}

std::optional<QByteArray> DownloadFiles::read(const QString &path) const
{
    const auto ahead = m_ahead.find(path);
    if (ahead == m_ahead.end())
        return readIfThere(path);
    if (ahead->second.failure)
        std::rethrow_exception(ahead->second.failure);
    return ahead->second.bytes;
}
