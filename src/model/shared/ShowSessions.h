// How the lists of sessions open the screens that show them.
#pragma once

#include "model/shared/Overlays.h"
#include "model/shared/SelectedSessions.h"

// One function for each kind. Empty where there is no screen: what would lead to it is disabled then.
struct ShowSessions {
    std::function<void(const ContinuousSessionInformation &)> continuous{};
    std::function<void(const SelectedSpotCheckSessionInfo &)> spotChecks{};
};

// What `select` finds stored. The user is told when it is gone.
void selectAndShow(IOverlays &overlays, const ShowSessions &show,
                   const std::function<std::optional<SelectedSessions>()> &select);
