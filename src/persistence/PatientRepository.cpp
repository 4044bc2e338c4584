#include "persistence/PatientRepository.h"

PatientVM PatientRepository::createPatient(PatientVM patient)
{
    m_database.createNewItem(patient);
    return patient;
}

bool PatientRepository::updatePatient(qint64 patientId, const std::function<void(PatientVM &)> &change)
{
    return m_database.updateItem<PatientVM>(patientId, change);
}

std::optional<PatientVM> PatientRepository::getPatient(qint64 patientId)
{
    return m_database.getItemFromPrimaryKey<PatientVM>(patientId);
}

void PatientRepository::deletePatient(qint64 patientId)
{
    m_database.transaction([&] {
        for (const char *sessions : {"continuous_session", "spot_check"}) {
            m_database.execute(QStringLiteral("UPDATE %1 SET patient_id = NULL WHERE patient_id = ?")
                                   .arg(QLatin1String(sessions)),
                               {patientId});
        }
        m_database.deleteRows<PatientVM>(QStringLiteral("patient_id = ?"), {patientId});
    });
}

void PatientRepository::updateSessionFigures(qint64 patientId)
{
    m_database.execute(QStringLiteral(R"(
        UPDATE patient SET
            count_continuous_sessions =
                (SELECT count(*) FROM continuous_session AS s WHERE s.patient_id = patient.patient_id),
            count_spotcheck_sessions =
                (SELECT count(*) FROM spot_check AS s WHERE s.patient_id = patient.patient_id),
            most_recent_import_milliseconds =
                (SELECT max(import_date_milliseconds) FROM download WHERE import_id IN
                    (SELECT import_id FROM continuous_session AS s WHERE s.patient_id = patient.patient_id
                     UNION SELECT import_id FROM spot_check AS s WHERE s.patient_id = patient.patient_id))
        WHERE patient_id = ?)"),
                       {patientId});
}
