// What a report lists of vital-sign checks, total-haemoglobin checks and newborn screenings. Texts are ready
// to print, with "--" for what is missing.
#pragma once

#include "model/shared/SelectedSessions.h"
#include "reports/computation/TrendSection.h"

struct SpotCheckInfo {
    QString patientName;
    QString patientId;
    QString doctorName;
    QString comments;
    qint64 checkTimeMs;
};

struct SpotCheckValue {
    ParamDisplay param;
    QString value;                              // with its unit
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
    struct Gauge {
        ParamDisplay param;
        const GaugeParameter *measured; // of the session
        std::optional<double> value;
    };

    SpotCheckInfo spotCheckInfo;
    std::shared_ptr<const ZorbSpotCheck> session;
    std::optional<SpotCheckValue> zorb{}; // its unit stands apart
    std::vector<SpotCheckValue> values{}; // of the other parameters
    std::vector<Gauge> gauges{};
};

// `session` holds the results of the screening and which stretches of the trends were compared.
struct CCHDCheck {
    // The right hand, the foot, or the difference between them: that has neither a perfusion index nor a
    // trend. The parameters are those of the session; null: it has none.
    struct Location {
        int channelId;
        QString label;
        const Parameter *spo2 = nullptr;
        const Parameter *pi = nullptr;
        const Parameter *spo2Trend = nullptr; // with the places of invalid samples
    };

    SpotCheckInfo spotCheckInfo;
    std::shared_ptr<const CCHDSpotCheck> session;
    QString babyLabel{};
    QString motherLabel{};
    std::vector<Location> locations{};
};

struct SpotCheckReport {
    // By time.
    std::vector<VitalSignCheck> vitalSigns{};
    std::vector<ZorbCheck> zorb{};
    std::vector<CCHDCheck> cchd{};
};
// Nothing without a check of these kinds.
std::optional<SpotCheckReport> spotCheckReport(const SpotChecksByType &sessions);
