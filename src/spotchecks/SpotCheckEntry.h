// One chosen spot check: what the library holds of it, and what was measured. Details, cards, charts and
// reports refer to these; a comment lives nowhere else.
#pragma once

#include "model/SelectedSessions.h"

struct SpotCheckEntry {
    SpotCheckSession stored; // with its patient
    std::shared_ptr<const SpotCheck> check;
    EditedComment comment{stored.comment};

    SpotCheckTypeEnum type() const { return *spotCheckType(check->header.key.eventInfoType); }
    qint64 timeMs() const { return check->header.timeStamp; } // the device's reading, as if it were UTC
};

// In the order of the selection, each with the check of its own folder, kind and time. What is not found
// there is left out.
std::vector<SpotCheckEntry> findEntries(const std::vector<SpotCheckSession> &selection,
                                        const std::map<QString, DeviceSpotChecks> &recordsByFolder);
