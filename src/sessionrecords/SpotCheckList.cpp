/*
 * Keeps the spot checks as rows and turns their fields into the values that QML reads by role. The
 * role functions receive nothing but the row, so each row carries a formatter beside its entry.
 * New entries replace all rows at once, while a new comment or patient changes a copy of one row,
 * which is put back together with the list of roles that it touches.
 */
#include "sessionrecords/SpotCheckList.h"

#include "model/shared/ShownLabel.h"
#include "sessionrecords/SpotCheckContent.h"

namespace {

constexpr int KIND_ROLE = ROW_COUNT_ROLE + 1;
// KIND_ROLE + 1 to + 3 are taken by the date, the content and the clinician. Another role among
// them must raise this offset, or two roles get the same id.
constexpr int COMMENT_ROLE = KIND_ROLE + 4;
// The four patient roles must stay consecutive, since setPatient() reports them as this one and
// the next three.
constexpr int HAS_PATIENT_ROLE = COMMENT_ROLE + 1; // and those after it

// A check without a patient and a patient whose field is empty both show a dash. `text` is a plain
// function pointer, so the lambdas given to it cannot capture anything.
QVariant ofPatient(const SpotCheckRow &row, QString (*text)(const PatientVM &))
{
    const std::optional<PatientVM> &patient = row.entry.stored.patient;
    const QString shown = patient ? text(*patient) : QString();
    return shown.isEmpty() ? QStringLiteral("-") : shown;
}

} // namespace

const ListRole<SpotCheckRow> SpotCheckList::ROLES[] = {
    {KIND_ROLE, "kind", [](const SpotCheckRow &row) { return QVariant(static_cast<int>(row.entry.type())); }},
    {KIND_ROLE + 1, "dateTime",
     [](const SpotCheckRow &row) { return QVariant(row.formatter.UTCfromMillis(row.entry.timeMS())); }},
    {KIND_ROLE + 2, "content", [](const SpotCheckRow &row) { return contentOf(*row.entry.check); }},
    {KIND_ROLE + 3, "clinicianId",
     [](const SpotCheckRow &row) {
         // The label is a member of this kind of check alone, hence the cast. The fallback is an
         // empty text, not the dash of the patient fields.
         const auto *check = dynamic_cast<const VitalSignSessionVM *>(row.entry.check.get());
         return QVariant(check ? check->clinicianLabel : QString()); // other kinds have none
     }},
    {COMMENT_ROLE, "comment", [](const SpotCheckRow &row) { return QVariant(row.entry.stored.comment); }},
    {HAS_PATIENT_ROLE, "hasPatient",
     [](const SpotCheckRow &row) { return QVariant(row.entry.stored.patient.has_value()); }},
    {HAS_PATIENT_ROLE + 1, "patientLabel",
     [](const SpotCheckRow &row) {
         return ofPatient(row, [](const auto &who) { return shownLabel(who.label); });
     }},
    {HAS_PATIENT_ROLE + 2, "patientName",
     [](const SpotCheckRow &row) { return ofPatient(row, [](const auto &who) { return who.full_name; }); }},
    {HAS_PATIENT_ROLE + 3, "patientId",
     [](const SpotCheckRow &row) {
         return ofPatient(row, [](const auto &who) { return who.identification_number; });
     }},
};

SpotCheckList::SpotCheckList() : RoleListModel(ROLES) {}

void SpotCheckList::setEntries(const std::vector<SpotCheckEntry> &entries, DateTimeFormat format)
{
    std::vector<SpotCheckRow> rows;
    // The format is fixed in each row here, so another format shows only after the entries are set
    // again.
    for (const SpotCheckEntry &entry : entries)
        rows.push_back({entry, DateTimeFormatter(format)});
    setRows(std::move(rows));
}

std::vector<SpotCheckEntry> SpotCheckList::entries() const
{
    std::vector<SpotCheckEntry> entries;
    for (const SpotCheckRow &row : rows())
        entries.push_back(row.entry);
    return entries;
}

void SpotCheckList::setComment(int row, const QString &comment)
{
    // The change is made on a copy, so that it reaches the model through replaceRow() with its
    // role. at() throws when there is no such row.
    SpotCheckRow changed = rows().at(row);
    changed.entry.stored.comment = comment;
    replaceRow(row, std::move(changed), {COMMENT_ROLE});
}

void SpotCheckList::setPatient(int row, const std::optional<PatientVM> &patient)
{
    SpotCheckRow changed = rows().at(row);
    changed.entry.stored.patient = patient;
    // The id is stored beside the patient, and both must change together: without a patient the id
    // is cleared too.
    changed.entry.stored.patient_id = patient ? std::optional(patient->patient_id) : std::nullopt;
    replaceRow(row, std::move(changed),
               {HAS_PATIENT_ROLE, HAS_PATIENT_ROLE + 1, HAS_PATIENT_ROLE + 2, HAS_PATIENT_ROLE + 3});
}
