#include "spotchecks/SpotCheckEntry.h"

namespace {

std::shared_ptr<const SpotCheck> findCheck(const DeviceSpotChecks &records, const SpotCheckRow &stored)
{
    for (const SpotCheckGroup &group : records.groups) {
        const auto type = spotCheckType(group.key.eventInfoType);
        if (!type || static_cast<int>(*type) != stored.type)
            continue;
        const auto check = group.sessions.find(stored.spot_check_time_milliseconds);
        if (check != group.sessions.end())
            return check->second; // the import stored the first of two groups that have the time
    }
    return nullptr;
}

} // namespace

std::vector<SpotCheckEntry> findEntries(const std::vector<SpotCheckSession> &selection,
                                        const std::map<QString, DeviceSpotChecks> &recordsByFolder)
{
    std::vector<SpotCheckEntry> entries;
    for (const SpotCheckSession &stored : selection) {
        const auto records = recordsByFolder.find(stored.download_directory);
        if (records == recordsByFolder.end())
            continue;
        if (auto check = findCheck(records->second, stored))
            entries.push_back({stored, std::move(check)});
    }
    return entries;
}
