/*
 * Holds a patient's details while they are typed and picked, and works them back into a record.
 * edit() fills the entries from a patient and remembers him in m_known; getPatientInfo() later
 * compares the entries with him and changes only what differs. Month, day and year are chosen one
 * at a time, and the lists offered for them follow what is chosen so far.
 */
#include "patients/AddOrEditPatientViewModel.h"

#include "patients/NotAvailable.h"

namespace {

constexpr int FIRST_YEAR = 1920;

// A library may hold what lists show for an absent text.
QString shownText(const QString &stored)
{
    return stored == NOT_AVAILABLE ? QString() : stored;
}

QStringList numbers(int first, int last)
{
    QStringList texts;
    // Runs either way and leaves the last number to the return: 3 to 1 gives 3, 2, 1, and 1 to 1
    // gives just 1.
    for (int number = first; number != last; number += first < last ? 1 : -1)
        texts += QString::number(number);
    return texts << QString::number(last);
}

} // namespace

const std::array<AddOrEditPatientViewModel::TextField, 4> AddOrEditPatientViewModel::TEXT_FIELDS = {{
    {&PatientVM::label, &AddOrEditPatientViewModel::m_label},
    {&PatientVM::full_name, &AddOrEditPatientViewModel::m_fullName},
    {&PatientVM::identification_number, &AddOrEditPatientViewModel::m_mrn},
    {&PatientVM::physician_name, &AddOrEditPatientViewModel::m_doctor},
}};

void AddOrEditPatientViewModel::edit(const PatientVM &patient, QDate today)
{
    m_known = patient;
    for (const auto &[stored, entered] : TEXT_FIELDS)
        this->*entered = shownText(patient.*stored);
    m_dateOfBirth = patient.date_of_birth;
    m_month = m_dateOfBirth ? m_dateOfBirth->month() : -1;
    m_day = m_dateOfBirth ? m_dateOfBirth->day() : -1;
    m_year = m_dateOfBirth ? m_dateOfBirth->year() : -1;
    m_today = today;
    emit todayChanged();
    emit patientChanged();
    emit dateOfBirthChanged();
}

PatientVM AddOrEditPatientViewModel::getPatientInfo(PatientVM patient) const
{
    for (const auto &[stored, entered] : TEXT_FIELDS) {
        // Compared as shown, so a stored n/a whose entry stayed empty is not overwritten.
        if (this->*entered == shownText(m_known.*stored))
            continue;
        const QString text = (this->*entered).trimmed();
        patient.*stored = text.isEmpty() ? QString() : text;
    }
    if (m_dateOfBirth != m_known.date_of_birth)
        patient.date_of_birth = m_dateOfBirth;
    return patient;
}

void AddOrEditPatientViewModel::setDatePart(int &part, int value)
{
    part = value;
    // A date that does not exist, or a month that is not offered, leaves the former date.
    if (const QDate date = chosenDate(m_day); date.isValid() && m_month <= lastMonth())
        m_dateOfBirth = date;
    emit dateOfBirthChanged();
}

QDate AddOrEditPatientViewModel::chosenDate(int day) const
{
    return m_year > 0 ? QDate(m_year, m_month, day) : QDate(); // Qt knows the year -1
}

QStringList AddOrEditPatientViewModel::monthModel() const
{
    return numbers(1, lastMonth());
}

QStringList AddOrEditPatientViewModel::dayModel() const
{
    // The first exists in every month, so the day chosen so far cannot spoil the count: February
    // 2024 gives 29 days.
    const QDate month = chosenDate(1);
    return numbers(1, month.isValid() ? month.daysInMonth() : 30);
}

QStringList AddOrEditPatientViewModel::yearModel() const
{
    const int stored = m_known.date_of_birth ? m_known.date_of_birth->year() : FIRST_YEAR;
    // Newest first. Somebody born in 1915 stretches the list below 1920, so that his year is
    // offered too.
    return numbers(m_today.year(), std::min(FIRST_YEAR, stored));
}
