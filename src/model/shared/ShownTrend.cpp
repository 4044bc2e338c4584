/*
 * Gathers what the library holds for the sessions of a trend, its manual events and sensor
 * settings, and cuts the trend's window to a part of its time.
 */
#include "model/shared/ShownTrend.h"

TrendWindow ShownTrend::windowOf(TimeRange part) const
{
    TrendWindow window = session.trendWindow();
    window.range = {std::max(window.range.startMs, part.startMs), std::min(window.range.endMs, part.endMs)};
    window.recalculate(trend->channelDataMap, sensorSettings);
    return window;
}

ShownTrend readShownTrend(DataLibrary &library, std::shared_ptr<const LoadedTrend> trend,
                          SelectedContinuousSessions session)
{
    ShownTrend shown{std::move(trend), std::move(session)};
    shown.userAddedEvents = library.editRepo.getManualEvents(shown.session.sessionIds);
    // The first session's settings stand for all of them, so there must be at least one.
    shown.sensorSettings = library.editRepo.getRegOxConfigs(shown.session.sessionIds.front());
    return shown;
}
