// The patients of the local database.
#pragma once

#include "persistence/Database.h"
#include "persistence/Page.h"

#include <functional>

// What the list of patients is sorted and filtered by. The numbers are those of its columns on screen.
enum class PatientColumn {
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
    explicit PatientRepository(Database &database) : m_database(database) {}

    PatientRow createPatient(PatientRow patient);
    // False when there is no such patient.
    bool updatePatient(qint64 patientId, const std::function<void(PatientRow &)> &change);
    std::optional<PatientRow> getPatient(qint64 patientId);
    std::optional<PatientRow> getPatientByLabel(const QString &label); // the first one; labels may repeat
    qint64 getNumberOfPatients() { return m_database.countItems<PatientRow>(QStringLiteral("1")); }

    // Texts must hold the filter; numbers, dates and times must equal it. A filter that is too short or
    // cannot be read filters nothing.
    Page<PatientRow> pageOfPatients(int fromIndex, int amount, PatientColumn column, Qt::SortOrder sortOrder,
                                    const QString &filter = {});

    // The sessions stay, without a patient.
    void deletePatient(qint64 patientId);

    // Counts and most recent import, from the sessions that the patient has now. To be called in the
    // transaction that gives or takes them.
    void updateSessionFigures(qint64 patientId);

private:
    Database &m_database;
};
