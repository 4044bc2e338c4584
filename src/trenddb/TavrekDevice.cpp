#include "trenddb/TavrekDevice.h"

#include "foundation/NumberText.h"

#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "trenddb.tavrek")
}

double temperatureInUnitOf(Parameter &param, double temperature, ParamUnit unit)
{
    if (param.unit == ParamUnit::NONE) {
        param.setUnit(unit);
        qCDebug(logger, "Found temperature parameter unit: %s", qUtf8Printable(label(unit)));
    }
    if (param.unit == unit)
        return temperature;
    const bool isFahrenheit = unit == ParamUnit::DEGREES_FARENHEIT;
    return roundedTo(isFahrenheit ? (temperature - 32) / 1.8 : temperature * 1.8 + 32, 1);
}
