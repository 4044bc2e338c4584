/*
 * Turns the sessions of one import into rows of display text, for continuous sessions and for spot
 * checks. Each list gives its base class a fetch function, which queries the library by the
 * current import, column and order and converts the result with toRow(). Because that function
 * reads the members when it runs, open(), reopen() and sort() set them first and load afterwards.
 */
#include "imports/ImportSessionLists.h"

#include "foundation/DurationText.h"
#include "model/ShownLabel.h"

namespace {

constexpr Paging PAGING{.firstPage = 100, .nextPage = 50, .reach = 50};

using Row = ImportSessionRow;
// The strings are the names by which QML reads a row, so they must match its delegates. The id has
// no role.
constexpr ListRole<Row> ROLES[] = {
    role<&Row::startDateTime>("startDateTimeStr"),
    role<&Row::endDateTime>("endDateTimeStr"),
    role<&Row::duration>("durationStr"),
    role<&Row::patientLabel>("patientLabelStr"),
    role<&Row::isAssociated>("isAssociatedToPatient"),
    role<&Row::spotCheckType>("spotCheckType"),
    role<&Row::isEmpty>("isEmpty"),
    role<&Row::isOriginal>("isOriginal"),
};

void setPatient(Row &row, const std::optional<PatientRow> &patient, const char *withoutPatient)
{
    // A patient without a label counts as not associated, since there would be nothing to show.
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
    // An absent or unknown type leaves the text empty.
    if (const auto type = session.type ? getByValue<SpotCheckTypeEnum>(*session.type) : std::nullopt)
        row.spotCheckType = label(*type);
    setPatient(row, session.patient, "Not Associated");
    return row;
}

} // namespace

ImportSessionList::ImportSessionList(IOverlays &overlays, int firstColumn, Fetch fetch)
    : PagedListModel(ROLES, PAGING, overlays, std::move(fetch)), m_firstColumn(firstColumn)
{}

void ImportSessionList::open(qint64 importId, const DateTimeFormatter &formatter)
{
    clearRows(); // should the library fail now, another import's must not stay
    m_importId = importId;
    m_formatter = formatter;
    // Has to precede reload(), whose query takes column and order from here.
    setOrder(m_firstColumn, Qt::DescendingOrder);
    reload();
}

void ImportSessionList::reopen(const DateTimeFormatter &formatter)
{
    m_formatter = formatter;
    reloadWith(selectedIds());
}

void ImportSessionList::sort(int column, Qt::SortOrder order)
{
    // The query reads the order from the model, so the new one must be set before reorder() can
    // load by it. If that fails, the former order returns and again fits the rows that are shown.
    const int formerColumn = sortColumn();
    const Qt::SortOrder formerOrder = sortOrder();
    setOrder(column, order);
    if (!reorder())
        setOrder(formerColumn, formerOrder);
}

// The fetch function holds a reference to the library, which must outlive the list. It copies
// neither import nor formatter, so a change to them counts from the next fetch.
ImportedContinuousSessions::ImportedContinuousSessions(DataLibrary &library, IOverlays &overlays)
    : ImportSessionList(overlays, static_cast<int>(ContinuousSessionColumn::StartDateTime),
                        [this, &library](const PageRequest &wanted) {
                            const auto column = static_cast<ContinuousSessionColumn::Enum>(sortColumn());
                            return library.continuousRepo
                                .list({.importId = m_importId, .column = column, .order = sortOrder()},
                                      wanted)
                                .map([this](const auto &session) { return toRow(session, m_formatter); });
                        })
{}

ImportedSpotChecks::ImportedSpotChecks(DataLibrary &library, IOverlays &overlays)
    : ImportSessionList(
          overlays, static_cast<int>(SpotCheckSessionColumn::SpotCheckStartTime),
          [this, &library](const PageRequest &wanted) {
              // The column is a plain number in the base class and means a different enumeration
              // in each list, so the cast must fit the list.
              const auto column = static_cast<SpotCheckSessionColumn::Enum>(sortColumn());
              return library.spotCheckRepo
                  .list({.importId = m_importId, .column = column, .order = sortOrder(), .isGrouped = true},
                        wanted)
                  .map([this](const auto &check) { return toRow(check, m_formatter); });
          })
{}
