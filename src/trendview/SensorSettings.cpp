#include "trendview/SensorSettings.h"

#include "trend/catalogue/RegOxCatalogue.h"

using namespace RegOxConstants;

RegOxConfigRow settingsOf(const ShownTrend &shown, int sensorNumber)
{
    const auto settings = std::ranges::find(shown.sensorSettings, sensorNumber, &RegOxConfigRow::sensor_id);
    return settings == shown.sensorSettings.end() ? RegOxConfigRow{0, 0, sensorNumber, {}, {}} : *settings;
}

void SensorSettings::setBaseline(int sensorNumber, int value)
{
    change(sensorNumber, &RegOxConfigRow::base_line_value,
           std::clamp(value, RSO2_BASELINE_DELTA_BASELINE_LIMIT_SMALLEST_VALUE,
                      RSO2_BASELINE_DELTA_BASELINE_LIMIT_LARGEST_VALUE));
}

void SensorSettings::removeBaseline(int sensorNumber)
{
    change(sensorNumber, &RegOxConfigRow::base_line_value, std::nullopt);
}

void SensorSettings::setAreaLimit(int sensorNumber, int value)
{
    change(sensorNumber, &RegOxConfigRow::auc_limit_value,
           std::clamp(value, AUL_ALARM_LIMIT_LOW_MIN, AUL_ALARM_LIMIT_LOW_MAX));
}

void SensorSettings::removeAreaLimit(int sensorNumber)
{
    change(sensorNumber, &RegOxConfigRow::auc_limit_value, std::nullopt);
}

void SensorSettings::change(int sensorNumber, std::optional<int> RegOxConfigRow::*setting,
                            std::optional<int> value)
{
    if (!m_recording.isOpen())
        return;
    RegOxConfigRow changed = settingsOf(m_recording.shown(), sensorNumber);
    if (changed.*setting == value)
        return;
    changed.*setting = value;
    const std::vector<qint64> &sessions = m_recording.shown().session.sessionIdList;
    const bool isStored = attempt(m_overlays, [&] {
        if (!m_library.editRepo.saveRegOxConfig(sessions, sensorNumber, changed.base_line_value,
                                                changed.auc_limit_value))
            throw DatabaseError(QStringLiteral("The session is no longer in it."));
    });
    if (!isStored)
        return;
    std::vector<RegOxConfigRow> settings = m_recording.shown().sensorSettings;
    std::erase_if(settings, [&](const RegOxConfigRow &of) { return of.sensor_id == sensorNumber; });
    settings.push_back(changed);
    m_recording.setSensorSettings(std::move(settings));
}
