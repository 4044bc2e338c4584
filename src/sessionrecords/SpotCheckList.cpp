#include "sessionrecords/SpotCheckList.h"

#include "model/shared/ShownLabel.h"
#include "sessionrecords/SpotCheckContent.h"

namespace {

QString orDash(const QString &text)
{
    return text.isEmpty() ? QStringLiteral("-") : text;
}

} // namespace

const ListRole<SpotCheckRow> SpotCheckList::ROLES[] = {
    {ROW_COUNT_ROLE + 1, "kind",
     [](const SpotCheckRow &row) { return QVariant(static_cast<int>(row.entry.type())); }},
    {ROW_COUNT_ROLE + 2, "dateTime",
     [](const SpotCheckRow &row) { return QVariant(row.formatter.UTCfromMillis(row.entry.timeMS())); }},
    {ROW_COUNT_ROLE + 3, "comment",
     [](const SpotCheckRow &row) { return QVariant(row.entry.stored.comment); }},
    {ROW_COUNT_ROLE + 4, "clinicianId",
     [](const SpotCheckRow &row) {
         const auto *check = dynamic_cast<const VitalSignSessionVM *>(row.entry.check.get());
         return check ? QVariant(check->clinicianLabel) : QVariant(); // other kinds have none
     }},
    {ROW_COUNT_ROLE + 5, "patientLabel",
     [](const SpotCheckRow &row) {
         const auto &patient = row.entry.stored.patient;
         return QVariant(orDash(patient ? shownLabel(patient->label) : QString()));
     }},
    {ROW_COUNT_ROLE + 6, "patientName",
     [](const SpotCheckRow &row) {
         const auto &patient = row.entry.stored.patient;
         return QVariant(orDash(patient ? patient->full_name : QString()));
     }},
    {ROW_COUNT_ROLE + 7, "patientId",
     [](const SpotCheckRow &row) {
         const auto &patient = row.entry.stored.patient;
         return QVariant(orDash(patient ? patient->identification_number : QString()));
     }},
    {ROW_COUNT_ROLE + 8, "content", [](const SpotCheckRow &row) { return contentOf(*row.entry.check); }},
};

SpotCheckList::SpotCheckList() : RoleListModel(ROLES) {}

void SpotCheckList::setEntries(const std::vector<SpotCheckEntry> &entries, DateTimeFormat format)
{
    std::vector<SpotCheckRow> rows;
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
