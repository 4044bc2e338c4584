#include "trenddb/TavrekDevice.h"

#include "foundation/NumberText.h"

#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "trenddb.tavrek")
}

double temperatureInUnitOf(Parameter &param, double temperature, ParamDimensionEnum unit)
{
    if (param.dimension == ParamDimensionEnum::NONE) {
        param.setDimension(unit);
        qCDebug(logger, "Found temperature parameter unit: %s", qUtf8Printable(label(unit)));
    }
    if (param.dimension == unit)
        return temperature;
    const bool isFahrenheit = unit == ParamDimensionEnum::DEGREES_FARENHEIT;
    return roundedTo(isFahrenheit ? (temperature - 32) / 1.8 : temperature * 1.8 + 32, 1);
}
