/*
 * Turns chosen session ids into one value that screens and reports work from, and answers what a
 * group of sessions or spot checks has in common. The rows are read first and their number is
 * compared with that of the ids; range, end and patient are then taken from these rows, which must
 * not be empty. Spot checks for a report are sorted by time before they are split by type.
 */
#include "model/SelectedSessions.h"

namespace {

// Looks for two neighbours that differ. A list of none or one passes, so sessionType() tests for
// emptiness itself.
template <class Value>
bool allHaveTheSame(const std::vector<SpotCheckSession> &sessions, Value SpotCheckRow::*member)
{
    return std::adjacent_find(sessions.begin(), sessions.end(),
                              [&](const SpotCheckSession &a, const SpotCheckSession &b) {
                                  return a.*member != b.*member;
                              }) == sessions.end();
}

// A combination is replaced by the recordings behind it, so the gaps between them stay known. A
// recording stands for itself.
std::vector<TimeRange> recordedRanges(DataLibrary &library, const std::vector<ContinuousSession> &sessions)
{
    std::vector<TimeRange> ranges;
    for (const ContinuousSession &session : sessions) {
        const std::vector<ContinuousSessionRow> recordings =
            session.isOriginal
                ? std::vector<ContinuousSessionRow>{session}
                : library.combinedSessionRepo.getOriginalSessions(session.continuous_session_id);
        for (const ContinuousSessionRow &recording : recordings)
            ranges.push_back({recording.start_date_milliseconds, recording.end_date_milliseconds});
    }
    return ranges;
}

} // namespace

std::optional<SelectedContinuousSessions>
readSelectedContinuousSessions(DataLibrary &library, const std::vector<qint64> &sessionIds)
{
    const std::vector<ContinuousSession> sessions = library.continuousRepo.getContinuousSessions(sessionIds);
    if (sessions.empty() || sessions.size() != sessionIds.size())
        return std::nullopt;
    SelectedContinuousSessions selection;
    selection.sessionIds = sessionIds;
    selection.startDateTimeMs = wholeRange(sessions).startMs;
    selection.endDateTimeMs = latestEndMs(sessions);
    if (sessions.size() == 1) {
        selection.comment = EditedComment(sessions.front().comment);
        // A combination whose comment has 90 characters gets a limit of 60 + 90 = 150, so there is
        // still room to type.
        if (!sessions.front().isOriginal) // it began with those of its recordings
            selection.commentLength += selection.comment.text.size();
    }
    selection.edits = library.editRepo.getTrendEdits(sessionIds);
    selection.folder = library.placeOfDownload(sessions.front().download_directory);
    selection.recording = recordedRanges(library, sessions);
    selection.patientId = commonPatient(sessions);
    return selection;
}

TimeRange wholeRange(const std::vector<ContinuousSession> &sessions)
{
    using Session = ContinuousSession;
    return {std::ranges::min(sessions, {}, &Session::start_date_milliseconds).start_date_milliseconds,
            std::ranges::max(sessions, {}, &Session::end_date_milliseconds).end_date_milliseconds};
}

// Compares the ends with the sampling period included, so the session with the last sample need
// not be the one that decides.
qint64 latestEndMs(const std::vector<ContinuousSession> &sessions)
{
    return sessionEndMs(std::ranges::max(sessions, {}, sessionEndMs));
}

// A session without a patient differs from one that has a patient, so such a mix gives nothing.
// Needs at least one session.
std::optional<qint64> commonPatient(const std::vector<ContinuousSession> &sessions)
{
    const std::optional<qint64> patientId = sessions.front().patient_id;
    return std::ranges::all_of(sessions, [&](const auto &session) { return session.patient_id == patientId; })
               ? patientId
               : std::nullopt;
}

std::optional<SpotCheckTypeEnum> SelectedSpotChecks::sessionType() const
{
    if (sessions.empty() || !sessions.front().type || !allHaveTheSame(sessions, &SpotCheckRow::type))
        return std::nullopt;
    return getByValue<SpotCheckTypeEnum>(*sessions.front().type);
}

bool SelectedSpotChecks::canBeTrended() const
{
    return sessionType() && allHaveTheSame(sessions, &SpotCheckRow::patient_id);
}

SpotChecksByType::SpotChecksByType(std::vector<ReportedSpotCheck> sessions)
{
    // Sorting before the split leaves the list of each type in order of time. Checks of the same
    // time keep the order they came in.
    std::ranges::stable_sort(
        sessions, {}, [](const ReportedSpotCheck &session) { return session.measured->header.timeStamp; });
    for (ReportedSpotCheck &session : sessions) {
        // A check whose type is not recognised is left out, so the counts can add up to less than
        // what was passed in.
        if (const auto type = spotCheckType(session.measured->header.key.eventInfoType))
            sessionDataMap[*type].push_back(std::move(session));
    }
}

int SpotChecksByType::spotCheckCount(SpotCheckTypeEnum type) const
{
    const auto sessions = sessionDataMap.find(type);
    return sessions == sessionDataMap.end() ? 0 : static_cast<int>(sessions->second.size());
}
