/*
 * Turns the parameter catalogue into the first set of chart ranges, and reads and writes ranges as
 * database rows. The compile-time lists name the charted channels and, where a channel is charted
 * only in part, its parameters; getInitialYAxisConfigs looks up the limits of each and builds rows
 * that are not stored yet. A row is found again by its channel and parameter together, and a
 * config_id of 0 marks one that still has to be inserted.
 */
#include "persistence/YAxisConfigRepository.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <array>
#include <cmath>
#include <span>

using namespace ChannelConstants;

namespace {

// The lambda keeps the using directive to itself, so the names of one channel's namespace do not
// leak into the lists of the others.
constexpr auto TANDEL = [] {
    using namespace TandelConstants;
    return std::array{SORRIT_ID,
                      SPO2_ID,
                      PR_ID,
                      RR_ID,
                      GRELL_ID,
                      BRENN_ID,
                      ZORB_ID,
                      DARNT_ID,
                      ULVO_ID,
                      ULVOR_ID,
                      QUEL_ID,
                      PI_ID,
                      SIGNAL_STABILITY_ID,
                      INTERFERENCE_ID,
                      SENSOR_PLACEMENT_ID};
}();
constexpr auto CAPNOGRAPHY = [] {
    using namespace CapnographyConstants;
    return std::array{ETCO2_ID, FICO2_ID, CAPNO_RR_ID, ETN2O_ID, FIN2O_ID, ETAA1_ID, ETAA2_ID,
                      FIAA2_ID, ETO2_ID,  FIO2_ID,     MAC_ID,   ETENF_ID, FIENF_ID, ETDES_ID,
                      FIDES_ID, ETHAL_ID, FIHAL_ID,    ETISO_ID, FIISO_ID, ETSEV_ID, FISEV_ID};
}();
constexpr int TEMPERATURE[] = {TemperatureConstants::TEMP_ID};
constexpr int EWS[] = {EwsConstants::SCORE_ID};

constexpr auto REGOX = [] {
    using enum RegOxKind;
    constexpr RegOxKind KINDS[] = {RSO2, SPO2, PR, PI, RSO2_BASELINE_DELTA, SPO2_RSO2_DELTA};
    // One place for each pair of kind and sensor, which the loops below fill exactly: four sensors
    // would give 6 * 4 = 24 ids, grouped by kind.
    std::array<int, std::size(KINDS) * std::size(RegOxConstants::SENSORS)> params{};
    auto next = params.begin();
    for (const RegOxKind kind : KINDS) {
        for (const RegOxSensorSpec &sensor : RegOxConstants::SENSORS)
            *next++ = regOxParamId(kind, sensor.number);
    }
    return params;
}();

struct ChartedChannel {
    int id;
    std::span<const int> params = {}; // empty: all that the channel has
};
// The spans point into the arrays above, which have to stay static for that.
constexpr ChartedChannel CHARTED_CHANNELS[] = {
    {CHANNEL_TANDEL_ID, TANDEL},
    {CHANNEL_CAPNOGRAPHY_ID, CAPNOGRAPHY},
    {CHANNEL_NIBP_ID},
    {CHANNEL_NIBPTEMP_ID},
    {CHANNEL_TEMP_ID, TEMPERATURE},
    {CHANNEL_REGOX_ID, REGOX},
    {CHANNEL_NUVEX_ID},
    {CHANNEL_EWS_ID, EWS},
};

} // namespace

std::vector<YAxisConfigRow> getInitialYAxisConfigs()
{
    std::vector<YAxisConfigRow> configs;
    const auto add = [&](int channelId, const ParamSpec &spec) {
        configs.push_back({0, channelId, spec.id, spec.smallestPossibleValue, spec.largestPossibleValue});
    };
    for (const ChartedChannel &channel : CHARTED_CHANNELS) {
        // Each id listed above has to be in the catalogue under this very channel, since the spec
        // is dereferenced at once.
        for (const int id : channel.params)
            add(channel.id, *findSpec(channel.id, id));
        if (channel.params.empty()) {
            for (const ParamSpec &spec : channelParams(channel.id))
                add(channel.id, spec);
        }
    }
    return configs;
}

std::optional<YAxisConfigRow> YAxisConfigRepository::getYAxisConfig(int channelId, int paramId)
{
    return m_database.getFirstItem<YAxisConfigRow>(QStringLiteral("channel_uuid = ? AND parameter_uuid = ?"),
                                                   {channelId, paramId});
}

bool YAxisConfigRepository::updateYAxisConfig(int channelId, int paramId, double minY, double maxY)
{
    // NaN and infinity are turned away before the database is touched.
    if (!std::isfinite(minY) || !std::isfinite(maxY))
        return false;
    try {
        // Without a stored row the fallback carries config_id 0, which leads to an insert below
        // instead of an update.
        YAxisConfigRow config =
            getYAxisConfig(channelId, paramId).value_or(YAxisConfigRow{0, channelId, paramId, 0, 0});
        config.current_min_value = minY;
        config.current_max_value = maxY;
        if (config.config_id == 0)
            m_database.createNewItem(config);
        else
            m_database.updateItem(config);
        return true;
    } catch (const DatabaseError &) { // told in the log by the database
        return false;
    }
}

void YAxisConfigRepository::addYAxisConfigs(std::vector<YAxisConfigRow> configs)
{
    // One transaction for the whole list, so a row that fails does not leave the earlier ones
    // behind.
    m_database.transaction([&] {
        for (YAxisConfigRow &config : configs)
            m_database.createNewItem(config);
    });
}
