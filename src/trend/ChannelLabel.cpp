#include "trend/ChannelLabel.h"

#include "trend/catalogue/Channels.h"

QString channelLabel(const ChannelDataMap &channels, int id)
{
    const ZraParameter *device = channels.zraParameters.find(id);
    return device ? device->channelLabel : getChannelLabelForId(id);
}
