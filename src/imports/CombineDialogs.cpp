/*
 * Asks the user before sessions are combined or a combined one is taken apart, and names what
 * would be lost. askToCombine() and askToUncombine() each build two functions, one that collects
 * the losses and one that makes the change, and hand them to ask(). That runs the first for the
 * question and, once the user accepts, again in one transaction with the change. `done` gets the
 * ids of the resulting sessions. The overlays and the library are captured by reference and must
 * live until the answer.
 */
#include "imports/CombineDialogs.h"

#include "foundation/DurationText.h"
#include "model/ListedNames.h"
#include "model/SessionCombiner.h"
#include "ui/OverlayTexts.h"

namespace {

// Names what the user set for the sessions that does not fit others. Empty without any.
QString discardedEdits(DataLibrary &library, const std::vector<qint64> &sessionIds)
{
    bool hasCrop = false;
    bool hasBaseline = false;
    bool hasLimit = false;
    for (const qint64 id : sessionIds) {
        // Once a crop is found, further sessions are not asked for theirs.
        hasCrop = hasCrop || library.editRepo.getTrendEdits({id}).crop;
        for (const RegOxConfigRow &sensor : library.editRepo.getRegOxConfigs(id)) {
            hasBaseline = hasBaseline || sensor.base_line_value;
            hasLimit = hasLimit || sensor.auc_limit_value;
        }
    }
    // Each kind is named once, however many sessions have it, and in this fixed order: two cropped
    // sessions and one with a baseline give "crop, baseline".
    QStringList kinds;
    if (hasCrop)
        kinds += QStringLiteral("crop");
    if (hasBaseline)
        kinds += QStringLiteral("baseline");
    if (hasLimit)
        kinds += QStringLiteral("AUC limit");
    return kinds.isEmpty() ? QString()
                           : OverlayTexts::TREND_EDITS_DISCARDED_MSG + kinds.join(QStringLiteral(", "));
}

// Names what the user noted in the pauses of a combined session. Empty without any.
QString hiddenEvents(DataLibrary &library, qint64 combinedSessionId)
{
    // Starts with the events of the combined session and strikes out those that fall within one of
    // its recordings. What remains lies in the pauses.
    std::vector<PlacedEvent> events = library.editRepo.getManualEvents({combinedSessionId});
    const std::vector<qint64> recordings =
        library.combinedSessionRepo.getOriginalSessionIds(combinedSessionId);
    for (const qint64 id : recordings) {
        const std::optional<ContinuousSession> recording = library.continuousRepo.getContinuousSession(id);
        // The start belongs to a recording, its end does not: with one from 1000 to 5000 ms, an
        // event at 1000 is struck out and one at 5000 stays, unless another recording covers it. A
        // recording that is not found strikes out nothing.
        std::erase_if(events, [&recording](const PlacedEvent &event) {
            return recording && recording->start_date_milliseconds <= event.timeMs &&
                   event.timeMs < sessionEndMs(*recording);
        });
    }
    if (events.empty() || recordings.empty()) // it cannot be taken apart
        return {};
    const DateTimeFormatter formatter(library.dateTimeFormat());
    QStringList names;
    for (const PlacedEvent &event : events)
        names += formatter.fromMillis(event.timeMs) + QLatin1Char(' ') + event.label();
    return OverlayTexts::TREND_EVENTS_HIDDEN_MSG + listNames(names);
}

// What the answer takes from the user.
struct Losses {
    QString named;
    // Not part of the question's text, but compared with it: a session that is given another
    // patient while the question is open stops the change.
    std::vector<std::optional<qint64>> patients; // of each session

    bool operator==(const Losses &) const = default;
};

std::vector<std::optional<qint64>> patientsOf(DataLibrary &library, const std::vector<qint64> &sessionIds)
{
    std::vector<std::optional<qint64>> patients;
    // A session without a patient adds an empty entry, so that assigning one later makes a
    // difference too.
    for (const ContinuousSession &session : library.continuousRepo.getContinuousSessions(sessionIds))
        patients.push_back(session.patient_id);
    return patients;
}

// `losses` runs twice and must only read. `change` returns the ids of the new state, or none when
// it found nothing to change. `title` is kept as a bare pointer until the answer, so it has to be
// a lasting constant.
void ask(IOverlays &overlays, DataLibrary &library, MessageOverlayType::Enum type, const char *title,
         const QString &text, const std::function<Losses()> &losses,
         const std::function<std::vector<qint64>()> &change, const CombineDone &done)
{
    Losses known;
    // When the losses cannot be read, no question is asked: the user would agree to something
    // unknown.
    if (!attempt(overlays, [&] { known = losses(); }))
        return;
    // `known` is copied, so it stays what the user was shown.
    const auto changeAsNamed = [&library, losses, change, known] {
        return library.database.transaction([&] {
            // Compared inside the transaction, so that no edit can slip in between this test and
            // the change. The exception leaves before change() runs, and attempt() below then
            // returns false.
            if (losses() != known)
                throw DatabaseError(QStringLiteral("The sessions were edited meanwhile. Please try again."));
            return change();
        });
    };
    const auto accepted = [&overlays, title, changeAsNamed, done] {
        std::vector<qint64> sessionIds;
        if (!attempt(overlays, [&] { sessionIds = changeAsNamed(); }))
            return;
        // `done` is called just for a change that took place; an empty list leads to the message
        // below.
        if (!sessionIds.empty()) {
            done(sessionIds);
            return;
        }
        overlays.showMessageOverlay(
            MessageOverlayType::Fail, QString::fromUtf8(title),
            QStringLiteral("Nothing was changed: the original sessions could not be found."), {});
    };
    // `named` is empty when nothing would be lost, and the question then stands without an
    // addition.
    overlays.showQuestionOverlay(type, QString::fromUtf8(title), text + known.named, accepted, {});
}

} // namespace

void askToCombine(IOverlays &overlays, DataLibrary &library, const std::vector<qint64> &sessionIds,
                  const CombineDone &done)
{
    const QString count = countText(std::ssize(sessionIds), QStringLiteral("continuous session"));
    // The ids are copied, because the answer may come after the caller's list is gone.
    const auto combine = [&library, sessionIds] {
        const std::optional<ContinuousSession> combined = combineTrendSessions(library, sessionIds);
        // Combining yields one session or none; ask() takes the empty list as "not found".
        return combined ? std::vector{combined->continuous_session_id} : std::vector<qint64>();
    };
    const auto losses = [&library, sessionIds] {
        return Losses{discardedEdits(library, sessionIds), patientsOf(library, sessionIds)};
    };
    ask(overlays, library, MessageOverlayType::Combine, OverlayTexts::TREND_COMBINE_TITLE,
        QLatin1String(OverlayTexts::TREND_COMBINE_MSG) + QStringLiteral("\n\n") + count, losses, combine,
        done);
}

void askToUncombine(IOverlays &overlays, DataLibrary &library, qint64 combinedSessionId,
                    const CombineDone &done)
{
    const auto uncombine = [&library, combinedSessionId] {
        return uncombineTrendSessions(library, combinedSessionId);
    };
    const auto losses = [&library, combinedSessionId] {
        // Taking a session apart can cost both its own edits and the events in its pauses, so both
        // texts are joined. Either may be empty.
        return Losses{discardedEdits(library, {combinedSessionId}) + hiddenEvents(library, combinedSessionId),
                      patientsOf(library, {combinedSessionId})};
    };
    ask(overlays, library, MessageOverlayType::Uncombine, OverlayTexts::TREND_UNCOMBINE_TITLE,
        OverlayTexts::TREND_UNCOMBINE_MSG, losses, uncombine, done);
}
