#include "trenddb/DevicePolicy.h"

DevicePolicy readDevicePolicy(const QString &)
{
    return {};
}
