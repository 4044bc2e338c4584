/*
 * Shows imports page by page as rows of finished texts. fetchImports() reads them from the
 * database and formats them. A capture time is worked out on request: calculateCaptureTime()
 * starts the work and marks the row as busy, and the `calculated` signal brings the result to
 * showCaptureTime(), which looks the row up again and replaces it. The library and the capture
 * times are held by reference and must outlive the list.
 */
#include "imports/AllImportsList.h"

#include "foundation/DateTimeFormatter.h"
#include "foundation/DurationText.h"

namespace {

// `id` and `folder` have no role: they serve to start a calculation and to match its result.
constexpr ListRole<ListedImport> ROLES[] = {
    role<&ListedImport::downloadDate>("downloadDate"),
    role<&ListedImport::recordingDateRange>("recordingDateRange"),
    role<&ListedImport::dataCaptureTime>("dataCaptureTime"),
    role<&ListedImport::isCalculating>("isCalculating"),
    role<&ListedImport::continuousCount>("numberOfContinuousData"),
    role<&ListedImport::spotCheckCount>("numberOfSpotCheckData"),
    role<&ListedImport::section>("dateTimeSection"),
};

constexpr Paging PAGING{.firstPage = 100, .nextPage = 50, .reach = 10};

QString captureTimeText(std::optional<qint64> ms)
{
    // Parts of a second are dropped: 61,999 ms count as 61 seconds.
    return ms ? durationInWords(*ms / 1000) : QString();
}

} // namespace

QString dateTimeSection(const QDateTime &imported, const QDateTime &now)
{
    const QDate day = imported.date();
    // Full spans of 24 hours, not calendar days. On 20 March at noon, an import of 12 March 13:00
    // is 7 days old and falls under "This Week"; one of 11:00 that day is 8 days old and falls
    // under "This Month".
    const qint64 days = imported.secsTo(now) / 86400;
    // Earlier years leave here, so the month test below can do without the year.
    if (day.year() < now.date().year())
        return QStringLiteral("later");
    if (day == now.date())
        return QStringLiteral("Today");
    if (days <= 7)
        return QStringLiteral("This Week");
    if (day.month() == now.date().month())
        return QStringLiteral("This Month");
    return days <= 60 ? QStringLiteral("Last Month") : QStringLiteral("This Year");
}

// The base receives the fetch function before the two references are bound, so it must not call it
// during its own construction.
AllImportsList::AllImportsList(DataLibrary &library, IOverlays &overlays, DataCaptureTimes &captureTimes)
    : PagedListModel(ROLES, PAGING, overlays,
                     [this](const PageRequest &wanted) { return fetchImports(wanted); }),
      m_library(library), m_captureTimes(captureTimes)
{
    connect(&captureTimes, &DataCaptureTimes::calculated, this, &AllImportsList::showCaptureTime);
}

Page<ListedImport> AllImportsList::fetchImports(const PageRequest &wanted)
{
    const Page<ImportRow> page = m_library.importRepo.list(Qt::DescendingOrder, wanted);
    const DateTimeFormatter formatter(m_library.dateTimeFormat());
    // One moment for the whole page, so that its rows are sorted under headings by the same clock.
    const QDateTime now = QDateTime::currentDateTime();

    return page.map([&](const ImportRow &import) {
        const QDateTime imported = QDateTime::fromMSecsSinceEpoch(import.import_date_milliseconds);
        const QDateTime start = QDateTime::fromMSecsSinceEpoch(import.start_date_milliseconds);
        // The busy mark is asked for anew, so a row fetched again during a calculation still shows
        // it.
        return ListedImport{
            .id = import.import_id,
            .folder = import.download_directory,
            .downloadDate = formatter.formatDatetime(imported),
            .recordingDateRange = formatter.formatDateRange(start, import.duration_sec),
            .dataCaptureTime = captureTimeText(import.data_capture_time_milliseconds),
            .isCalculating = m_captureTimes.isCalculating(import.import_id, import.download_directory),
            .continuousCount = import.count_continuous_sessions,
            .spotCheckCount = import.count_spotcheck_sessions,
            .section = dateTimeSection(imported, now),
        };
    });
}

void AllImportsList::calculateCaptureTime(int row)
{
    if (!isRow(row))
        return;
    ListedImport import = rows()[row];
    m_captureTimes.calculate(import.id, import.folder);
    import.isCalculating = true;
    // Puts back the whole copy taken above, so the result has to arrive after this call.
    replaceRow(row, std::move(import));
}

void AllImportsList::showCaptureTime(qint64 importId, const QString &folder, std::optional<qint64> ms)
{
    // The row may have moved or gone since the start, so it is searched by id and folder, not by
    // position.
    const auto found = std::ranges::find_if(
        rows(), [&](const ListedImport &row) { return row.id == importId && row.folder == folder; });
    if (found == rows().end())
        return;
    // No result shows as "ERROR", since an empty text already means that the time is not known.
    ListedImport import = *found;
    import.isCalculating = false;
    import.dataCaptureTime = ms ? captureTimeText(ms) : QStringLiteral("ERROR");
    replaceRow(static_cast<int>(found - rows().begin()), std::move(import));
}
