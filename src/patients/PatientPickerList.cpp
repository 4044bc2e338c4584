/*
 * Fetches patients page by page for a list in which one is picked, with a sort column, an order
 * and a filter. The typed text and the filter the rows were fetched with are kept apart: setFilter
 * stores the first, and reloadFiltered turns it into the second before it reloads. The fetch
 * function reads only the applied filter, so later pages match the first even while the user is
 * typing.
 */
#include "patients/PatientPickerList.h"

#include "model/ShownLabel.h"

namespace {
constexpr Paging PAGING{.firstPage = 150, .nextPage = 50, .reach = 49};
}

PatientPickerList::PatientPickerList(DataLibrary &library, IOverlays &overlays)
    : PagedListModel(PATIENT_ROLES, PAGING, overlays,
                     [this](const PageRequest &wanted) {
                         // This uses m_library, which is initialized after the base class, so no
                         // fetch may run during construction.
                         const Page<PatientRow> page =
                             m_library.patientRepo.list({column(), sortOrder(), m_appliedFilter}, wanted);
                         // Renewed with each page, so that the rows follow the stored date format.
                         m_formatter = DateTimeFormatter(m_library.dateTimeFormat());
                         return page.map([this](const PatientRow &patient) {
                             ListedPatient row = listedPatient(patient, m_formatter);
                             row.label = shownLabel(patient.label); // empty where he has none
                             return row;
                         });
                     }),
      m_library(library)
{}

void PatientPickerList::beginAnew()
{
    clearRows();
    m_filterText.clear();
    m_appliedFilter.clear();
    setOrder(static_cast<int>(PatientColumn::Label), Qt::AscendingOrder);
}

void PatientPickerList::reloadFiltered()
{
    m_appliedFilter = m_filterText;
    if (column() == PatientColumn::Dob) { // which the library reads in a format of its own
        // Text that is no date in the shown format leaves the applied filter empty.
        const std::optional<QDate> date = m_formatter.readDateOfBirth(m_filterText);
        m_appliedFilter = date ? DateTimeFormatter({DateFormatEnum::M_D_YYYY}).formatDate(*date) : QString();
    }
    reload();
}

void PatientPickerList::selectPatient(qint64 patientId)
{
    reloadWith({patientId});
    // A negative position means that he is not among the rows; then nothing is emitted.
    if (const int row = positionOf(patientId); row >= 0)
        emit patientSelected(row);
}

std::optional<ListedPatient> PatientPickerList::getSelectedItem() const
{
    const std::vector<ListedPatient> selected = selectedRows();
    return selected.empty() ? std::nullopt : std::optional(selected.front());
}

void PatientPickerList::sort(int column, Qt::SortOrder order)
{
    clearSelection(); // nobody out of sight gets the data
    setOrder(column, order);
    reloadFiltered();
}

void PatientPickerList::setFilter(const QString &text)
{
    m_filterText = text;
    clearSelection();
    emit queryChanged();
    // A date that is still being typed finds nobody.
    if (column() != PatientColumn::Dob || text.isEmpty() || m_formatter.readDateOfBirth(text))
        reloadFiltered();
}
