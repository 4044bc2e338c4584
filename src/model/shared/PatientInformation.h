// What forms, headers and reports say of a patient. Without an id the patient is not stored yet, or there is
// none.
#pragma once

#include "persistence/Rows.h"

struct PatientInformation {
    std::optional<qint64> patientId;
    QString patientFullName;
    QString patientLabel;
    QString patientMRN;
    std::optional<QDate> patientDOB;
    QString doctor;

    void writeTo(PatientVM &row) const // all but the id
    {
        row.full_name = patientFullName;
        row.label = patientLabel;
        row.identification_number = patientMRN;
        row.date_of_birth = patientDOB;
        row.physician_name = doctor;
    }
};

inline PatientInformation patientInformation(const PatientVM &row)
{
    return {row.patient_id,    row.full_name,     row.label, row.identification_number,
            row.date_of_birth, row.physician_name};
}
