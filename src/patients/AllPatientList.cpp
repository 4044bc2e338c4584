#include "patients/AllPatientList.h"

#include "foundation/DateTimeFormatter.h"
#include "model/shared/ShownLabel.h"
#include "patients/NotAvailable.h"
#include "patients/PatientEnums.h"

#include <QRegularExpression>

namespace {

using Role = PatientColumn;
using Row = ListedPatient;

constexpr Paging PAGING{.firstPage = 150, .nextPage = 50, .reach = 50};

Row makeRow(const PatientRow &patient, const DateTimeFormatter &formatter)
{
    const qint64 imported = patient.most_recent_import_milliseconds.value_or(0);
    return {patient.patient_id,
            orNotAvailable(shownLabel(patient.label)),
            orNotAvailable(patient.full_name),
            orNotAvailable(patient.identification_number),
            orNotAvailable(patient.physician_name),
            patient.count_continuous_sessions,
            patient.count_spotcheck_sessions,
            orNotAvailable(imported ? formatter.fromMillis(imported) : QString())};
}

constexpr ListRole<Row> ROLES[] = {
    role<&Row::label>("patientlabel"),
    role<&Row::name>("patientFirstAndLastName"),
    role<&Row::identificationNumber>("patientIdentificationNumber"),
    role<&Row::doctor>("patientdoctor"),
    role<&Row::continuousSessions>("numOfContinuousData"),
    role<&Row::spotChecks>("numOfSpotCheckData"),
    role<&Row::mostRecentImport>("mostRecentImportDate"),
};

bool isCount(const QString &text)
{
    static const QRegularExpression COUNT(QStringLiteral(R"(^[0-9]{0,7}\z)"));
    return COUNT.match(text).hasMatch();
}

bool isDay(const QString &text)
{
    static const QRegularExpression DAY(
        QStringLiteral(R"(^[0-9]{1,2}[-/ ][0-9]{1,2}[-/ ][0-9]{2}(\z| [0-9]{1,2}:[0-9]{1,2}:[0-9]{1,2}))"));
    return DAY.match(text).hasMatch();
}

// Of a filter that was typed for another column.
bool staysFor(Role role, const QString &filter)
{
    switch (role) {
    case Role::ContinuousData:
    case Role::SpotCheckData:
        return isCount(filter);
    case Role::MostRecentImport:
        return false; // nobody could clear it there
    default:
        return true;
    }
}

} // namespace

AllPatientList::AllPatientList(DataLibrary &library, IOverlays &overlays)
    : PagedListModel(ROLES, PAGING, overlays,
                     [this](int fromIndex, int amount) { return read(fromIndex, amount); }),
      m_library(library)
{}

void AllPatientList::refreshFiltered()
{
    PagedListModel::refresh();
    emit reloaded();
}

void AllPatientList::showPatient(qint64 patientId)
{
    if (reloadWith({patientId}) && selectedIds().empty() && !m_query.filter.isEmpty()) {
        begin({m_query.column, m_query.order, {}});
        reloadWith({patientId});
    }
    emit reloaded();
}

void AllPatientList::beginAnew()
{
    begin({});
    emit reloaded();
}

void AllPatientList::sortBy(int column, int order)
{
    const auto chosen = enumFromQml<AllPatientHeaderColumnEnum::Enum>(column);
    if (!chosen)
        return;
    const auto role = static_cast<PatientColumn>(*chosen);
    ask({role, order == static_cast<int>(Qt::DescendingOrder) ? Qt::DescendingOrder : Qt::AscendingOrder,
         staysFor(role, m_query.filter) ? m_query.filter : QString()});
}

void AllPatientList::setFilter(const QString &text)
{
    const bool isRead = m_query.column != Role::MostRecentImport || isDay(text);
    if (text != m_query.filter)
        ask({m_query.column, m_query.order, isRead ? text : QString()});
}

Page<ListedPatient> AllPatientList::read(int fromIndex, int amount)
{
    const auto page = m_library.patientRepo.pageOfPatients(fromIndex, amount, m_query.column, m_query.order,
                                                           m_query.filter);
    const DateTimeFormatter formatter(m_library.dateTimeFormat());
    return page.map([&formatter](const PatientRow &patient) { return makeRow(patient, formatter); });
}

void AllPatientList::ask(const Query &query)
{
    begin(query);
    refreshFiltered();
}

void AllPatientList::begin(const Query &query)
{
    m_query = query;
    clearRows(); // should the library not be read now, none of them may pass for an answer
    emit queryChanged();
}
