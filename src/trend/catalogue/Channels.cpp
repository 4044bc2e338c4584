#include "trend/catalogue/Channels.h"

#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

using namespace ChannelConstants;

namespace {
constexpr ChannelSpec CHANNELS[] = {
    {CHANNEL_SYSTEM_UUID, "System", 0},
    {CHANNEL_TANDEL_UUID, "Tandel", 1},
    {CHANNEL_NUVEX_UUID, "Nuvex", 2},
    {CHANNEL_REGOX_UUID, "Kx", 3},
    {CHANNEL_CAPNOGRAPHY_UUID, "Capnography", 4},
    {CHANNEL_NIBPTEMP_UUID, "NiBP/Temp", 5},
    {CHANNEL_TEMP_UUID, "Temperature", 6},
    {CHANNEL_NIBP_UUID, "NiBP", 7},
    {CHANNEL_EWS_UUID, "EWS", 8},
    {CHANNEL_CUSTOM_UUID, "Manual", 9},
    {CHANNEL_ECG_UUID, "ECG", 10},
    {CHANNEL_ORVANE_UUID, "Position", 11},
};
}

std::optional<ChannelSpec> findChannelSpec(int id)
{
    if (isZraChannelId(id))
        return ChannelSpec{id, "Ostrana Pondera", 99};
    for (const ChannelSpec &spec : CHANNELS) {
        if (spec.id == id)
            return spec;
    }
    return std::nullopt;
}

QString getChannelLabelForId(int id)
{
    const std::optional<ChannelSpec> spec = findChannelSpec(id);
    return spec && id != CHANNEL_SYSTEM_UUID ? QString::fromUtf8(spec->label) : QString();
}

std::optional<int> getChannelIdForParamId(int paramId)
{
    for (const ChannelSpec &channel : CHANNELS) {
        if (channel.id != CHANNEL_NIBPTEMP_UUID && findSpec(channel.id, paramId))
            return channel.id;
    }
    using namespace RegOxConstants;
    if (paramId == POD_1_UUID || paramId == POD_2_UUID || getPodIdForParamId(paramId))
        return CHANNEL_REGOX_UUID;

    constexpr int ZRA_CHANNELS = CHANNEL_ZRA_MAX_UUID - CHANNEL_ZRA_BASE_UUID + 1;
    if (paramId >= ZRA_PARAM_BASE_UUID && paramId < ZRA_PARAM_BASE_UUID + ZRA_CHANNELS)
        return paramId - ZRA_PARAM_BASE_UUID + CHANNEL_ZRA_BASE_UUID;
    return std::nullopt;
}
