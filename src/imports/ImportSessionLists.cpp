#include "imports/ImportSessionLists.h"

#include "foundation/DurationText.h"
#include "model/shared/ShownLabel.h"

namespace {

constexpr Paging PAGING{.firstPage = 100, .nextPage = 50, .reach = 50};

using Row = ImportSessionRow;
constexpr ListRole<Row> ROLES[] = {
    {SELECTED_ROLE + 1, "startDateTimeStr", [](const Row &row) { return QVariant(row.startDateTime); }},
    {SELECTED_ROLE + 2, "endDateTimeStr", [](const Row &row) { return QVariant(row.endDateTime); }},
    {SELECTED_ROLE + 3, "durationStr", [](const Row &row) { return QVariant(row.duration); }},
    {SELECTED_ROLE + 4, "patientLabelStr", [](const Row &row) { return QVariant(row.patientLabel); }},
    {SELECTED_ROLE + 5, "isAssociatedToPatient", [](const Row &row) { return QVariant(row.isAssociated); }},
    {SELECTED_ROLE + 6, "spotCheckType", [](const Row &row) { return QVariant(row.spotCheckType); }},
    {SELECTED_ROLE + 7, "isEmpty", [](const Row &row) { return QVariant(row.isEmpty); }},
    {SELECTED_ROLE + 8, "isOriginal", [](const Row &row) { return QVariant(row.isOriginal); }},
};

void setPatient(Row &row, const std::optional<PatientRow> &patient, const char *withoutPatient)
{
    row.isAssociated = patient && !patient->label.isEmpty();
    row.patientLabel = row.isAssociated ? shownLabel(patient->label) : QString::fromUtf8(withoutPatient);
}

Row toRow(const ContinuousSession &session, const DateTimeFormatter &formatter)
{
    Row row;
    row.id = session.continuous_session_id;
    row.startDateTime = formatter.fromMillis(session.start_date_milliseconds);
    row.endDateTime = formatter.fromMillis(session.end_date_milliseconds);
    row.duration = durationInWords(session.duration_sec);
    setPatient(row, session.patient, "Not associated");
    row.isEmpty = session.isEmpty;
    row.isOriginal = session.isOriginal;
    return row;
}

Row toRow(const SpotCheckSession &session, const DateTimeFormatter &formatter)
{
    Row row;
    row.id = session.spot_check_id;
    row.startDateTime = formatter.fromDeviceMillis(session.spot_check_time_milliseconds);
    if (const auto type = session.type ? getByValue<SpotCheckTypeEnum>(*session.type) : std::nullopt)
        row.spotCheckType = label(*type);
    setPatient(row, session.patient, "Not Associated");
    return row;
}

template <class Session> Page<Row> toRows(const Page<Session> &sessions, const DateTimeFormatter &formatter)
{
    return sessions.map([&formatter](const Session &session) { return toRow(session, formatter); });
}

} // namespace

ImportSessionList::ImportSessionList(IOverlays &overlays, int column, FetchSessions fetch)
    : PagedListModel(ROLES, PAGING, overlays,
                     [this, fetch = std::move(fetch)](int fromIndex, int amount) {
                         return fetch(m_query, fromIndex, amount);
                     }),
      m_firstColumn(column)
{}

void ImportSessionList::open(qint64 importId, const DateTimeFormatter &formatter)
{
    clearRows(); // should the library fail now, another import's must not stay
    m_query = {importId, m_firstColumn, Qt::DescendingOrder, formatter};
    emit orderChanged();
    reload();
}

void ImportSessionList::reopen(const DateTimeFormatter &formatter)
{
    m_query.formatter = formatter;
    reloadWith(selectedIds());
}

void ImportSessionList::sortBy(int column, int order)
{
    const Query former = m_query;
    m_query.column = column;
    m_query.order = static_cast<Qt::SortOrder>(order);
    if (!reorder())
        m_query = former;
    emit orderChanged();
}

ImportedContinuousSessions::ImportedContinuousSessions(DataLibrary &library, IOverlays &overlays)
    : ImportSessionList(overlays, static_cast<int>(ContinuousSessionColumn::StartDateTime),
                        [&library](const Query &query, int fromIndex, int amount) {
                            return toRows(library.continuousRepo.pageFromImport(
                                              query.importId, fromIndex, amount,
                                              static_cast<ContinuousSessionColumn>(query.column),
                                              query.order),
                                          query.formatter);
                        })
{}

ImportedSpotChecks::ImportedSpotChecks(DataLibrary &library, IOverlays &overlays)
    : ImportSessionList(overlays, static_cast<int>(SpotCheckSessionColumn::SpotCheckStartTime),
                        [&library](const Query &query, int fromIndex, int amount) {
                            return toRows(library.spotCheckRepo.pageFromImport(
                                              query.importId, fromIndex, amount,
                                              static_cast<SpotCheckSessionColumn>(query.column), query.order),
                                          query.formatter);
                        })
{}
