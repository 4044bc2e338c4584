/*
 * Looks up the fixed channels and finds the channel that owns a parameter. Connectivity devices
 * have no rows in the table; their channels and parameters are recognised by number ranges.
 */
#include "trend/catalogue/Channels.h"

#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

using namespace ChannelConstants;

namespace {
constexpr ChannelSpec CHANNELS[] = {
    {CHANNEL_SYSTEM_ID, "System", 0},
    {CHANNEL_TANDEL_ID, "Tandel", 1},
    {CHANNEL_NUVEX_ID, "Nuvex", 2},
    {CHANNEL_REGOX_ID, "Kx", 3},
    {CHANNEL_CAPNOGRAPHY_ID, "Capnography", 4},
    {CHANNEL_NIBPTEMP_ID, "NiBP/Temp", 5},
    {CHANNEL_TEMP_ID, "Temperature", 6},
    {CHANNEL_NIBP_ID, "NiBP", 7},
    {CHANNEL_EWS_ID, "EWS", 8},
    {CHANNEL_CUSTOM_ID, "Manual", 9},
    {CHANNEL_ECG_ID, "ECG", 10},
    {CHANNEL_ORVANE_ID, "Position", 11},
};
}

std::optional<ChannelSpec> findChannelSpec(int id)
{
    // All connectivity channels share this label and sort behind the fixed ones.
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
    return spec && id != CHANNEL_SYSTEM_ID ? QString::fromUtf8(spec->label) : QString();
}

std::optional<int> getChannelIdForParamId(int paramId)
{
    // The combined channel has the same parameter ids as its source channels, so it is passed over
    // and the source is found.
    for (const ChannelSpec &channel : CHANNELS) {
        if (channel.id != CHANNEL_NIBPTEMP_ID && findSpec(channel.id, paramId))
            return channel.id;
    }
    using namespace RegOxConstants;
    // Pods and sensors are not found as parameters above, so their ids are tested separately.
    if (paramId == POD_1_ID || paramId == POD_2_ID || getPodIdForParamId(paramId))
        return CHANNEL_REGOX_ID;

    constexpr int ZRA_CHANNELS = CHANNEL_ZRA_MAX_ID - CHANNEL_ZRA_BASE_ID + 1;
    // With 21 channels, ids 50,000 to 50,020 match; 50,003 gives channel 53.
    if (paramId >= ZRA_PARAM_BASE_ID && paramId < ZRA_PARAM_BASE_ID + ZRA_CHANNELS)
        return paramId - ZRA_PARAM_BASE_ID + CHANNEL_ZRA_BASE_ID;
    return std::nullopt;
}
