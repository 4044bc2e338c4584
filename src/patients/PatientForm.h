// What the user enters about a patient, new or known. The form of PatientDialogs shows it.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "persistence/Rows.h"

#include <QObject>
#include <QStringList>

class PatientForm : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString patientLabel MEMBER m_label NOTIFY patientChanged)
    Q_PROPERTY(QString patientFullName MEMBER m_fullName NOTIFY patientChanged)
    Q_PROPERTY(QString patientMRN MEMBER m_mrn NOTIFY patientChanged)
    Q_PROPERTY(QString doctor MEMBER m_doctor NOTIFY patientChanged)

    // The date of birth, each -1 until it is known, and while there is no such month or day to choose.
    Q_PROPERTY(int month READ month WRITE setMonth NOTIFY dateOfBirthChanged)
    Q_PROPERTY(int day READ day WRITE setDay NOTIFY dateOfBirthChanged)
    Q_PROPERTY(int year READ year WRITE setYear NOTIFY dateOfBirthChanged)
    // What there is to choose from.
    Q_PROPERTY(QStringList monthModel READ monthModel NOTIFY dateOfBirthChanged)
    Q_PROPERTY(QStringList dayModel READ dayModel NOTIFY dateOfBirthChanged)
    Q_PROPERTY(QStringList yearModel READ yearModel NOTIFY todayChanged)

public:
    // Begins anew with what is stored of the patient.
    void edit(const PatientRow &patient, QDate today = QDate::currentDate());
    // `patient` with what the user changed. The rest is left as it is, so that nobody's change is undone.
    PatientRow enteredPatient(PatientRow patient) const;
    // Goes on with what somebody else has stored since, and names what the user would replace of it.
    QStringList takeOver(const PatientRow &stored, const DateTimeFormatter &formatter);

    int month() const { return m_month <= lastMonth() ? m_month : -1; }
    int day() const { return m_day <= lastDay() ? m_day : -1; }
    int year() const { return m_year; }
    void setMonth(int month) { setDatePart(m_month, month); }
    void setDay(int day) { setDatePart(m_day, day); }
    void setYear(int year) { setDatePart(m_year, year); }
    QStringList monthModel() const;
    QStringList dayModel() const;
    QStringList yearModel() const;

public slots:
    bool isComplete() const { return !m_label.trimmed().isEmpty(); }
    bool isDateOfBirthIncomplete() const; // but not empty

signals:
    void patientChanged();
    void dateOfBirthChanged();
    void todayChanged();

private:
    struct TextField {
        const char *caption;
        QString PatientRow::*stored;
        QString PatientForm::*entered;
    };
    static const std::array<TextField, 4> TEXT_FIELDS;

    void setDatePart(int &part, int value);
    void showDateOfBirth(const PatientRow &patient);
    int lastMonth() const { return m_year == m_today.year() ? m_today.month() : 12; }
    int lastDay() const;

    PatientRow m_known;
    QString m_label;
    QString m_fullName;
    QString m_mrn;
    QString m_doctor;
    int m_month = -1;
    int m_day = -1;
    int m_year = -1;
    QDate m_today;
};
