/*
 * Offers the chosen spot checks to QML as rows whose roles are computed from the entry each time
 * they are asked for. Changes go one way: a setter copies the row, alters the copy and puts it
 * back through replaceRow, naming the roles that the change touches.
 */
#include "spotchecks/SpotCheckList.h"

#include "model/ShownLabel.h"
#include "spotchecks/SpotCheckContent.h"

namespace {

QVariant ofPatient(const ListedSpotCheck &row, QString (*text)(const PatientRow &))
{
    const std::optional<PatientRow> &patient = row.entry.stored.patient;
    // A missing patient and an empty text end up the same, as a dash.
    const QString shown = patient ? text(*patient) : QString();
    return shown.isEmpty() ? QStringLiteral("-") : shown;
}

} // namespace

const ListRole<ListedSpotCheck> SpotCheckList::ROLES[] = {
    {"kind", [](const ListedSpotCheck &row) { return QVariant(static_cast<int>(row.entry.type())); }},
    {"dateTime",
     [](const ListedSpotCheck &row) { return QVariant(row.formatter.fromDeviceMillis(row.entry.timeMs())); }},
    {"content", [](const ListedSpotCheck &row) { return contentOf(*row.entry.check); }},
    {"clinicianId",
     [](const ListedSpotCheck &row) {
         const auto *check = dynamic_cast<const VitalSignSpotCheck *>(row.entry.check.get());
         return QVariant(check ? check->clinicianLabel : QString()); // other kinds have none
     }},
    {"comment", [](const ListedSpotCheck &row) { return QVariant(row.entry.comment.text); }},
    {"hasPatient", [](const ListedSpotCheck &row) { return QVariant(row.entry.stored.patient.has_value()); }},
    {"patientLabel",
     [](const ListedSpotCheck &row) {
         // The lambda has to stay without captures, or it would not convert to the function
         // pointer that ofPatient takes.
         return ofPatient(row, [](const auto &who) { return shownLabel(who.label); });
     }},
    {"patientName",
     [](const ListedSpotCheck &row) {
         return ofPatient(row, [](const auto &who) { return who.full_name; });
     }},
    {"patientId",
     [](const ListedSpotCheck &row) {
         return ofPatient(row, [](const auto &who) { return who.identification_number; });
     }},
};

SpotCheckList::SpotCheckList() : RoleListModel(ROLES) {}

void SpotCheckList::setEntries(const std::vector<SpotCheckEntry> &entries, DateTimeFormat format)
{
    std::vector<ListedSpotCheck> rows;
    rows.reserve(entries.size());
    for (const SpotCheckEntry &entry : entries)
        rows.push_back({entry, DateTimeFormatter(format)});
    setRows(std::move(rows));
}

std::vector<SpotCheckEntry> SpotCheckList::entries() const
{
    std::vector<SpotCheckEntry> entries;
    for (const ListedSpotCheck &row : rows())
        entries.push_back(row.entry);
    return entries;
}

void SpotCheckList::setComment(int row, const EditedComment &comment)
{
    ListedSpotCheck changed = rows().at(row);
    changed.entry.comment = comment;
    replaceRow(row, std::move(changed), {"comment"});
}

void SpotCheckList::setPatient(int row, const std::optional<PatientRow> &patient)
{
    ListedSpotCheck changed = rows().at(row);
    changed.entry.stored.patient = patient;
    // The id changes together with the patient, since the view model finds a patient's rows by
    // patient_id and counts patients by the record.
    changed.entry.stored.patient_id = patient ? std::optional(patient->patient_id) : std::nullopt;
    // These names have to match those in ROLES; a role left out here would not be announced as
    // changed.
    replaceRow(row, std::move(changed), {"hasPatient", "patientLabel", "patientName", "patientId"});
}
