#include "trend/ChannelLabel.h"

#include "trend/catalogue/Channels.h"

QString channelLabel(const ChannelDataMap &channels, int id)
{
    const QString usual = getChannelLabelForId(id);
    const auto ownName = [&](int channelId) {
        const ZraParameter *device = channels.zraParameters.find(channelId);
        return device && !device->channelLabel.isEmpty() ? device->channelLabel : usual;
    };
    const QString name = ownName(id);
    int alike = 0;
    int number = 0;
    for (int other = ChannelConstants::CHANNEL_ZRA_BASE_ID; channels.zraParameters.find(other); ++other) {
        alike += ownName(other) == name;
        if (other == id)
            number = alike;
    }
    return alike > 1 && number > 0 ? QStringLiteral("%1 %2").arg(name).arg(number) : name;
}
