#include "trend/ChannelDataMap.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;

namespace {

// The one parameter of a device behind the connectivity interface.
std::shared_ptr<Parameter> createZraParam(int channelId, const ZraParameter &device)
{
    auto param =
        std::make_shared<Parameter>(ParamSpec{.id = ZRA_PARAM_BASE_ID + channelId - CHANNEL_ZRA_BASE_ID,
                                              .channelId = channelId,
                                              .label = "",
                                              .orderIndex = 0,
                                              .color = device.paramColor,
                                              .colorWhiteBackground = {},
                                              .decimals = device.paramPrecision,
                                              .smallestPossibleValue = 0,
                                              .largestPossibleValue = 100,
                                              .trendViewMin = 0,
                                              .trendViewMax = 100});
    param->dataLabel = device.paramLabel;
    param->unitLabel = device.paramUnit;
    return param;
}

} // namespace

const Parameter *ChannelDataMap::findParam(int paramId) const
{
    const std::optional<int> id = getChannelIdForParamId(paramId);
    const Channel *channel = id ? channels.find(*id) : nullptr;
    return channel ? channel->findParam(paramId) : nullptr;
}

Channel *ChannelDataMap::getOrCreateChannel(int id)
{
    return channels.getOrCreate(id, [&]() -> std::shared_ptr<Channel> {
        const std::optional<ChannelSpec> spec = findChannelSpec(id);
        const ZraParameter *device = zraParameters.find(id);
        if (!spec || id == CHANNEL_CUSTOM_ID || (isZraChannelId(id) && !device))
            return nullptr;
        auto channel =
            std::make_shared<Channel>(Channel{spec->id, QString::fromUtf8(spec->label), spec->orderIndex});
        if (device) {
            channel->manufacturer = device->manufacturer;
            channel->modelNumber = device->modelNumber;
            const std::shared_ptr<Parameter> param = createZraParam(id, *device);
            channel->params.put(param->id, param);
        }
        return channel;
    });
}

Parameter *ChannelDataMap::getOrCreateParam(int paramId)
{
    const std::optional<int> id = getChannelIdForParamId(paramId);
    Channel *channel = id ? channels.find(*id) : nullptr;
    return channel ? channel->getOrCreateParam(paramId) : nullptr;
}

void ChannelDataMap::combinePressureAndTemperature()
{
    const std::shared_ptr<Channel> parts[] = {channels.share(CHANNEL_TEMP_ID),
                                              channels.share(CHANNEL_NIBP_ID)};
    if (!parts[0] || !parts[1])
        return;
    Channel *combined = getOrCreateChannel(CHANNEL_NIBPTEMP_ID);
    for (const auto &part : parts) {
        const auto &events = part->ownEvents;
        combined->ownEvents.insert(combined->ownEvents.end(), events.begin(), events.end());
        for (const int paramId : part->params.keys())
            combined->params.put(paramId, part->params.share(paramId));
        channels.remove(part->id);
    }
}

ChannelDataMap ChannelDataMap::filtered(const std::function<bool(const Parameter &)> &passes) const
{
    ChannelDataMap result{zraParameters};
    for (const Channel &channel : channels) {
        auto kept = std::make_shared<Channel>(channel);
        for (const Parameter &param : channel.params) {
            if (!passes(param))
                kept->params.remove(param.id);
        }
        for (const RegOxPod &pod : channel.pods) {
            bool podPasses = false;
            for (const RegOxSensor &sensor : pod.sensors) {
                for (const Parameter &param : sensor.params)
                    podPasses = podPasses || passes(param);
            }
            if (!podPasses)
                kept->pods.remove(pod.id);
        }
        if (!kept->params.isEmpty() || !kept->pods.isEmpty())
            result.channels.put(kept->id, kept);
    }
    return result;
}
