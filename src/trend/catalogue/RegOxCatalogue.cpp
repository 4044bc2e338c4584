/*
 * Collects the ids behind a report label from the regional oximetry rows, sensor by sensor: "rSO₂"
 * gives 520, 621, 722 and 823.
 */
#include "trend/catalogue/RegOxCatalogue.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

std::vector<int> getParamIdsFromLabel(const QString &label)
{
    std::vector<int> ids;
    for (const ParamSpec &spec : channelParams(ChannelConstants::CHANNEL_REGOX_ID)) {
        // Dereferenced unchecked, since regOxParamId made the id of each row.
        switch (*regOxKind(spec.id)) {
        case RegOxKind::AUL:
        case RegOxKind::SPO2:
        case RegOxKind::PR:
        case RegOxKind::PI:
            break;
        default:
            if (label == QString::fromUtf8(spec.label))
                ids.push_back(spec.id);
        }
    }
    return ids;
}
