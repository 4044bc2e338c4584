// The patients of the local database.
#pragma once

#include "persistence/Database.h"
#include "persistence/Page.h"

#include <functional>
#include <span>

// What lists of patients are sorted and filtered by.
namespace PatientColumn {
Q_NAMESPACE
enum class Enum {
    Label = 0,
    Name = 1,
    Mrn = 2,
    Dob = 3,
    Doctor = 4,
    ContinuousData = 5,
    SpotCheckData = 6,
    MostRecentImport = 7
};
Q_ENUM_NS(Enum)
using enum Enum;
} // namespace PatientColumn

struct PatientQuery {
    PatientColumn::Enum column = PatientColumn::Label;
    Qt::SortOrder order = Qt::AscendingOrder;
    // For that column. Texts must hold it; numbers, dates and times must equal it. One that is too short or
    // cannot be read filters nothing.
    QString filter{};
};

class PatientRepository {
public:
    explicit PatientRepository(Database &database) : m_database(database) {}

    PatientRow createPatient(PatientRow patient);
    // False when there is no such patient.
    bool updatePatient(qint64 patientId, const std::function<void(PatientRow &)> &change);
    std::optional<PatientRow> getPatient(qint64 patientId);
    // In the order of the ids, without those that are gone.
    std::vector<PatientRow> getPatients(std::span<const qint64> patientIds);
    std::optional<PatientRow> getPatientByLabel(const QString &label); // the first one; labels may repeat
    qint64 getNumberOfPatients() { return m_database.countItems<PatientRow>(QStringLiteral("1")); }

    Page<PatientRow> list(const PatientQuery &query, const PageRequest &wanted = {});

    // The sessions stay, without a patient.
    void deletePatient(qint64 patientId);

    // Counts and most recent import, from the sessions that the patient has now. To be called in the
    // transaction that gives or takes them.
    void updateSessionFigures(qint64 patientId);

private:
    Database &m_database;
};
