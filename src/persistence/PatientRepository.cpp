/*
 * Stores patients and answers sorted, filtered parts of their list. For a list, the rule of the
 * chosen column turns the filter text into an SQL condition with bound values, and names the key
 * to sort by; ids are sorted first, and a callback reads the rows of those shown. The session
 * figures in a patient's row are copies, which updateSessionFigures() counts anew after sessions
 * were given or taken.
 */
#include "persistence/PatientRepository.h"

#include "foundation/DateTimeFormatter.h"
#include "persistence/SortedList.h"

namespace {

// A condition for WHERE, and the values for its question marks in their order. The default is true
// for each row and binds nothing, which makes it the answer for texts that cannot be read.
struct Filter {
    QString condition = QStringLiteral("1");
    QVariantList values{};
};

// In whatever case: LIKE would know that of ASCII letters alone. Turkish has two letters i, and whoever looks
// for a name need not have both on the keyboard.
Filter holds(const QString &column, const QString &text)
{
    // GLOB gives these a meaning, which they lose inside brackets: "5*" becomes *5[**]* and finds
    // a real asterisk.
    const QVector<uint> wildcards{'*', '?', '['};
    const QVector<uint> lettersI{'i', 'I', 0x131, 0x130}; // the last two: ı, İ
    QVector<uint> pattern{'*'};
    for (const uint letter : text.toUcs4()) {
        const uint lower = QChar::toLower(letter);
        const uint upper = QChar::toUpper(letter);
        // Comes before the general case, whose [iI] would miss the Turkish letters: "Li" becomes
        // *[lL][iIıİ]*.
        if (lettersI.contains(letter))
            pattern << '[' << lettersI << ']';
        else if (lower == upper && !wildcards.contains(letter))
            pattern << letter;
        else
            pattern << '[' << lower << upper << ']';
    }
    pattern << '*';
    return {column + QLatin1String(" GLOB ?"), {QString::fromUcs4(pattern.constData(), pattern.size())}};
}

Filter equalsNumber(const QString &column, const QString &text)
{
    bool isNumber = false;
    const qint64 number = text.toLongLong(&isNumber);
    // "12" asks for = 12, while "1x" is no number and leaves the list whole.
    return isNumber ? Filter{column + QStringLiteral(" = ?"), {number}} : Filter();
}

std::optional<QDate> readDate(const QString &text, DateFormatEnum format)
{
    return DateTimeFormatter(DateTimeFormat{format}).readDate(text);
}

// The column holds a time behind the date.
Filter equalsDate(const QString &column, const QString &text)
{
    const std::optional<QDate> date = readDate(text, DateFormatEnum::M_D_YYYY);
    // An ISO date has ten characters, so that many are compared: 5 March 2024 is sought as
    // 2024-03-05.
    return date ? Filter{QStringLiteral("substr(%1, 1, 10) = ?").arg(column), {date->toString(Qt::ISODate)}}
                : Filter();
}

// A day with a year of two digits, or an instant with one of four.
Filter equalsTime(const QString &column, const QString &text)
{
    if (const std::optional<QDate> day = readDate(text, DateFormatEnum::M_D_YY)) {
        // Half open, so that the next midnight belongs to the next day alone. Both %1 become the
        // column, and the two values follow the question marks.
        return {QStringLiteral("%1 >= ? AND %1 < ?").arg(column),
                {datetimeMillis(*day, QTime(0, 0)), datetimeMillis(day->addDays(1), QTime(0, 0))}};
    }
    const std::optional<QDate> date =
        readDate(text.section(QLatin1Char(' '), 0, 0), DateFormatEnum::M_D_YYYY);
    const QTime time = QTime::fromString(text.section(QLatin1Char(' '), 1), QStringLiteral("H:m:s"));
    // A date with a four-digit year but no time behind it gives an invalid time, and filters
    // nothing.
    return date && time.isValid() ? Filter{column + QStringLiteral(" = ?"), {datetimeMillis(*date, time)}}
                                  : Filter();
}

// How one column is filtered and sorted. The column may be any SQL expression, since it is put
// into the statement as it stands; the key serves lists without a filter too.
struct FilterRule {
    const char *column;
    int minLength; // of a text that filters
    Filter (*read)(const QString &column, const QString &text);
    SortKey (*key)(const QVariant &value);
};
// By PatientColumn. Labels are searched as lists show them: with " / " for a line break.
constexpr std::array FILTER_RULES = {
    FilterRule{"replace(label, char(10), ' / ')", 2, holds, SortKeys::lowerCase},
    FilterRule{"full_name", 2, holds, SortKeys::lowerCase},
    FilterRule{"identification_number", 1, holds, SortKeys::lowerCase},
    FilterRule{"date_of_birth", 1, equalsDate, SortKeys::lowerCase},
    FilterRule{"physician_name", 2, holds, SortKeys::lowerCase},
    FilterRule{"count_continuous_sessions", 1, equalsNumber, SortKeys::number},
    FilterRule{"count_spotcheck_sessions", 1, equalsNumber, SortKeys::number},
    FilterRule{"most_recent_import_milliseconds", 1, equalsTime, SortKeys::number},
};

} // namespace

PatientRow PatientRepository::createPatient(PatientRow patient)
{
    m_database.createNewItem(patient);
    return patient;
}

bool PatientRepository::updatePatient(qint64 patientId, const std::function<void(PatientRow &)> &change)
{
    return m_database.updateItem<PatientRow>(patientId, change);
}

std::optional<PatientRow> PatientRepository::getPatient(qint64 patientId)
{
    return m_database.getItemFromPrimaryKey<PatientRow>(patientId);
}

std::vector<PatientRow> PatientRepository::getPatients(std::span<const qint64> patientIds)
{
    return readByIds<PatientRow>(m_database, patientIds);
}

std::optional<PatientRow> PatientRepository::getPatientByLabel(const QString &label)
{
    // Of patients with the same label, the lowest id wins, so that repeated calls agree.
    return m_database.getFirstItem<PatientRow>(QStringLiteral("label = ? ORDER BY patient_id"), {label});
}

Page<PatientRow> PatientRepository::list(const PatientQuery &query, const PageRequest &wanted)
{
    // The enum's value is the index, so the rules must keep the order of PatientColumn. at()
    // throws for a value that has no rule.
    const FilterRule &rule = FILTER_RULES.at(static_cast<size_t>(query.column));
    const QString column = QLatin1String(rule.column);
    // One letter is too short for a name and gives the default filter, while one digit is enough
    // for a count.
    const auto [condition, values] =
        query.filter.size() < rule.minLength ? Filter() : rule.read(column, query.filter);
    const QString found = QStringLiteral("SELECT patient_id, %1 FROM patient WHERE %2 ORDER BY patient_id")
                              .arg(column, condition);
    // Ids and rows come from separate statements, and getPatients() leaves out ids that are gone:
    // a deletion between the two would make the page too short.
    return m_database.readTogether([&, &known = values] {
        return pageOf(sortedIds(m_database.execute(found, known), rule.key, query.order), wanted,
                      [this](std::span<const qint64> shown) { return getPatients(shown); });
    });
}

void PatientRepository::deletePatient(qint64 patientId)
{
    m_database.transaction([&] {
        // Both tables refer to patient, so their rows let go of it before it is deleted. The
        // transaction keeps a failure from leaving sessions detached from a patient who is still
        // there.
        for (const char *sessions : {"continuous_session", "spot_check"}) {
            m_database.execute(QStringLiteral("UPDATE %1 SET patient_id = NULL WHERE patient_id = ?")
                                   .arg(QLatin1String(sessions)),
                               {patientId});
        }
        m_database.deleteRows<PatientRow>(QStringLiteral("patient_id = ?"), {patientId});
    });
}

void PatientRepository::updateSessionFigures(qint64 patientId)
{
    // Counted from scratch, so a repeated call does no harm. IS NOT 1 also counts sessions whose
    // isEmpty is NULL. The imports of both kinds of session are joined: 3 and 5 with 5 and 8 give
    // 3, 5 and 8, of which the latest date counts. Without sessions the counts become 0 and the
    // date NULL.
    m_database.execute(QStringLiteral(R"(
        UPDATE patient SET
            count_continuous_sessions =
                (SELECT count(*) FROM continuous_session AS s
                 WHERE s.patient_id = patient.patient_id AND isEmpty IS NOT 1), -- what can be used
            count_spotcheck_sessions =
                (SELECT count(*) FROM spot_check AS s WHERE s.patient_id = patient.patient_id),
            most_recent_import_milliseconds =
                (SELECT max(import_date_milliseconds) FROM download WHERE import_id IN
                    (SELECT import_id FROM continuous_session AS s WHERE s.patient_id = patient.patient_id
                     UNION SELECT import_id FROM spot_check AS s WHERE s.patient_id = patient.patient_id))
        WHERE patient_id = ?)"),
                       {patientId});
}
