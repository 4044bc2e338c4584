/*
 * Labels regional-oximetry parameters with their sensor and derives two figures from runs of
 * samples: the change from a baseline and the area below a limit.
 */
#include "trend/RegionalOximetry.h"

#include "foundation/NumberText.h"
#include "trend/catalogue/Parameters.h"

#include <cmath>

RegOxParameter::RegOxParameter(const ParamSpec &spec)
    : Parameter(spec), sensorNumber(getSensorIndexForParamId(spec.id).value())
{}

QString RegOxParameter::label() const
{
    return QStringLiteral("%1 (sensor %2)").arg(Parameter::label()).arg(sensorNumber);
}

std::optional<BaselineChange> changeFromBaseline(const SampleRuns &samples, double baseline)
{
    if (baseline == 0)
        return std::nullopt;

    BaselineChange change;
    for (const std::span<const Sample> run : samples) {
        auto &changed = change.runs.emplace_back();
        // A value of 60 against a baseline of 80 becomes -25.
        for (const auto &[ms, value] : run)
            changed.push_back({ms, roundedTo((value - baseline) / baseline * 100, 0)});
    }
    // Taken from the rounded changes, not from the original samples.
    change.stats = statsOf({change.runs.begin(), change.runs.end()});
    if (!change.stats.count)
        return std::nullopt;
    return change;
}

std::optional<double> amountBelowLimit(const SampleRuns &samples, double limit)
{
    if (samples.empty() || limit == 0)
        return std::nullopt;

    double below = 0;
    for (const std::span<const Sample> run : samples) {
        for (const Sample &sample : run) {
            // NaN fails the comparison and adds nothing. With a limit of 50, the values 48, 52 and
            // 45 add up to 2 + 5 = 7, which the factor below then scales before the result is
            // capped.
            if (sample.value < limit)
                below += limit - sample.value;
        }
    }
    return std::min(below * RegOxConstants::AUL_UNIT_PER_MIN, RegOxConstants::AUL_LARGEST_POSSIBLE_VALUE);
}
