/*
 * Turns a stored patient into the texts that lists show, with n/a wherever one is empty. The
 * stored label is passed along unaltered beside the shown one.
 */
#include "patients/ListedPatient.h"

#include "model/ShownLabel.h"
#include "patients/NotAvailable.h"

ListedPatient listedPatient(const PatientRow &patient, const DateTimeFormatter &formatter)
{
    const std::optional<QDate> &born = patient.date_of_birth;
    // An absent import time and one of 0 are treated alike: both show n/a.
    const qint64 imported = patient.most_recent_import_milliseconds.value_or(0);
    return {.id = patient.patient_id,
            .storedLabel = patient.label,
            .label = orNotAvailable(shownLabel(patient.label)),
            .name = orNotAvailable(patient.full_name),
            .identificationNumber = orNotAvailable(patient.identification_number),
            .dateOfBirth = orNotAvailable(born ? formatter.formatDateOfBirth(*born) : QString()),
            .doctor = orNotAvailable(patient.physician_name),
            .continuousSessions = patient.count_continuous_sessions,
            .spotChecks = patient.count_spotcheck_sessions,
            .mostRecentImport = orNotAvailable(imported ? formatter.fromMillis(imported) : QString())};
}
