/*
 * Lists candidates from the library page by page and lets one of them be picked. sortBy() and
 * setFilter() record what the user wants, drop the selection and, unless a date is only half
 * typed, reload. What was typed stays in m_filterText, while the rows are fetched with
 * m_appliedFilter, which reloadFiltered() derives from it. Each fetch also renews m_formatter,
 * which writes the dates of birth in the rows and reads the typed ones.
 */
#include "patients/AssociatePatientList.h"

#include "model/shared/ShownLabel.h"
#include "patients/NotAvailable.h"

namespace {

using Row = ListedCandidate;
constexpr ListRole<Row> ROLES[] = {
    {"patientLabel", [](const Row &row) { return QVariant(shownLabel(row.label)); }},
    role<&Row::name>("patientName"),
    role<&Row::mrn>("patientMRN"),
    role<&Row::dob>("patientDOB"),
    role<&Row::doctor>("patientDoctor"),
};
constexpr Paging PAGING{.firstPage = 150, .nextPage = 50, .reach = 49};

} // namespace

AssociatePatientList::AssociatePatientList(DataLibrary &library, IOverlays &overlays)
    : PagedListModel(ROLES, PAGING, overlays,
                     [this](int fromIndex, int amount) { return fetchPatients(fromIndex, amount); }),
      m_library(library)
{}

// Fetches nothing; reloadFiltered() or selectPatient() has to fill the list again.
void AssociatePatientList::beginAnew()
{
    clearRows();
    m_column = PatientColumn::Label;
    m_order = Qt::AscendingOrder;
    m_filterText.clear();
    m_appliedFilter.clear();
    emit filterChanged();
}

void AssociatePatientList::reloadFiltered()
{
    m_appliedFilter = m_filterText;
    if (m_column == PatientColumn::Dob) { // which the library reads in a format of its own
        const std::optional<QDate> date = m_formatter.readDateOfBirth(m_filterText);
        // However the user writes 27 March 1951, it is passed on in the one M_D_YYYY format. A
        // text that is no date applies no filter.
        m_appliedFilter = date ? DateTimeFormatter({DateFormatEnum::M_D_YYYY}).formatDate(*date) : QString();
    }
    reload();
}

void AssociatePatientList::selectPatient(qint64 patientId)
{
    reloadWith({patientId});
    // He may be gone from the library or kept out by the applied filter; then no signal is sent.
    if (const int row = positionOf(patientId); row >= 0)
        emit patientSelected(row);
}

std::optional<ListedCandidate> AssociatePatientList::getSelectedItem() const
{
    const std::vector<Row> selected = selectedRows();
    // As only one may be selected at a time, the first is all there is.
    return selected.empty() ? std::nullopt : std::optional(selected.front());
}

void AssociatePatientList::sortBy(int column, int order)
{
    m_column = static_cast<PatientColumn>(column);
    m_order = static_cast<Qt::SortOrder>(order);
    clearSelection(); // nobody out of sight gets the data
    emit filterChanged();
    reloadFiltered();
}

void AssociatePatientList::setFilter(const QString &text)
{
    m_filterText = text;
    // Goes even when a half-typed date leaves the rows as they are.
    clearSelection();
    emit filterChanged();
    // A date that is still being typed finds nobody.
    if (m_column != PatientColumn::Dob || text.isEmpty() || m_formatter.readDateOfBirth(text))
        reloadFiltered();
}

Page<ListedCandidate> AssociatePatientList::fetchPatients(int fromIndex, int amount)
{
    const Page<PatientRow> page =
        m_library.patientRepo.pageOfPatients(fromIndex, amount, m_column, m_order, m_appliedFilter);
    // Renewed before the rows are made, so that a changed date format shows in them at once.
    m_formatter = DateTimeFormatter(m_library.dateTimeFormat());
    return page.map([this](const PatientRow &patient) {
        return Row{patient.patient_id,
                   patient.label,
                   orNotAvailable(patient.full_name),
                   orNotAvailable(patient.identification_number),
                   patient.date_of_birth ? m_formatter.formatDateOfBirth(*patient.date_of_birth)
                                         : orNotAvailable({}),
                   orNotAvailable(patient.physician_name)};
    });
}
