// How the lists of sessions open the screens that show them.
#pragma once

#include "foundation/BackgroundJob.h"
#include "model/SelectedSessions.h"
#include "model/TrendLoader.h"
#include "ui/Overlays.h"

using ShowSessions = std::function<void(const SelectedSessions &)>;

// What `select` finds stored. The user is told when it is gone.
void selectAndShow(IOverlays &overlays, const ShowSessions &show,
                   const std::function<std::optional<SelectedSessions>()> &select);
void tellOfNothingToShow(IOverlays &overlays);

// Reads downloads for a screen, which `show` fills with the outcome. The user is told when it cannot. Keep
// the job as long as the screen.
template <class Read, class Show>
std::unique_ptr<BackgroundJob> readAndShow(IOverlays &overlays, Read read, Show show)
{
    using Outcome = std::invoke_result_t<Read>;
    overlays.showBusyIndicator();
    const auto loaded = [&overlays, show](const Outcome &outcome) {
        if (outcome.status == ParseStatusEnum::COMPLETE)
            show(outcome);
        else
            overlays.showMessageOverlay(MessageOverlayType::Caution, QStringLiteral("Trend Load Failed"),
                                        userText(outcome.status), {});
        overlays.closeBusyIndicator();
    };
    const auto failed = [&overlays](const std::exception &error) {
        qWarning("%s", error.what());
        overlays.closeBusyIndicator();
        tellOfNothingToShow(overlays);
    };
    return std::make_unique<BackgroundJob>([read](const std::stop_token &) { return read(); }, loaded, failed,
                                           nullptr);
}
