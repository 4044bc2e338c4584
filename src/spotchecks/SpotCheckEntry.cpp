/*
 * Joins the chosen library rows to the measurements read from their folders, first by folder, then
 * by kind and time; a row becomes an entry only if both lookups succeed.
 */
#include "spotchecks/SpotCheckEntry.h"

std::vector<SpotCheckEntry> findEntries(const std::vector<SpotCheckSession> &selection,
                                        const std::map<QString, DeviceSpotChecks> &recordsByFolder)
{
    std::vector<SpotCheckEntry> entries;
    for (const SpotCheckSession &stored : selection) {
        const auto records = recordsByFolder.find(stored.download_directory);
        if (records == recordsByFolder.end())
            continue;
        if (auto check = records->second.findStored(stored.type, stored.spot_check_time_milliseconds))
            entries.push_back({stored, std::move(check)});
    }
    return entries;
}
