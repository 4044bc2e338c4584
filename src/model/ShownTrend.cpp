/*
 * Joins a loaded trend with the library's edits for it, and computes windows of the result.
 */
#include "model/ShownTrend.h"

TrendWindow ShownTrend::windowOf(TimeRange part) const
{
    TrendWindow window = sessions.trendWindow();
    // Keeps the overlap: 5000 to 20000 within a crop of 8000 to 15000 gives 8000 to 15000.
    window.range = {std::max(window.range.startMs, part.startMs), std::min(window.range.endMs, part.endMs)};
    window.recalculate(trend->channelDataMap, sensorSettings);
    return window;
}

ShownTrend readShownTrend(DataLibrary &library, std::shared_ptr<const LoadedTrend> trend,
                          SelectedContinuousSessions sessions)
{
    ShownTrend shown{std::move(trend), std::move(sessions)};
    shown.userAddedEvents = library.editRepo.getManualEvents(shown.sessions.sessionIds);
    // Several sessions share the settings of the first, so there must be one.
    shown.sensorSettings = library.editRepo.getRegOxConfigs(shown.sessions.sessionIds.front());
    return shown;
}
