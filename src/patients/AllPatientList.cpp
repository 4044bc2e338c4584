/*
 * Reads the patients from the library page by page, in the order and with the filter that query()
 * puts together. A new order or filter goes through begin(), which empties the list first; then
 * refreshFiltered() reads it and emits reloaded(). beginAnew() only resets, so refreshFiltered()
 * has to follow it.
 */
#include "patients/AllPatientList.h"

#include <QRegularExpression>

namespace {

constexpr Paging PAGING{.firstPage = 150, .nextPage = 50, .reach = 50};

bool isCount(const QString &text)
{
    // An empty text passes too, so sorting by a count keeps an absent filter absent. Unlike $, \z
    // lets no line break through at the end.
    static const QRegularExpression COUNT(QStringLiteral(R"(^[0-9]{0,7}\z)"));
    return COUNT.match(text).hasMatch();
}

bool isDay(const QString &text)
{
    // Takes 3/27/24 and 3/27/24 10:15:00, but not 3/27/2024, nor a time without its seconds.
    static const QRegularExpression DAY(
        QStringLiteral(R"(^[0-9]{1,2}[-/ ][0-9]{1,2}[-/ ][0-9]{2}(\z| [0-9]{1,2}:[0-9]{1,2}:[0-9]{1,2}))"));
    return DAY.match(text).hasMatch();
}

// Of a filter that was typed for another column.
bool staysFor(int column, const QString &filter)
{
    switch (static_cast<PatientColumn::Enum>(column)) {
    case PatientColumn::ContinuousData:
    case PatientColumn::SpotCheckData:
        return isCount(filter);
    case PatientColumn::MostRecentImport:
        return false; // nobody could clear it there
    default:
        return true;
    }
}

} // namespace

// The base is built before m_library is bound, so it may keep this function but must not call it
// from its own constructor.
AllPatientList::AllPatientList(DataLibrary &library, IOverlays &overlays)
    : PagedListModel(PATIENT_ROLES, PAGING, overlays,
                     [this](const PageRequest &wanted) {
                         const Page<PatientRow> page = m_library.patientRepo.list(query(), wanted);
                         const DateTimeFormatter formatter(m_library.dateTimeFormat());
                         return page.map([&formatter](const PatientRow &patient) {
                             return listedPatient(patient, formatter);
                         });
                     }),
      m_library(library)
{}

void AllPatientList::refreshFiltered()
{
    refresh();
    emit reloaded();
}

void AllPatientList::showPatient(qint64 patientId)
{
    if (reloadWith({patientId}) && selectedIds().empty() && !m_filter.isEmpty()) {
        // Column and order stay; only the filter that hid him goes.
        begin({.column = query().column, .order = sortOrder()});
        reloadWith({patientId});
    }
    emit reloaded();
}

void AllPatientList::beginAnew()
{
    begin({});
    emit reloaded();
}

void AllPatientList::sort(int column, Qt::SortOrder order)
{
    begin(
        {static_cast<PatientColumn::Enum>(column), order, staysFor(column, m_filter) ? m_filter : QString()});
    refreshFiltered();
}

void AllPatientList::setFilter(const QString &text)
{
    if (text == m_filter)
        return;
    // In this column half a date, such as 3/2, counts as no filter.
    const bool isRead = query().column != PatientColumn::MostRecentImport || isDay(text);
    begin({query().column, sortOrder(), isRead ? text : QString()});
    refreshFiltered();
}

void AllPatientList::begin(const PatientQuery &query)
{
    clearRows(); // should the library not be read now, none of them may pass for an answer
    m_filter = query.filter;
    setOrder(static_cast<int>(query.column), query.order);
}
