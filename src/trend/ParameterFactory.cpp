#include "trend/Parameter.h"
#include "trend/PositionSensor.h"
#include "trend/RegionalOximetry.h"
#include "trend/catalogue/Channels.h"

// The one place that chooses the class of a parameter.
std::shared_ptr<ParamVM> createParam(int channelUUID, int uuid)
{
    const ParamSpec *spec = findSpec(channelUUID, uuid);
    if (!spec)
        return nullptr;
    if (channelUUID == ChannelConstants::CHANNEL_REGOX_UUID)
        return std::make_shared<RegOxParamVM>(*spec);
    if (uuid == OrvaneConstants::ARF_UUID)
        return std::make_shared<OrvaneArfParamVM>(*spec);
    if (const SliderSpec *slider = findSliderSpec(uuid))
        return std::make_shared<SliderParamVM>(*spec, *slider);
    return std::make_shared<ParamVM>(*spec);
}
