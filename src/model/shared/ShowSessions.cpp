/*
 * Looks up a selection and hands it to the screen function for its kind. A failed lookup ends
 * there, while one that finds nothing leads to a message.
 */
#include "model/shared/ShowSessions.h"

#include "model/shared/OverlayTexts.h"

void selectAndShow(IOverlays &overlays, const ShowSessions &show,
                   const std::function<std::optional<SelectedSessions>()> &select)
{
    std::optional<SelectedSessions> selection;
    if (!attempt(overlays, [&] { selection = select(); }))
        return;
    if (!selection) { // another Nelvar on the same library deleted or combined it
        tellOfNothingToShow(overlays);
    } else if (const auto *session = std::get_if<SelectedContinuousSessions>(&*selection)) {
        // An empty function must not be called, as std::function would throw.
        if (show.continuous)
            show.continuous(*session);
    } else if (show.spotChecks) {
        // Whatever is not continuous is taken as spot checks here.
        show.spotChecks(std::get<SelectedSpotChecks>(*selection));
    }
}

void tellOfNothingToShow(IOverlays &overlays)
{
    overlays.showMessageOverlay(MessageOverlayType::Fail, QStringLiteral("ERROR"),
                                OverlayTexts::TREND_VIEW_ERROR_MSG, {});
}
