#include "trend/ChannelLabel.h"

#include "trend/catalogue/Channels.h"

QString channelLabel(const ChannelDataMap &channels, int uuid)
{
    const ZraParameter *device = channels.zraParameters.find(uuid);
    return device ? device->channelLabel : getChannelLabelForUUID(uuid);
}
