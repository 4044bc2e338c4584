/*
 * Loads the records of the chosen spot checks in the background and fills the list, the charts and
 * the time axis with them. The job that open() starts hands its result to show(), which fills
 * these models before it emits a signal, so that whoever reacts finds the data in place. After
 * that the current check moves by index, set directly or found by time.
 */
#include "sessionrecords/SessionRecordVM.h"

SessionRecordVM::SessionRecordVM(MainModel &model, IOverlays &overlays, IPatientDialogs &patients)
    : m_model(model), m_overlays(overlays), m_patients(patients)
{}

void SessionRecordVM::open(const SelectedSpotCheckSessionInfo &selection)
{
    m_overlays.showBusyIndicator();
    // The work gets its own copy of the folder list and does not touch this object. The second
    // function copies the selection, because the caller's may be gone when the job ends.
    m_loading = std::make_unique<BackgroundJob>(
        [folders = selection.filePathList()](const std::stop_token &) {
            return parseSessionRecordDBMultipleDir(folders);
        },
        [this, selection](const SessionRecordsOutcome &outcome) {
            m_overlays.closeBusyIndicator();
            show(selection, findEntries(selection.sessions, outcome.sessionRecords));
        },
        nullptr, nullptr);
}

void SessionRecordVM::show(const SelectedSpotCheckSessionInfo &selection, std::vector<SpotCheckEntry> entries)
{
    DateTimeFormat format;
    // Without entries or a date format nothing is replaced and opened() is not emitted.
    if (entries.empty() || !attempt(m_overlays, [&] { format = m_model.library.dateTimeFormat(); }))
        return;
    const auto chosen =
        std::ranges::find(entries, selection.selectedSessionId,
                          [](const SpotCheckEntry &entry) { return entry.stored.spot_check_id; });
    // When the selected id is not among the entries, the first check becomes the current one.
    m_currentCheck = chosen == entries.end() ? 0 : static_cast<int>(chosen - entries.begin());
    m_checks.setEntries(entries, format);
    m_charts.setRows(spotCheckCharts(entries, m_currentCheck));
    m_timeAxis.setFormat(format);
    m_timeAxis.setLimits(spotCheckSpan(entries, m_currentCheck));
    // Emitted even when the index is the same as before, since another check may now stand behind
    // it.
    emit currentCheckChanged();
    emit opened(static_cast<int>(selection.startingViewType));
}

void SessionRecordVM::close()
{
    m_charts.setRows({});
    m_checks.setRows({});
}

void SessionRecordVM::setCurrentCheck(int index)
{
    // A repeated index emits nothing, and an index without a row leaves the current check as it
    // is.
    if (index == m_currentCheck || !m_checks.isRow(index))
        return;
    m_currentCheck = index;
    emit currentCheckChanged();
}

void SessionRecordVM::chooseNearest(double ms)
{
    const std::vector<SpotCheckRow> &rows = m_checks.rows();
    if (rows.empty())
        return;
    // With checks at 1000 and 3000 ms, a click at 1900 takes the first (900 against 1100). At 2000
    // both are equally far, and min_element keeps the earlier row.
    const auto nearest = std::ranges::min_element(rows, {}, [ms](const SpotCheckRow &row) {
        return std::abs(static_cast<double>(row.entry.timeMS()) - ms);
    });
    setCurrentCheck(static_cast<int>(nearest - rows.begin()));
}
