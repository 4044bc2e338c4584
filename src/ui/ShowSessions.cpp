#include "ui/ShowSessions.h"

#include "ui/OverlayTexts.h"

void selectAndShow(IOverlays &overlays, const ShowSessions &show,
                   const std::function<std::optional<SelectedSessions>()> &select)
{
    std::optional<SelectedSessions> selection;
    if (!attempt(overlays, [&] { selection = select(); }))
        return;
    if (selection)
        show(*selection);
    else // another Nelvar on the same library deleted or combined it
        tellOfNothingToShow(overlays);
}

void tellOfNothingToShow(IOverlays &overlays)
{
    overlays.showMessageOverlay(MessageOverlayType::Fail, QStringLiteral("ERROR"),
                                OverlayTexts::TREND_VIEW_ERROR_MSG, {});
}
