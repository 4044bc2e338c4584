/*
 * Turns a patient's row into the texts for the head of a page, each passed through orDashes().
 */
#include "ui/PatientHeading.h"

#include "model/ShownLabel.h"

PatientHeading headingOf(const PatientRow &patient, const DateTimeFormatter &formatter)
{
    const std::optional<QDate> &birth = patient.date_of_birth;
    // Without a birth date the formatter is not called, and an empty string goes to orDashes()
    // instead.
    return {.label = orDashes(shownLabel(patient.label)),
            .name = orDashes(patient.full_name),
            .id = orDashes(patient.identification_number),
            .doctor = orDashes(patient.physician_name),
            .dateOfBirth = orDashes(birth ? formatter.formatDateOfBirth(*birth) : QString())};
}
