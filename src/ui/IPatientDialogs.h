// What screens let the user do with patients: each call shows its form, list or question and then stores what
// was chosen. `done` follows what was stored; after a Cancel nothing does.
#pragma once

#include "ui/ViewEnums.h"

#include <functional>
#include <vector>

struct SessionIds {
    TrendSessionType::Enum type;
    std::vector<qint64> ids;
};

class IPatientDialogs {
public:
    virtual ~IPatientDialogs() = default;

    virtual void createPatient(std::function<void(qint64 patientId)> done) = 0;
    virtual void editPatient(qint64 patientId, std::function<void()> done) = 0;
    virtual void deletePatients(std::vector<qint64> patientIds, std::function<void()> done) = 0;

    // With a patient whom the user picks, or makes.
    virtual void associateSessions(SessionIds sessions, std::function<void()> done) = 0;
    virtual void unassociateSessions(SessionIds sessions, std::function<void()> done,
                                     const QString &title = QStringLiteral("Un-associate data")) = 0;
};
