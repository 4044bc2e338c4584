#include "model/shared/CombineDialogs.h"

#include "foundation/DurationText.h"
#include "model/SessionCombiner.h"
#include "model/shared/OverlayTexts.h"

namespace {

void ask(IOverlays &overlays, MessageOverlayViewType type, const char *title, const QString &text,
         const std::function<std::vector<qint64>()> &change, const CombineDone &done)
{
    const auto accepted = [&overlays, title, change, done] {
        std::vector<qint64> sessionIds;
        if (!attempt(overlays, [&] { sessionIds = change(); }))
            return;
        if (!sessionIds.empty()) {
            done(sessionIds);
            return;
        }
        overlays.showMessageOverlay(
            MessageOverlayViewType::Fail, QString::fromUtf8(title),
            QStringLiteral("Nothing was changed: the original sessions could not be found."), {});
    };
    overlays.showQuestionOverlay(type, QString::fromUtf8(title), text, accepted, {});
}

} // namespace

void askToCombine(IOverlays &overlays, DataLibrary &library, std::vector<qint64> sessionIds,
                  const CombineDone &done)
{
    const QString count = countText(std::ssize(sessionIds), QStringLiteral("continuous session"));
    const auto combine = [&library, sessionIds = std::move(sessionIds)] {
        const std::optional<ContinuousSession> combined = combineTrendSessions(library, sessionIds);
        return combined ? std::vector{combined->continuous_session_id} : std::vector<qint64>();
    };
    ask(overlays, MessageOverlayViewType::Combine, OverlayTexts::TREND_MERGE_TITLE,
        QLatin1String(OverlayTexts::TREND_MERGE_MSG) + QStringLiteral("\n\n") + count, combine, done);
}

void askToUncombine(IOverlays &overlays, DataLibrary &library, qint64 combinedSessionId,
                    const CombineDone &done)
{
    const auto uncombine = [&library, combinedSessionId] {
        return uncombineTrendSessions(library, combinedSessionId);
    };
    ask(overlays, MessageOverlayViewType::Uncombine, OverlayTexts::TREND_DISPERSE_TITLE,
        OverlayTexts::TREND_DISPERSE_MSG, uncombine, done);
}
