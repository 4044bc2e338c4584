// One parameter of a channel: its display facts, its samples and its events. Parsers fill it; once a trend is
// loaded nobody changes it, and what a screen shows of it (Trimming.h) is a value of its own.
#pragma once

#include "trend/Events.h"
#include "trend/Samples.h"
#include "trend/catalogue/TrendEnums.h"

#include <map>

struct GaugeSpec;
struct ParamSpec;

// A manual parameter that the hospital defined in the device's policy.
struct CustomManualParameter {
    QString name;
    QString shortName;
    QString identifier;
    QString unit;
    QString device;
    std::map<QString, QString> valueToLabelMap; // "2" is "Moderate"

    QString getValueLabel(const QString &value) const; // the value itself where the policy gives no label
    QString shownUnit() const;                         // empty where the policy gives none
};

struct Parameter {
    explicit Parameter(const ParamSpec &spec);
    virtual ~Parameter() = default;
    Parameter(const Parameter &) = delete;
    Parameter &operator=(const Parameter &) = delete;

    // Copied from the catalogue, because device files change them: units, ranges, decimals, colours.
    int id;
    int channelId;
    QString dataLabel; // without the unit
    int orderIndex;
    quint32 color;
    quint32 colorWhiteBackground;
    int decimals;
    double smallestPossibleValue;
    double largestPossibleValue;
    double trendViewMin;
    double trendViewMax;
    bool canBeTrended;
    bool isViewableOnScreen;
    bool isSpotCheckParam;
    ParamUnit unit;
    QString unitLabel; // devices behind the connectivity interface bring units of their own
    std::optional<CustomManualParameter> customManualParam;

    std::vector<Sample> samples; // ascending in time
    // Gap positions: i breaks the line between samples i - 1 and i. In the trends of a CCHD screening: places
    // of invalid samples, which samples leaves out.
    std::vector<int> gaps;
    bool hasInvalidPoints = false; // spot checks: the value was measured and is not valid
    bool hasWholeValues = false;   // whole numbers, shown without decimals
    // Vital-sign checks: stands in place of the number, whose sample is NaN then. "E" is the early-warning
    // score of an emergency.
    std::optional<QString> textValue;
    std::vector<DeviceEvent> events; // ascending in time once they are paired

    std::optional<double> currentValue;
    QString currentValueStr() const; // "--" without a value

    virtual QString label() const; // with the unit: "SpO₂ %"
    void setUnit(ParamUnit newUnit);

    // Appends a sample one step after the last one; the first one stands at `recordTimeMs`.
    void addDataPoint(qint64 recordTimeMs, double value, qint64 timeIncrement);
    std::optional<double> firstValue() const;
    bool hasSampleIn(TimeRange range) const; // holds a sample there

    void sortDataPoints();
    // Marks a gap wherever more than one period passed between two samples; after sorting, too.
    void findGaps(qint64 samplePeriodMs = SAMPLE_PERIOD_MS);
    virtual void pairEvents(const EventPairing &pairing);
    void closeEvents(qint64 lastDateMs);
};

// A score-card item of a total-haemoglobin spot check.
struct GaugeParameter : Parameter {
    GaugeParameter(const ParamSpec &spec, const GaugeSpec &gauge);

    std::optional<double> scaleMin;
    std::optional<double> scaleMax;
    std::optional<double> dataIncrement;
    bool dataAscending;
    // Marks on the gauge; only the limits of agreement have them.
    std::optional<double> lowerTick;
    std::optional<double> upperTick;
    QString lowerTickLabel;
    QString upperTickLabel;
};

// A new parameter of a channel's catalogue, or null where the channel has no such parameter.
std::shared_ptr<Parameter> createParam(int channelId, int id);
