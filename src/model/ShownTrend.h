// A recording as the user sees it: what is loaded, which sessions of it, and everything that the user changed
// or added. Charts, figures, exports and reports are functions of this value; an edit makes a new one.
#pragma once

#include "model/LoadedTrend.h"
#include "model/SelectedSessions.h"

struct ShownTrend {
    std::shared_ptr<const LoadedTrend> trend;
    SelectedContinuousSessions sessions;
    std::vector<PlacedEvent> userAddedEvents{};   // of the library, by time
    std::vector<RegOxConfigRow> sensorSettings{}; // baselines and limits of regional oximetry

    // The crop without the cuts, or a part of it.
    TrendWindow window() const { return windowOf(sessions.croppedSpan()); }
    TrendWindow windowOf(TimeRange part) const;
};

// What the library holds of the sessions.
ShownTrend readShownTrend(DataLibrary &library, std::shared_ptr<const LoadedTrend> trend,
                          SelectedContinuousSessions sessions);
