/*
 * Asks the user before sessions are combined or separated, and makes the change on a yes. Both
 * entry points hand ask() a function that does the work and returns the ids of the resulting
 * sessions. ask() names the edits that would be lost, and once accepted runs that function in a
 * transaction and passes the ids to `done`. The callbacks hold references to the overlays and the
 * library, so both must outlive the open question.
 */
#include "model/shared/CombineDialogs.h"

#include "foundation/DurationText.h"
#include "model/SessionCombiner.h"
#include "model/shared/OverlayTexts.h"

namespace {

// What the user set for the sessions that does not fit others. Empty without any.
QString discardedEdits(DataLibrary &library, const std::vector<qint64> &sessionIds)
{
    bool hasCrop = false;
    bool hasBaseline = false;
    bool hasLimit = false;
    for (const qint64 id : sessionIds) {
        hasCrop = hasCrop || library.editRepo.getTrendEdits({id}).crop;
        for (const RegOxConfigRow &sensor : library.editRepo.getRegOxConfigs(id)) {
            hasBaseline = hasBaseline || sensor.base_line_value;
            hasLimit = hasLimit || sensor.auc_limit_value;
        }
    }
    // Each kind is named once and in fixed order, however many sessions have it: two crops and a
    // limit give "crop, AUC limit". ask() relies on this when it compares two such texts.
    QStringList kinds;
    if (hasCrop)
        kinds += QStringLiteral("crop");
    if (hasBaseline)
        kinds += QStringLiteral("baseline");
    if (hasLimit)
        kinds += QStringLiteral("AUC limit");
    return kinds.join(QStringLiteral(", "));
}

// `title` is kept as a bare pointer until the answer, so its text must live that long. `change`
// returns no ids when it found nothing to change.
void ask(IOverlays &overlays, DataLibrary &library, MessageOverlayType::Enum type, const char *title,
         QString text, const std::vector<qint64> &changedIds,
         const std::function<std::vector<qint64>()> &change, const CombineDone &done)
{
    QString discarded;
    // If the edits cannot be read, the question is not asked, as it could not say what gets lost.
    if (!attempt(overlays, [&] { discarded = discardedEdits(library, changedIds); }))
        return;
    if (!discarded.isEmpty())
        text += QLatin1String(OverlayTexts::TREND_EDITS_DISCARDED_MSG) + discarded;
    const auto changeAsNamed = [&library, changedIds, change, discarded] {
        return library.database.transaction([&] {
            // Looked up again in the same transaction as the change, since edits may have come
            // while the question was open. If "crop" has become "crop, baseline", the user agreed
            // to something else, and this throws before anything is changed.
            if (discardedEdits(library, changedIds) != discarded)
                throw DatabaseError(QStringLiteral("The sessions were edited meanwhile. Please try again."));
            return change();
        });
    };
    const auto accepted = [&overlays, title, changeAsNamed, done] {
        std::vector<qint64> sessionIds;
        if (!attempt(overlays, [&] { sessionIds = changeAsNamed(); }))
            return;
        if (!sessionIds.empty()) {
            // Called after the transaction has ended, so the receiver can load the new sessions.
            done(sessionIds);
            return;
        }
        overlays.showMessageOverlay(
            MessageOverlayType::Fail, QString::fromUtf8(title),
            QStringLiteral("Nothing was changed: the original sessions could not be found."), {});
    };
    overlays.showQuestionOverlay(type, QString::fromUtf8(title), text, accepted, {});
}

} // namespace

void askToCombine(IOverlays &overlays, DataLibrary &library, const std::vector<qint64> &sessionIds,
                  const CombineDone &done)
{
    const QString count = countText(std::ssize(sessionIds), QStringLiteral("continuous session"));
    const auto combine = [&library, sessionIds] {
        const std::optional<ContinuousSession> combined = combineTrendSessions(library, sessionIds);
        // No combined session becomes an empty list, which ask() reports as nothing changed.
        return combined ? std::vector{combined->continuous_session_id} : std::vector<qint64>();
    };
    ask(overlays, library, MessageOverlayType::Combine, OverlayTexts::TREND_COMBINE_TITLE,
        QLatin1String(OverlayTexts::TREND_COMBINE_MSG) + QStringLiteral("\n\n") + count, sessionIds, combine,
        done);
}

void askToUncombine(IOverlays &overlays, DataLibrary &library, qint64 combinedSessionId,
                    const CombineDone &done)
{
    const auto uncombine = [&library, combinedSessionId] {
        return uncombineTrendSessions(library, combinedSessionId);
    };
    ask(overlays, library, MessageOverlayType::Uncombine, OverlayTexts::TREND_UNCOMBINE_TITLE,
        OverlayTexts::TREND_UNCOMBINE_MSG, {combinedSessionId}, uncombine, done);
}
