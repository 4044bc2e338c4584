#include "trend/ChannelDataMap.h"

#include "trend/catalogue/Channels.h"

using namespace ChannelConstants;

namespace {

// The one parameter of a device behind the connectivity interface.
std::shared_ptr<ParamVM> createZraParam(int channelUUID, const ZraParameter &device)
{
    auto param =
        std::make_shared<ParamVM>(ParamSpec{.uuid = ZRA_PARAM_BASE_UUID + channelUUID - CHANNEL_ZRA_BASE_UUID,
                                            .channelUUID = channelUUID,
                                            .label = "",
                                            .orderIndex = 0,
                                            .color = device.paramColor,
                                            .colorWhiteBackground = {},
                                            .numOfDecimalPlaces = device.paramPrecision,
                                            .smallestPossibleValue = 0,
                                            .largestPossibleValue = 100,
                                            .trendViewMin = 0,
                                            .trendViewMax = 100});
    param->dataLabel = device.paramLabel;
    param->dimensionLabel = device.paramDimension;
    return param;
}

} // namespace

const ParamVM *ChannelDataMap::findParam(int paramId) const
{
    const std::optional<int> uuid = getChannelUUIDForDataUUID(paramId);
    const ChannelVM *channel = uuid ? channels.find(*uuid) : nullptr;
    return channel ? channel->findParam(paramId) : nullptr;
}

ChannelVM *ChannelDataMap::getOrCreateChannel(int uuid)
{
    return channels.getOrCreate(uuid, [&]() -> std::shared_ptr<ChannelVM> {
        const std::optional<ChannelSpec> spec = findChannelSpec(uuid);
        const ZraParameter *device = zraParameters.find(uuid);
        if (!spec || uuid == CHANNEL_CUSTOM_UUID || (isZraChannelUUID(uuid) && !device))
            return nullptr;
        auto channel = std::make_shared<ChannelVM>(
            ChannelVM{spec->uuid, QString::fromUtf8(spec->label), spec->orderIndex});
        if (device) {
            channel->manufacturer = device->manufacturer;
            channel->modelNumber = device->modelNumber;
            const std::shared_ptr<ParamVM> param = createZraParam(uuid, *device);
            channel->dataVMMap.put(param->uuid, param);
        }
        return channel;
    });
}

ParamVM *ChannelDataMap::getOrCreateParam(int paramId)
{
    const std::optional<int> uuid = getChannelUUIDForDataUUID(paramId);
    ChannelVM *channel = uuid ? channels.find(*uuid) : nullptr;
    return channel ? channel->getOrCreateParam(paramId) : nullptr;
}

void ChannelDataMap::processCombinedChannels()
{
    const std::shared_ptr<ChannelVM> parts[] = {channels.share(CHANNEL_TEMP_UUID),
                                                channels.share(CHANNEL_NIBP_UUID)};
    if (!parts[0] || !parts[1])
        return;
    ChannelVM *combined = getOrCreateChannel(CHANNEL_NIBPTEMP_UUID);
    for (const auto &part : parts) {
        const auto &events = part->nonTranslatedAndSystemEventList;
        combined->nonTranslatedAndSystemEventList.insert(combined->nonTranslatedAndSystemEventList.end(),
                                                         events.begin(), events.end());
        for (const int paramId : part->dataVMMap.keys())
            combined->dataVMMap.put(paramId, part->dataVMMap.share(paramId));
        channels.remove(part->uuid);
    }
}

ChannelDataMap ChannelDataMap::filtered(const std::function<bool(const ParamVM &)> &passes) const
{
    ChannelDataMap result{zraParameters};
    for (const ChannelVM &channel : channels) {
        auto kept = std::make_shared<ChannelVM>(channel);
        for (const ParamVM &param : channel.dataVMMap) {
            if (!passes(param))
                kept->dataVMMap.remove(param.uuid);
        }
        for (const PodVM &pod : channel.podVMMap) {
            bool podPasses = false;
            for (const SensorVM &sensor : pod.sensorVMMap) {
                for (const ParamVM &param : sensor.dataVMMap)
                    podPasses = podPasses || passes(param);
            }
            if (!podPasses)
                kept->podVMMap.remove(pod.uuid);
        }
        if (!kept->dataVMMap.isEmpty() || !kept->podVMMap.isEmpty())
            result.channels.put(kept->uuid, kept);
    }
    return result;
}
