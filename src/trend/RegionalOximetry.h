// Regional oximetry: two pods with two sensors each, and every sensor measures the same ten parameters.
#pragma once

#include "trend/OrderedMap.h"
#include "trend/Parameter.h"
#include "trend/Statistics.h"
#include "trend/catalogue/RegOxCatalogue.h"

struct RegOxParameter : Parameter {
    explicit RegOxParameter(const ParamSpec &spec);

    int sensorNumber; // 1 to 4

    QString label() const override; // "rSO₂ % (sensor 2)"
};

struct RegOxSensor {
    int id;
    QString dataLabel;
    int orderIndex;
    int number; // 1 to 4
    QString location;
    OrderedMap<int, Parameter> params{};
};

struct RegOxPod {
    int id;
    QString dataLabel;
    int orderIndex;
    OrderedMap<int, RegOxSensor> sensors{};
};

// Samples as their change from a baseline, in whole percent.
struct BaselineChange {
    ValueStats stats;
    std::vector<std::vector<Sample>> runs; // as SampleRuns
};
// Nothing when the baseline is 0 or no sample has a valid value.
std::optional<BaselineChange> changeFromBaseline(const SampleRuns &samples, double baseline);

// How far and how long the values lay below the limit. Nothing without samples or with 0 as the limit.
inline const QString AREA_UNIT = QStringLiteral("%·min");
std::optional<double> amountBelowLimit(const SampleRuns &samples, double limit);
