// What a report lists of vital-sign checks, total-haemoglobin checks and newborn screenings.
#pragma once

#include "model/SelectedSessions.h"
#include "reports/computation/TrendSection.h"

struct SpotCheckInfo { // empty texts: nobody gave them
    QString patientName;
    QString patientId;
    QString doctorName;
    QString comments;
    qint64 checkTimeMs;
};

struct SpotCheckValue {
    ParamDisplay param;
    QString value;                              // with its unit; "--" when it was not measured
    EwsRiskEnum ewsRisk = EwsRiskEnum::UNKNOWN; // of an early-warning score, which has its colour
};

struct VitalSignCheck {
    struct Channel {
        int id;
        QString label;
        std::vector<SpotCheckValue> values{}; // systolic and diastolic pressure as one
    };

    SpotCheckInfo spotCheckInfo;
    QString clinicianId;
    std::vector<Channel> channels{}; // as the check orders them
};

// `session` holds all that the device tells besides: demographics, exceptions, limits of agreement.
struct ZorbCheck {
    SpotCheckInfo spotCheckInfo;
    std::shared_ptr<const ZorbSpotCheck> session;
    std::optional<SpotCheckValue> zorb{};         // its unit stands apart
    std::vector<SpotCheckValue> values{};         // of the other parameters
    std::vector<const GaugeParameter *> gauges{}; // of the session
};

struct CCHDCheck {
    SpotCheckInfo spotCheckInfo;
    std::shared_ptr<const CCHDSpotCheck> session; // all that was found
};

struct SpotCheckReport {
    // By time.
    std::vector<VitalSignCheck> vitalSigns{};
    std::vector<ZorbCheck> zorb{};
    std::vector<CCHDCheck> cchd{};
};
// Nothing without a check of these kinds.
std::optional<SpotCheckReport> spotCheckReport(const SpotChecksByType &sessions);
