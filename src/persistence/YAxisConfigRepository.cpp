#include "persistence/YAxisConfigRepository.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <array>
#include <cmath>
#include <span>

using namespace ChannelConstants;

namespace {

constexpr auto TANDEL = [] {
    using namespace TandelConstants;
    return std::array{SORRIT_UUID,
                      SPO2_UUID,
                      PR_UUID,
                      RR_UUID,
                      GRELL_UUID,
                      BRENN_UUID,
                      ZORB_UUID,
                      DARNT_UUID,
                      ULVO_UUID,
                      ULVOR_UUID,
                      QUEL_UUID,
                      PI_UUID,
                      SIGNAL_STABILITY_UUID,
                      INTERFERENCE_UUID,
                      SENSOR_PLACEMENT_UUID};
}();
constexpr auto CAPNOGRAPHY = [] {
    using namespace CapnographyConstants;
    return std::array{ETCO2_UUID, FICO2_UUID, CAPNO_RR_UUID, ETN2O_UUID, FIN2O_UUID, ETAA1_UUID, ETAA2_UUID,
                      FIAA2_UUID, ETO2_UUID,  FIO2_UUID,     MAC_UUID,   ETENF_UUID, FIENF_UUID, ETDES_UUID,
                      FIDES_UUID, ETHAL_UUID, FIHAL_UUID,    ETISO_UUID, FIISO_UUID, ETSEV_UUID, FISEV_UUID};
}();
constexpr int TEMPERATURE[] = {TemperatureConstants::TEMP_UUID};
constexpr int EWS[] = {EwsConstants::SCORE_UUID};

constexpr auto REGOX = [] {
    using enum RegOxKind;
    constexpr RegOxKind KINDS[] = {RSO2, SPO2, PR, PI, RSO2_BASELINE_DELTA, SPO2_RSO2_DELTA};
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
constexpr ChartedChannel CHARTED_CHANNELS[] = {
    {CHANNEL_TANDEL_UUID, TANDEL},
    {CHANNEL_CAPNOGRAPHY_UUID, CAPNOGRAPHY},
    {CHANNEL_NIBP_UUID},
    {CHANNEL_NIBPTEMP_UUID},
    {CHANNEL_TEMP_UUID, TEMPERATURE},
    {CHANNEL_REGOX_UUID, REGOX},
    {CHANNEL_NUVEX_UUID},
    {CHANNEL_EWS_UUID, EWS},
};

} // namespace

std::vector<YAxisConfigRow> getInitialYAxisConfigs()
{
    std::vector<YAxisConfigRow> configs;
    const auto add = [&](int channelId, const ParamSpec &spec) {
        configs.push_back({0, channelId, spec.id, spec.smallestPossibleValue, spec.largestPossibleValue});
    };
    for (const ChartedChannel &channel : CHARTED_CHANNELS) {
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
    if (!std::isfinite(minY) || !std::isfinite(maxY))
        return false;
    try {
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
    m_database.transaction([&] {
        for (YAxisConfigRow &config : configs)
            m_database.createNewItem(config);
    });
}
