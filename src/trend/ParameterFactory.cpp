/*
 * Looks a parameter up in its channel's catalogue and builds the class that fits it, or gives null
 * where the catalogue has no entry.
 */
#include "trend/Parameter.h"
#include "trend/PositionSensor.h"
#include "trend/RegionalOximetry.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

// The one place that chooses the class of a parameter.
std::shared_ptr<Parameter> createParam(int channelId, int id)
{
    const ParamSpec *spec = findSpec(channelId, id);
    if (!spec)
        return nullptr;
    // The channel decides before the checks by id, which do not look at the channel themselves.
    if (channelId == ChannelConstants::CHANNEL_REGOX_ID)
        return std::make_shared<RegOxParameter>(*spec);
    if (id == OrvaneConstants::ARF_ID)
        return std::make_shared<PositionParameter>(*spec);
    if (const GaugeSpec *gauge = findGaugeSpec(id))
        return std::make_shared<GaugeParameter>(*spec, *gauge);
    return std::make_shared<Parameter>(*spec);
}
