/*
 * Changes one value of one sensor in the library and then on screen. The four slots differ in
 * which member of the row they name and in the new value, absent for a removal; change() does the
 * rest for them. It compares the value on screen with the stored one inside a transaction, so that
 * a value set elsewhere in the meantime is shown and not overwritten.
 */
#include "trendview/SensorSettings.h"

#include "trend/catalogue/RegOxCatalogue.h"

using namespace RegOxConstants;

namespace {

RegOxConfigRow findSettings(const std::vector<RegOxConfigRow> &all, int sensorNumber)
{
    const auto settings = std::ranges::find(all, sensorNumber, &RegOxConfigRow::sensor_id);
    // A sensor without a row gets one with both values absent, so callers needn't tell the two
    // cases apart.
    return settings == all.end() ? RegOxConfigRow{0, 0, sensorNumber, {}, {}} : *settings;
}

} // namespace

RegOxConfigRow settingsOf(const ShownTrend &shown, int sensorNumber)
{
    return findSettings(shown.sensorSettings, sensorNumber);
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
    const std::optional<int> known = settingsOf(m_recording.shown(), sensorNumber).*setting;
    if (known == value)
        return;
    const std::vector<qint64> &sessionIds = m_recording.shown().sessions.sessionIds;
    SessionEditRepository &stored = m_library.editRepo;
    std::vector<RegOxConfigRow> settings;
    const auto store = [&] {
        requireSessions(m_library, sessionIds);
        settings = stored.getRegOxConfigs(sessionIds.front());
        // The first session stands for all of them here, as it does on screen. If the user sees 70
        // and 65 is stored by now, nothing is written and `settings` keeps the rows just read.
        if (findSettings(settings, sensorNumber).*setting != known)
            return false;
        for (const qint64 id : sessionIds) { // the sensor's other value stays what it is now, in each
            // Each session's own row is read again, because saving takes both values: a new
            // baseline must not carry the area limit of one session into another.
            RegOxConfigRow changed = findSettings(stored.getRegOxConfigs(id), sensorNumber);
            changed.*setting = value;
            stored.saveRegOxConfig({id}, sensorNumber, changed.base_line_value, changed.auc_limit_value);
        }
        settings = stored.getRegOxConfigs(sessionIds.front());
        return true;
    };
    attempt(m_overlays, [&] {
        const bool isStored = m_library.database.transaction(store);
        // The rows go on screen before the throw, so the message about a changed value appears
        // over the value it speaks of. When the transaction itself throws, this isn't reached and
        // the screen stays as it was.
        m_recording.setSensorSettings(std::move(settings));
        if (!isStored)
            throw DatabaseError(
                QStringLiteral("Somebody else has changed this value. You see it now as it is."));
    });
}
