#include "patients/AssociatePatientList.h"

#include "model/shared/ShownLabel.h"
#include "patients/NotAvailable.h"

namespace {

using Row = AssociatePatientModel;
constexpr ListRole<Row> ROLES[] = {
    {SELECTED_ROLE + 1, "patientLabel", [](const Row &row) { return QVariant(shownLabel(row.label)); }},
    {SELECTED_ROLE + 2, "patientName", [](const Row &row) { return QVariant(row.name); }},
    {SELECTED_ROLE + 3, "patientMRN", [](const Row &row) { return QVariant(row.mrn); }},
    {SELECTED_ROLE + 4, "patientDOB", [](const Row &row) { return QVariant(row.dob); }},
    {SELECTED_ROLE + 5, "patientDoctor", [](const Row &row) { return QVariant(row.doctor); }},
};
constexpr Paging PAGING{.firstPage = 150, .nextPage = 50, .reach = 49};

} // namespace

AssociatePatientSortFilterListModel::AssociatePatientSortFilterListModel(DataLibrary &library,
                                                                         IOverlays &overlays)
    : PagedListModel(ROLES, PAGING, overlays,
                     [this](int fromIndex, int amount) { return fetchPatients(fromIndex, amount); }),
      m_library(library)
{}

void AssociatePatientSortFilterListModel::clear()
{
    clearRows();
    m_column = AllPatientFilterRoleEnum::Label;
    m_order = OrderRole::Ascending;
    m_filterText.clear();
    m_appliedFilter.clear();
    emit filterChanged();
}

void AssociatePatientSortFilterListModel::fetchAndFilterPatients()
{
    m_appliedFilter = m_filterText;
    if (m_column == AllPatientFilterRoleEnum::Dob) { // which the library reads in a format of its own
        const std::optional<QDate> date = m_formatter.readDateOfBirth(m_filterText);
        m_appliedFilter = date ? DateTimeFormatter({DateFormatEnum::M_D_YYYY}).formatDate(*date) : QString();
    }
    reload();
}

void AssociatePatientSortFilterListModel::selectPatient(qint64 patientId)
{
    reloadWith({patientId});
    if (const int row = positionOf(patientId); row >= 0)
        emit patientSelected(row);
}

std::optional<AssociatePatientModel> AssociatePatientSortFilterListModel::getSelectedItem() const
{
    const std::vector<Row> selected = selectedRows();
    return selected.empty() ? std::nullopt : std::optional(selected.front());
}

void AssociatePatientSortFilterListModel::sortBy(int column, int order)
{
    m_column = static_cast<AllPatientFilterRoleEnum>(column);
    m_order = static_cast<OrderRole>(order);
    clearSelection(); // nobody out of sight gets the data
    emit filterChanged();
    fetchAndFilterPatients();
}

void AssociatePatientSortFilterListModel::setFilter(const QString &text)
{
    m_filterText = text;
    clearSelection();
    emit filterChanged();
    // A date that is still being typed finds nobody.
    if (m_column != AllPatientFilterRoleEnum::Dob || text.isEmpty() || m_formatter.readDateOfBirth(text))
        fetchAndFilterPatients();
}

Page<AssociatePatientModel> AssociatePatientSortFilterListModel::fetchPatients(int fromIndex, int amount)
{
    const Page<PatientVM> page =
        m_library.patientRepo.fetchPatientData(fromIndex, amount, m_column, m_order, m_appliedFilter);
    m_formatter = DateTimeFormatter(m_library.dateTimeFormat());
    return page.map([this](const PatientVM &patient) {
        return Row{patient.patient_id,
                   patient.label,
                   orNotAvailable(patient.full_name),
                   orNotAvailable(patient.identification_number),
                   patient.date_of_birth ? m_formatter.formatDateOfBirth(*patient.date_of_birth)
                                         : orNotAvailable({}),
                   orNotAvailable(patient.physician_name)};
    });
}
