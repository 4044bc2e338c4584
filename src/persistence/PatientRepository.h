// The patients of the local database.
#pragma once

#include "persistence/Database.h"
#include "persistence/Page.h"

#include <functional>

// What the list of patients is sorted and filtered by. The numbers are those of its columns on screen.
enum class AllPatientFilterRoleEnum {
    Label = 0,
    Name = 1,
    Mrn = 2,
    Dob = 3,
    Doctor = 4,
    ContinuousData = 5,
    SpotCheckData = 6,
    MostRecentImport = 7
};

class PatientRepository {
public:
    explicit PatientRepository(DatabaseManager &database) : m_database(database) {}

    PatientVM createPatient(PatientVM patient);
    // False when there is no such patient.
    bool updatePatient(qint64 patientId, const std::function<void(PatientVM &)> &change);
    std::optional<PatientVM> getPatient(qint64 patientId);
    std::optional<PatientVM> getPatientByLabel(const QString &label); // the first one; labels may repeat
    qint64 getNumberOfPatients() { return m_database.countItems<PatientVM>(QStringLiteral("1")); }

    // Texts must hold the filter; numbers, dates and times must equal it. A filter that is too short or
    // cannot be read filters nothing.
    Page<PatientVM> fetchPatientData(int fromIndex, int amount, AllPatientFilterRoleEnum filterRole,
                                     OrderRole orderRole, const QString &filter = {});

    // The sessions stay, without a patient.
    void deletePatient(qint64 patientId);

    // Counts and most recent import, from the sessions that the patient has now. To be called in the
    // transaction that gives or takes them.
    void updateSessionFigures(qint64 patientId);

private:
    DatabaseManager &m_database;
};
