// A patient as the head of a page names him.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "persistence/Rows.h"

#include <QObject>

struct PatientHeading {
    Q_GADGET
    Q_PROPERTY(QString label MEMBER label CONSTANT)
    Q_PROPERTY(QString name MEMBER name CONSTANT)
    Q_PROPERTY(QString id MEMBER id CONSTANT)
    Q_PROPERTY(QString doctor MEMBER doctor CONSTANT)
    Q_PROPERTY(QString dateOfBirth MEMBER dateOfBirth CONSTANT)

public:
    QString label{};
    QString name{};
    QString id{}; // as the hospital knows it
    QString doctor{};
    QString dateOfBirth{};
};
Q_DECLARE_METATYPE(PatientHeading)

// Dashes stand for what he lacks: for everything, when it is nobody.
PatientHeading headingOf(const PatientRow &patient, const DateTimeFormatter &formatter);
