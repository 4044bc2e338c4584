#include "imports/AllImportsList.h"

#include "foundation/DateTimeFormatter.h"
#include "foundation/DurationText.h"

namespace {

constexpr ListRole<ListedImport> ROLES[] = {
    {SELECTED_ROLE + 1, "downloadDate", [](const ListedImport &row) { return QVariant(row.downloadDate); }},
    {SELECTED_ROLE + 2, "recordingDateRange",
     [](const ListedImport &row) { return QVariant(row.recordingDateRange); }},
    {SELECTED_ROLE + 3, "dataCaptureTime",
     [](const ListedImport &row) { return QVariant(row.dataCaptureTime); }},
    {SELECTED_ROLE + 4, "isCalculating", [](const ListedImport &row) { return QVariant(row.isCalculating); }},
    {SELECTED_ROLE + 5, "numberOfContinuousData",
     [](const ListedImport &row) { return QVariant(row.continuousCount); }},
    {SELECTED_ROLE + 6, "numberOfSpotCheckData",
     [](const ListedImport &row) { return QVariant(row.spotCheckCount); }},
    {SELECTED_ROLE + 7, "dateTimeSection", [](const ListedImport &row) { return QVariant(row.section); }},
};

constexpr Paging PAGING{.firstPage = 100, .nextPage = 50, .reach = 10};

QString captureTimeText(std::optional<qint64> ms)
{
    return ms ? durationInWords(*ms / 1000) : QString();
}

} // namespace

QString dateTimeSection(const QDateTime &imported, const QDateTime &now)
{
    const QDate day = imported.date();
    const qint64 days = imported.secsTo(now) / 86400;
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

AllImportsList::AllImportsList(DataLibrary &library, IOverlays &overlays, DataCaptureTimes &captureTimes)
    : PagedListModel(ROLES, PAGING, overlays,
                     [this](int fromIndex, int amount) { return fetchImports(fromIndex, amount); }),
      m_library(library), m_captureTimes(captureTimes)
{
    connect(&captureTimes, &DataCaptureTimes::calculated, this, &AllImportsList::showCaptureTime);
}

Page<ListedImport> AllImportsList::fetchImports(int fromIndex, int amount)
{
    const Page<ImportRow> page = m_library.importRepo.pageOfImports(fromIndex, amount, Qt::DescendingOrder);
    const DateTimeFormatter formatter(m_library.dateTimeFormat());
    const QDateTime now = QDateTime::currentDateTime();

    return page.map([&](const ImportRow &import) {
        const QDateTime imported = QDateTime::fromMSecsSinceEpoch(import.import_date_milliseconds);
        const QDateTime start = QDateTime::fromMSecsSinceEpoch(import.start_date_milliseconds);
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

void AllImportsList::asyncCalculateDataCaptureTime(int row)
{
    if (!isRow(row))
        return;
    ListedImport import = rows()[row];
    m_captureTimes.calculate(import.id, import.folder);
    import.isCalculating = true;
    replaceRow(row, std::move(import));
}

void AllImportsList::showCaptureTime(qint64 importId, const QString &folder, std::optional<qint64> ms)
{
    const auto found = std::ranges::find_if(
        rows(), [&](const ListedImport &row) { return row.id == importId && row.folder == folder; });
    if (found == rows().end())
        return;
    ListedImport import = *found;
    import.isCalculating = false;
    import.dataCaptureTime = ms ? captureTimeText(ms) : QStringLiteral("ERROR");
    replaceRow(static_cast<int>(found - rows().begin()), std::move(import));
}
