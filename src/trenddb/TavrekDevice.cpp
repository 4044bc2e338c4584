#include "trenddb/TavrekDevice.h"

#include "foundation/NumberText.h"

#include <QLoggingCategory>

namespace {

Q_LOGGING_CATEGORY(logger, "trenddb.tavrek")

// Many a name is entered after the patient's first samples.
bool staysWithPatient(const DeviceSession &former, const DeviceSession &next)
{
    return former.pausePeriods == 0 && (former.patient().isEmpty() || former.patient() == next.patient());
}

} // namespace

const PatientStay *TavrekDevice::stayFrom(qint64 timeMs) const
{
    const auto stay = std::ranges::upper_bound(stays, timeMs, {}, &PatientStay::endMs);
    return stay == stays.end() ? nullptr : &*stay;
}

std::vector<PatientStay> staysOf(const std::vector<DeviceSession> &sessions,
                                 const std::vector<DeviceSession> &others)
{
    std::vector<PatientStay> stays;
    qint64 startMs = std::numeric_limits<qint64>::min();
    const DeviceSession *former = nullptr; // null also after one of others
    for (const DeviceSession &session : sessions) {
        const qint64 lastSampleMs = session.range().endMs;
        const qint64 endMs = lastSampleMs + SAMPLE_PERIOD_MS + session.pausePeriods * SAMPLE_PERIOD_MS / 2;
        if (std::ranges::count(others, session) > 0) {
            former = nullptr;
        } else {
            if (!former || !staysWithPatient(*former, session))
                stays.push_back({.startMs = startMs});
            stays.back().endMs = endMs;
            stays.back().lastSampleMs = lastSampleMs;
            former = &session;
        }
        startMs = endMs;
    }
    return stays;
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
