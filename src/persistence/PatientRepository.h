// The patients of the local database.
#pragma once

#include "persistence/Database.h"

#include <functional>

class PatientRepository {
public:
    explicit PatientRepository(DatabaseManager &database) : m_database(database) {}

    PatientVM createPatient(PatientVM patient);
    // False when there is no such patient.
    bool updatePatient(qint64 patientId, const std::function<void(PatientVM &)> &change);
    std::optional<PatientVM> getPatient(qint64 patientId);
    // The sessions stay, without a patient.
    void deletePatient(qint64 patientId);

    // Counts and most recent import, from the sessions that the patient has now. To be called in the
    // transaction that gives or takes them.
    void updateSessionFigures(qint64 patientId);

private:
    DatabaseManager &m_database;
};
