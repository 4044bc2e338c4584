#include "trend/RegionalOximetry.h"

#include "foundation/NumberText.h"

#include <cmath>

RegOxParamVM::RegOxParamVM(const ParamSpec &spec)
    : ParamVM(spec), sensorNumber(getSensorIndexForDataUUID(spec.uuid).value())
{}

QString RegOxParamVM::label() const
{
    return QStringLiteral("%1 (sensor %2)").arg(ParamVM::label()).arg(sensorNumber);
}

std::optional<BaselineChange> createParamStatWithBaseLine(std::span<const Sample> samples, double baseline,
                                                          int precision)
{
    if (baseline == 0)
        return std::nullopt;

    BaselineChange change;
    change.samples.reserve(samples.size());
    for (const Sample &sample : samples)
        change.samples.push_back({sample.ms, getRoundedNum((sample.value - baseline) / baseline * 100, 0)});
    change.stats = createParamStats(change.samples, precision, true);
    if (std::isnan(change.stats.meanValue))
        return std::nullopt;
    return change;
}

std::optional<double> calculateAreaUnderCurve(std::span<const Sample> samples, double limit)
{
    if (samples.empty() || limit == 0)
        return std::nullopt;

    double below = 0;
    for (const Sample &sample : samples) {
        if (sample.value < limit)
            below += limit - sample.value;
    }
    return std::min(below * RegOxConstants::AUL_UNIT_PER_MIN, RegOxConstants::AUL_LARGEST_POSSIBLE_VALUE);
}
