/*
 * Holds what is entered about one patient and merges it with what the library stores. edit() fills
 * the fields and remembers the patient in m_known; enteredPatient() then alters a record only
 * where an entry differs from that one. takeOver() is for a record that was changed meanwhile: it
 * brings in the changes that do not clash with the user's and names those that do. It has to run
 * before enteredPatient() is given the newer record, as it also replaces m_known.
 */
#include "patients/PatientForm.h"

#include "model/ShownLabel.h"
#include "patients/NotAvailable.h"

namespace {

constexpr int FIRST_YEAR = 1920;

// A library may hold what lists show for an absent text.
QString shownText(const QString &stored)
{
    return stored == NOT_AVAILABLE ? QString() : shownLabel(stored);
}

QStringList numbers(int first, int last)
{
    QStringList texts;
    for (int number = first; number != last; number += first < last ? 1 : -1)
        texts += QString::number(number);
    return texts << QString::number(last);
}

} // namespace

const std::array<PatientForm::TextField, 4> PatientForm::TEXT_FIELDS = {{
    {"LABEL", &PatientRow::label, &PatientForm::m_label},
    {"FULL NAME", &PatientRow::full_name, &PatientForm::m_fullName},
    {"ID", &PatientRow::identification_number, &PatientForm::m_mrn},
    {"DOCTOR", &PatientRow::physician_name, &PatientForm::m_doctor},
}};

void PatientForm::edit(const PatientRow &patient, QDate today)
{
    m_known = patient;
    for (const auto &[caption, stored, entered] : TEXT_FIELDS)
        this->*entered = shownText(patient.*stored);
    showDateOfBirth(patient);
    m_today = today;
    emit todayChanged();
    emit patientChanged();
    emit dateOfBirthChanged();
}

PatientRow PatientForm::enteredPatient(PatientRow patient) const
{
    for (const auto &[caption, stored, entered] : TEXT_FIELDS) {
        // A stored n/a is shown as empty, and stays as it is while the field is left empty.
        if (this->*entered == shownText(m_known.*stored))
            continue;
        const QString text = storedLabel((this->*entered).trimmed(), m_known.*stored);
        // An entry that was cleared is passed on as a null text.
        patient.*stored = text.isEmpty() ? QString() : text;
    }
    // What is stored stays until all three are chosen. Qt knows the year -1.
    const QDate born(m_year, month(), day());
    if (m_year > 0 && born.isValid() && born != m_known.date_of_birth)
        patient.date_of_birth = born;
    return patient;
}

QStringList PatientForm::takeOver(const PatientRow &stored, const DateTimeFormatter &formatter)
{
    // Must precede the exchange, because entries are told apart by comparing them with the former
    // m_known.
    const PatientRow mine = enteredPatient(m_known);
    const PatientRow former = std::exchange(m_known, stored);
    QStringList replaced;
    const auto meet = [&](auto column, const char *caption, const QString &text, const auto &show) {
        // Say the doctor was A and is B now: an untouched field takes over B, an entered C is
        // reported as DOCTOR: B, and an entered B needs nothing.
        if (stored.*column == former.*column)
            return;
        if (mine.*column == former.*column)
            show();
        else if (mine.*column != stored.*column)
            replaced += QStringLiteral("%1: %2").arg(QLatin1String(caption), orDashes(text));
    };
    for (const auto &[caption, column, entered] : TEXT_FIELDS) {
        const QString text = shownText(stored.*column);
        meet(column, caption, text, [&, entered = entered] { this->*entered = text; });
    }
    const std::optional<QDate> &born = stored.date_of_birth;
    meet(&PatientRow::date_of_birth, "DOB", born ? formatter.formatDateOfBirth(*born) : QString(),
         [&] { showDateOfBirth(stored); });
    emit patientChanged();
    emit dateOfBirthChanged();
    return replaced;
}

void PatientForm::showDateOfBirth(const PatientRow &patient)
{
    const std::optional<QDate> &born = patient.date_of_birth;
    m_month = born ? born->month() : -1;
    m_day = born ? born->day() : -1;
    m_year = born ? born->year() : -1;
}

void PatientForm::setDatePart(int &part, int value)
{
    // The parts are kept as chosen, even if they form no date yet; enteredPatient() puts them
    // together.
    part = value;
    emit dateOfBirthChanged();
}

bool PatientForm::isDateOfBirthIncomplete() const
{
    // Each comparison counts as 0 or 1. None and all three both pass as complete: no date, or a
    // whole one.
    const int chosen = (month() > 0) + (day() > 0) + (m_year > 0);
    return chosen == 1 || chosen == 2;
}

int PatientForm::lastDay() const
{
    if (month() < 0)
        return 31;
    // February is given 29 days until a year such as 2023 cuts it to 28.
    const int year = m_year > 0 ? m_year : 2000; // it may turn out to be a leap year
    return QDate(year, month(), 1).daysInMonth();
}

QStringList PatientForm::monthModel() const
{
    return numbers(1, lastMonth());
}

QStringList PatientForm::dayModel() const
{
    return numbers(1, lastDay());
}

QStringList PatientForm::yearModel() const
{
    // A stored year before 1920, such as 1915, lengthens the list down to it.
    const int stored = m_known.date_of_birth ? m_known.date_of_birth->year() : FIRST_YEAR;
    return numbers(m_today.year(), std::min(FIRST_YEAR, stored));
}
