/*
 * Replaces several sessions by one that spans them, and reverses that. Both directions run in a
 * transaction and follow the same pattern: read the rows, move events and cuts to the sessions
 * that will be listed, then hide or delete what they came from and update the import's counts.
 * Combinations do not nest: one that is joined again is dissolved, and its recordings go behind
 * the new session. Comments are listed by start time both when they are joined and when they are
 * taken apart.
 */
#include "model/SessionCombiner.h"

#include "model/JoinedComments.h"
#include "model/SelectedSessions.h"

namespace {

// Takes a copy because it sorts. The order must be the same for joinedSession() and
// giveCommentBack(), since the second separates what the first has put together.
template <class Session> QStringList commentsByTime(std::vector<Session> sessions)
{
    std::ranges::sort(sessions, {}, &Session::start_date_milliseconds);
    QStringList comments;
    for (const Session &session : sessions)
        comments += session.comment;
    return comments;
}

ContinuousSessionRow joinedSession(const std::vector<ContinuousSession> &sessions)
{
    ContinuousSessionRow joined;
    joined.import_id = sessions.front().import_id;
    joined.download_directory = sessions.front().download_directory;
    const auto [startMs, endMs] = wholeRange(sessions);
    joined.start_date_milliseconds = startMs;
    joined.end_date_milliseconds = endMs;
    // The stored end is that of the last sample, but the duration includes its sampling period:
    // from 0 to a last sample at 58000 with a period of 2000 ms makes 60 s, not 58.
    joined.duration_sec = (latestEndMs(sessions) - startMs) / 1000;
    joined.isEmpty = std::ranges::all_of(sessions, &ContinuousSession::isEmpty);
    joined.isOriginal = false;
    joined.comment = joinedComments(commentsByTime(sessions));
    return joined;
}

// None for a recording.
std::vector<qint64> joinedBy(DataLibrary &library, const ContinuousSessionRow &session)
{
    if (session.isOriginal)
        return {};
    return library.combinedSessionRepo.getOriginalSessionIds(session.continuous_session_id);
}

// What was written into the combination's comment since it was made.
void giveCommentBack(DataLibrary &library, const ContinuousSessionRow &combined)
{
    const std::vector<ContinuousSessionRow> recordings =
        library.combinedSessionRepo.getOriginalSessions(combined.continuous_session_id);
    // Collected before the loop changes the recordings, so each is compared with the same list of
    // former comments.
    const QStringList comments = commentsByTime(recordings);
    for (const ContinuousSessionRow &each : recordings) {
        library.continuousRepo.updateContinuousSession(
            each.continuous_session_id, [&](ContinuousSessionRow &recording) {
                recording.comment = commentApart(recording.comment, comments, combined.comment);
            });
    }
}

// The recordings are found through the combination's id, so their ids must be read and the comment
// given back before this is called.
void deleteCombination(DataLibrary &library, qint64 sessionId)
{
    library.combinedSessionRepo.deleteCombinedSession(sessionId);
    library.continuousRepo.deleteContinuousSession(sessionId);
}

// Hides a recording. Of a combination only the recordings are left. Answers what is hidden now.
std::vector<qint64> putBehind(DataLibrary &library, const ContinuousSessionRow &session)
{
    // The recordings of a combination are hidden already, so it is enough to delete the
    // combination and pass them on. Joining A+B with C thus gives a combination of A, B and C.
    std::vector<qint64> recordings = joinedBy(library, session);
    if (!recordings.empty()) {
        giveCommentBack(library, session);
        deleteCombination(library, session.continuous_session_id);
        return recordings;
    }
    library.continuousRepo.hideContinuousSession(session.continuous_session_id);
    return {session.continuous_session_id};
}

} // namespace

// Takes the chosen sessions out of the ranges of the first one's import, widening the whole range
// with each. What remains in the map are the sessions that were not chosen, and these decide.
bool canBeCombined(DataLibrary &library, const std::vector<qint64> &sessionIds)
{
    const auto first = sessionIds.size() > 1 ? library.continuousRepo.getContinuousSession(sessionIds.front())
                                             : std::nullopt;
    if (!first)
        return false;
    std::map<qint64, TimeRange> others = library.continuousRepo.getRangesFromImport(first->import_id);
    TimeRange whole{first->start_date_milliseconds, first->end_date_milliseconds};
    for (const qint64 id : sessionIds) {
        const auto session = others.extract(id);
        // Fails for a session of another import, and also for an id that is given twice, since its
        // entry is gone after the first time.
        if (!session)
            return false;
        whole.startMs = std::min(whole.startMs, session.mapped().startMs);
        whole.endMs = std::max(whole.endMs, session.mapped().endMs);
    }
    // What lies between them would be shown as a part of the joined session, and may be another patient's.
    return std::ranges::none_of(others, [&whole](const auto &other) {
        // Only a session that lies strictly inside is in the way. With a whole range of 1000 to
        // 9000, one of 3000 to 4000 prevents the joining, one of 500 to 2000 does not.
        return other.second.startMs > whole.startMs && other.second.endMs < whole.endMs;
    });
}

std::optional<ContinuousSession> combineTrendSessions(DataLibrary &library,
                                                      const std::vector<qint64> &sessionIds)
{
    return library.database.transaction([&]() -> std::optional<ContinuousSession> {
        if (!canBeCombined(library, sessionIds))
            return std::nullopt;
        const std::vector<ContinuousSession> sessions =
            library.continuousRepo.getContinuousSessions(sessionIds);

        // Created before the loop, because events and cuts can only be moved once the new id
        // exists.
        const ContinuousSessionRow joined =
            library.continuousRepo.createContinuousSession(joinedSession(sessions));
        const qint64 id = joined.continuous_session_id;
        // The patients are still known afterwards from the rows read above, which commonPatient()
        // uses below.
        library.continuousRepo.associateSessions(sessionIds, std::nullopt);
        std::vector<qint64> recordings;
        for (const ContinuousSession &session : sessions) {
            // Events and cuts have to move first: putBehind() deletes the session when it is a
            // combination.
            library.editRepo.moveManualEvents(session.continuous_session_id, {id});
            library.editRepo.moveCuts(session.continuous_session_id, {id});
            std::ranges::copy(putBehind(library, session), std::back_inserter(recordings));
        }
        library.combinedSessionRepo.createCombinedSession(id, recordings);
        library.continuousRepo.associateSessions({id}, commonPatient(sessions));
        library.importRepo.updateSessionCounts(joined.import_id);
        // Read again, since the row made above does not have the patient that was linked after it.
        return library.continuousRepo.getContinuousSession(id);
    });
}

std::vector<qint64> uncombineTrendSessions(DataLibrary &library, qint64 combinedSessionId)
{
    return library.database.transaction([&] {
        std::vector<qint64> restored;
        const std::optional<ContinuousSession> combined =
            library.continuousRepo.getContinuousSession(combinedSessionId);
        if (!combined)
            return restored;
        const std::vector<qint64> recordings = joinedBy(library, *combined);
        giveCommentBack(library, *combined);
        for (const qint64 id : recordings) {
            // A recording that can no longer be updated is left out of the answer, and gets no
            // events or cuts.
            if (library.continuousRepo.updateContinuousSession(
                    id, [](ContinuousSessionRow &session) { session.isVisible = true; }))
                restored.push_back(id);
        }
        // Without a session to take over the events and cuts, the combination must stay. A plain
        // recording also ends here, as it has no recordings behind it.
        if (restored.empty())
            return restored;

        // Has to come before the combination is deleted, while its events and cuts still hang on
        // its id.
        library.editRepo.moveManualEvents(combinedSessionId, restored);
        library.editRepo.moveCuts(combinedSessionId, restored);
        library.continuousRepo.associateSessions(restored, std::nullopt);
        deleteCombination(library, combinedSessionId);
        library.importRepo.updateSessionCounts(combined->import_id);
        return restored;
    });
}
