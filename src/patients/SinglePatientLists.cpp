/*
 * Turns the stored sessions of one patient into rows of text, for the continuous sessions and for
 * each kind of spot check. The lists refer to a ShownPatient that their owner fills: each fetch
 * reads the patient, the library and the formatter from it anew. So the owner changes the patient
 * there first and then refreshes the lists, and the ShownPatient has to outlive them.
 */
#include "patients/SinglePatientLists.h"

namespace {

using Row = ListedPatientSession;

constexpr ListRole<Row> ROLES[] = {
    role<&Row::date>("sessionDate"),         role<&Row::time>("sessionTime"),
    role<&Row::duration>("sessionDuration"), role<&Row::comments>("sessionComments"),
    role<&Row::isEmpty>("isEmpty"),
};

constexpr Paging CONTINUOUS_SESSIONS{.firstPage = 150, .nextPage = 50, .reach = 9};
// One page takes everything, so no further page is needed; allIds relies on this.
constexpr Paging ALL_AT_ONCE{.firstPage = std::numeric_limits<int>::max(), .nextPage = 0, .reach = 0};

} // namespace

PatientSessionList::PatientSessionList(const Paging &paging, IOverlays &overlays, Fetch fetch)
    : PagedListModel(ROLES, paging, overlays, std::move(fetch))
{}

ContinuousSessionList::ContinuousSessionList(const ShownPatient &shown, IOverlays &overlays)
    : PatientSessionList(CONTINUOUS_SESSIONS, overlays, [this, &shown](const PageRequest &wanted) {
          const auto toRow = [&](const ContinuousSession &session) {
              // Read as local time, unlike the time of a spot check below.
              const auto start = QDateTime::fromMSecsSinceEpoch(session.start_date_milliseconds);
              const qint64 seconds = session.duration_sec;
              // 3725 seconds become "1h 2min 5sec": 3725 / 3600 is 1, 62 whole minutes leave 2
              // after the hour, and 5 seconds remain. Hours are not capped at 24.
              return Row{session.continuous_session_id,
                         shown.formatter.formatDate(start),
                         shown.formatter.formatTime(start),
                         QStringLiteral("%1h %2min %3sec")
                             .arg(seconds / 3600)
                             .arg(seconds / 60 % 60)
                             .arg(seconds % 60),
                         session.comment,
                         session.isEmpty};
          };
          // Only the query gets the finer column. The list's own sort column stays StartDate.
          auto column = static_cast<ContinuousSessionColumn::Enum>(sortColumn());
          if (column == ContinuousSessionColumn::StartDate)
              column = ContinuousSessionColumn::StartDateTime; // in order within a day, too
          return shown.library.continuousRepo
              .list({.patientId = shown.patient.patient_id, .column = column, .order = sortOrder()}, wanted)
              .map(toRow);
      })
{
    // Sets the first order, newest on top, before anything is fetched.
    beginAnew();
}

void ContinuousSessionList::beginAnew()
{
    clearRows();
    setOrder(static_cast<int>(ContinuousSessionColumn::StartDate), Qt::DescendingOrder);
}

void ContinuousSessionList::sort(int column, Qt::SortOrder order)
{
    setOrder(column, order);
    reload();
}

SpotCheckSessionList::SpotCheckSessionList(SpotCheckTypeEnum type, const ShownPatient &shown,
                                           IOverlays &overlays)
    : PatientSessionList(
          ALL_AT_ONCE, overlays,
          [type, &shown](const PageRequest &wanted) {
              const auto toRow = [&](const SpotCheckSession &check) {
                  // The reading of the device's clock, kept as if that ran in UTC.
                  const auto time =
                      QDateTime::fromMSecsSinceEpoch(check.spot_check_time_milliseconds, Qt::UTC);
                  // Duration, comments and isEmpty keep their defaults.
                  return Row{check.spot_check_id, shown.formatter.formatDate(time),
                             shown.formatter.formatTime(time)};
              };
              return shown.library.spotCheckRepo
                  .list({.patientId = shown.patient.patient_id, .type = type, .order = Qt::DescendingOrder},
                        wanted)
                  .map(toRow);
          }),
      m_type(type)
{}

std::set<qint64> SpotCheckSessionList::allIds() const
{
    // Collects the fetched rows, which are all of this kind since the list has no second page.
    std::set<qint64> ids;
    for (const Row &row : rows())
        ids.insert(row.id);
    return ids;
}
