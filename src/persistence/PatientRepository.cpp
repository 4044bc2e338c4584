#include "persistence/PatientRepository.h"

#include "foundation/DateTimeFormatter.h"

namespace {

struct Filter {
    QString condition = QStringLiteral("1");
    QVariantList values{};
};

Filter holds(const QString &column, const QString &text)
{
    QString pattern = text;
    for (const char special : {'\\', '%', '_'})
        pattern.replace(QLatin1Char(special), QLatin1Char('\\') + QString(QLatin1Char(special)));
    return {column + QStringLiteral(R"( LIKE ? ESCAPE '\')"),
            {QString(QLatin1Char('%') + pattern + QLatin1Char('%'))}};
}

Filter equalsNumber(const QString &column, const QString &text)
{
    bool isNumber = false;
    const qint64 number = text.toLongLong(&isNumber);
    return isNumber ? Filter{column + QStringLiteral(" = ?"), {number}} : Filter();
}

std::optional<QDate> readDate(const QString &text, DateFormatEnum format)
{
    return DateTimeFormatter(DateTimeFormat{format}).getDateTimeFromStr(text);
}

// The column holds a time behind the date.
Filter equalsDate(const QString &column, const QString &text)
{
    const std::optional<QDate> date = readDate(text, DateFormatEnum::M_D_YYYY);
    return date ? Filter{QStringLiteral("substr(%1, 1, 10) = ?").arg(column), {date->toString(Qt::ISODate)}}
                : Filter();
}

// A day with a year of two digits, or an instant with one of four.
Filter equalsTime(const QString &column, const QString &text)
{
    if (const std::optional<QDate> day = readDate(text, DateFormatEnum::M_D_YY)) {
        return {QStringLiteral("%1 >= ? AND %1 < ?").arg(column),
                {datetimeMillis(*day, QTime(0, 0)), datetimeMillis(day->addDays(1), QTime(0, 0))}};
    }
    const std::optional<QDate> date =
        readDate(text.section(QLatin1Char(' '), 0, 0), DateFormatEnum::M_D_YYYY);
    const QTime time = QTime::fromString(text.section(QLatin1Char(' '), 1), QStringLiteral("H:m:s"));
    return date && time.isValid() ? Filter{column + QStringLiteral(" = ?"), {datetimeMillis(*date, time)}}
                                  : Filter();
}

struct FilterRule {
    const char *column;
    int minLength; // of a text that filters
    Filter (*read)(const QString &column, const QString &text);
};
// By AllPatientFilterRoleEnum.
constexpr std::array FILTER_RULES = {
    FilterRule{"label", 2, holds},
    FilterRule{"full_name", 2, holds},
    FilterRule{"identification_number", 1, holds},
    FilterRule{"date_of_birth", 1, equalsDate},
    FilterRule{"physician_name", 2, holds},
    FilterRule{"count_continuous_sessions", 1, equalsNumber},
    FilterRule{"count_spotcheck_sessions", 1, equalsNumber},
    FilterRule{"most_recent_import_milliseconds", 1, equalsTime},
};

} // namespace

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

std::optional<PatientVM> PatientRepository::getPatientByLabel(const QString &label)
{
    return m_database.getFirstItem<PatientVM>(QStringLiteral("label = ? ORDER BY patient_id"), {label});
}

Page<PatientVM> PatientRepository::fetchPatientData(int fromIndex, int amount,
                                                    AllPatientFilterRoleEnum filterRole, OrderRole orderRole,
                                                    const QString &filter)
{
    const FilterRule &rule = FILTER_RULES.at(static_cast<size_t>(filterRole));
    const QString column = QLatin1String(rule.column);
    const auto [condition, values] = filter.size() < rule.minLength ? Filter() : rule.read(column, filter);
    const QString order = orderRole == OrderRole::Ascending
                              ? QStringLiteral("%1 COLLATE NOCASE, patient_id")
                              : QStringLiteral("%1 COLLATE NOCASE DESC, patient_id");
    return fetchPage<PatientVM>(m_database, condition, values, order.arg(column), fromIndex, amount);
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
