#include "trenddb/TavrekDevice.h"

#include "foundation/NumberText.h"

#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "trenddb.tavrek")
}

bool TavrekDevice::isWithOthers(qint64 timeMs) const
{
    return std::ranges::any_of(timesWithOthers, [timeMs](const TimeRange &time) {
        return time.startMs <= timeMs && timeMs <= time.endMs;
    });
}

std::vector<TimeRange> timesOfSessions(const std::vector<DeviceSession> &some,
                                       const std::vector<DeviceSession> &all)
{
    std::vector<TimeRange> times;
    qint64 startMs = std::numeric_limits<qint64>::min();
    for (const DeviceSession &session : all) {
        const int pause = &session == &all.back() ? session.pausePeriods : session.pausePeriods / 2;
        const qint64 nextMs = session.startTimeMs + (qint64{session.numOfRecords} + pause) * SAMPLE_PERIOD_MS;
        if (std::ranges::count(some, session)) {
            if (times.empty() || times.back().endMs + 1 != startMs)
                times.push_back({startMs, 0});
            times.back().endMs = nextMs - 1;
        }
        startMs = nextMs;
    }
    return times;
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
