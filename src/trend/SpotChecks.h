// Spot checks: short measurements that a device keeps beside its trend. The parser of session records fills
// them; their screens, the spot-check report and the import read them.
#pragma once

#include "trend/OrderedMap.h"
#include "trend/Parameter.h"
#include "trend/Statistics.h"
#include "trend/catalogue/SpotCheckItems.h"
#include "trend/catalogue/VitalSignPairs.h"

#include <map>

// The same for all records of one kind that one channel of the device wrote.
struct SpotCheckKey {
    quint32 eventInfoType = 0;
    quint32 tavrekKey = 0; // the device's channel key
    quint8 payloadVersion = 0;

    bool operator==(const SpotCheckKey &) const = default;
};

struct SpotCheckHeader {
    SpotCheckKey key;
    qint64 timeStamp = 0; // in ms; the time of the check and its name among the checks of its kind
    QString label;        // all lines; which of them names the patient depends on the kind
    // Recognises what a device recorded in each download, whatever its clock said. Absent where its serial
    // number is unknown: another device may have recorded the same.
    std::optional<qint64> record{};
};

struct SpotCheckParamKey {
    int paramId;
    int unitCode = 0; // vital signs only: they can hold one parameter in two units

    bool operator==(const SpotCheckParamKey &) const = default;
};

struct SpotCheckChannel {
    int id;
    QString dataLabel;
    int orderIndex;
    OrderedMap<SpotCheckParamKey, Parameter> params;

    const Parameter *findParam(int paramId) const; // in whichever unit comes first
};

struct SpotCheck {
    virtual ~SpotCheck() = default;

    SpotCheckHeader header;
    QString patientLabel; // empty: the device recorded none
    OrderedMap<int, SpotCheckChannel> channels;

    const Parameter *findParam(int channelId, int paramId) const;
};

// Total haemoglobin, with other values of the Tandel channel.
struct ZorbSpotCheck : SpotCheck {
    int duration = 0;                                          // in seconds
    std::optional<std::vector<DemographicEnum>> demographic{}; // absent: the device sent none
    std::optional<GenderEnum> gender;
    std::vector<ZorbScoreCardExceptionEnum> scoreCardExceptions;

    // Limits of agreement: how far the Zorb value may be off, and the range in which it was validated.
    struct LimitsOfAgreement {
        std::optional<double> lowerOffset;
        std::optional<double> upperOffset;
        std::optional<double> lowerRange;
        std::optional<double> upperRange;
    };
    LimitsOfAgreement loa;
    bool loaIncluded = false;
    bool showLoaToggle = true;
    bool showLoaTicks = true;

    qint64 startDateMs() const { return endDateMs() - duration * qint64(1000); }
    qint64 endDateMs() const { return header.timeStamp; }
    std::optional<bool> has(DemographicEnum fact) const; // absent: the device does not tell
};

// Newborn screening for heart defects: right hand against foot.
struct CCHDSpotCheck : SpotCheck {
    struct ScreenResult {
        CCHDScreenResultEnum result;
        QString label; // with the threshold of this check
    };
    std::vector<ScreenResult> screenResult;
    QString motherLabel; // empty: the device recorded none

    int settingMaximumSpo2Diff = 0;
    int settingMinimumSpo2Threshold = 0;
    int settingPositiveSpo2Threshold = 0;
    double settingMinimumPiThreshold = 0;
    quint64 sensorEpromId = 0;

    int sampleCount = 0; // of each of the two trends
    // The stretch of each trend that was compared; in samples.
    int preductalCorrelationOffset = 0;
    int preductalCorrelationWindowSize = 0;
    int postductalCorrelationOffset = 0;
    int postductalCorrelationWindowSize = 0;

    bool isPassingCriteria() const;
    QString verdict() const; // on whether they are met
};

// One value each of several channels, measured or entered on the device.
struct VitalSignSpotCheck : SpotCheck {
    QString clinicianLabel = QStringLiteral("--"); // so shown when the device recorded none
};

// Zazudav: ten minutes of oxygen saturation against a target band that the device sets minute by minute. The
// band runs straight from the target of one minute to the next. Its times count from the start of the check.
struct ZazudavSpotCheck : SpotCheck {
    struct ParamTarget {
        qint64 targetStartTimeMs;
        double targetMin;
        double targetMax;
        int timeOutOfRangeSec = 0;
    };
    struct SlopeCalculation {
        double minTargetStartVal;
        double minTargetSlope; // per millisecond
        double maxTargetStartVal;
        double maxTargetSlope;

        bool isValid() const; // false where the device set no target: it writes 0
    };
    struct FuncTargetLine {
        Sample targetMin;
        Sample targetMax;
    };

    int durationSec = 0;
    // Limits that the device can switch off are absent then.
    std::optional<int> Spo2HighLimit;
    int Spo2LowLimit = 0;
    std::optional<int> Spo2RapidDesatLimit;
    int Spo2AlarmDelay = 0;
    int PrHighLimit = 0;
    int PrLowLimit = 0;
    int PrThresholdLowLimit = 0;
    int PrThresholdCriticalLimit = 0;
    std::optional<double> PiHighLimit;
    std::optional<double> PiLowLimit;

    std::map<int, ParamTarget> Spo2MinuteTargets;    // of minutes 1 to 10
    std::vector<TimeRange> Spo2OutOfRangeTimes;      // each ends at the first sample that is back in the band
    std::vector<Sample> Spo2RangeIntersectionPoints; // where the saturation crosses an edge of the band
    ValueStats spo2Stats;
    ValueStats prStats;

    const Parameter *spo2() const;
    const Parameter *pulse() const;

    static int getCurrMinuteTarget(qint64 timeMs, qint64 startingTimeMs = 0);
    std::optional<SlopeCalculation> getTargetRangeSlopes(int minute) const;
    std::optional<FuncTargetLine> funcSpo2TargetLine(qint64 timeMs) const;
    // Edges of the whole band; absent without targets.
    std::optional<double> spo2TargetMin() const;
    std::optional<double> spo2TargetMax() const;
};

// For the parser: a parameter of a check, created with its channel when it is missing. Null where the
// catalogue of the check has no such parameter.
Parameter *getOrCreateTandelParam(SpotCheck &check, int paramId);            // Zorb and Zazudav checks
Parameter *getOrCreateZorbParam(ZorbSpotCheck &check, const ZorbItem &item); // in the item's unit
Parameter *getOrCreateCCHDParam(CCHDSpotCheck &check, int paramId);
Parameter *getOrCreateVitalSignParam(VitalSignSpotCheck &check, const VitalSignPair &pair);
// Quantities that the hospital defined itself and that were entered by hand; they have no pair.
Parameter *getOrCreateManualParam(VitalSignSpotCheck &check, int termCode, int unitCode);

// All checks of one kind from one channel of the device.
struct SpotCheckGroup {
    SpotCheckKey key;
    // Of the first and the last record, whether or not this program decodes it.
    qint64 minTimeMs;
    qint64 maxTimeMs;
    std::map<qint64, std::shared_ptr<const SpotCheck>> sessions; // by time
};

// The spot checks of one trend.
struct DeviceSpotChecks {
    std::vector<SpotCheckGroup> groups; // in the order in which their first records came

    // By what the library stores of it: a SpotCheckTypeEnum and the time. Of two groups that have the time,
    // it stored the first one's.
    std::shared_ptr<const SpotCheck> findStored(std::optional<int> type, qint64 timeMs) const;

    // The group of a record, which then spans the record's time. Null when the record is no spot check.
    SpotCheckGroup *getOrCreateGroup(const SpotCheckHeader &record);
    // Replaces a check of the same group and time.
    void add(const std::shared_ptr<const SpotCheck> &check);
};
