// A patient as the lists of this room show him.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "foundation/RoleListModel.h"
#include "persistence/Rows.h"

struct ListedPatient {
    qint64 id;
    QString storedLabel; // as a monitor recorded it
    // These are ready to be shown.
    QString label;
    QString name;
    QString identificationNumber;
    QString dateOfBirth;
    QString doctor;
    qint64 continuousSessions;
    qint64 spotChecks;
    QString mostRecentImport;
};

inline constexpr ListRole<ListedPatient> PATIENT_ROLES[] = {
    role<&ListedPatient::label>("label"),
    role<&ListedPatient::name>("name"),
    role<&ListedPatient::identificationNumber>("identificationNumber"),
    role<&ListedPatient::dateOfBirth>("dateOfBirth"),
    role<&ListedPatient::doctor>("doctor"),
    role<&ListedPatient::continuousSessions>("continuousSessions"),
    role<&ListedPatient::spotChecks>("spotChecks"),
    role<&ListedPatient::mostRecentImport>("mostRecentImport"),
};

ListedPatient listedPatient(const PatientRow &patient, const DateTimeFormatter &formatter);
