/*
 * Tells what selected spot checks have in common, and groups loaded ones by type in order of time.
 */
#include "model/shared/SessionRecords.h"

namespace {

template <class Value>
bool allHaveTheSame(const std::vector<SpotCheckSession> &sessions, Value SpotCheckVM::*member)
{
    // Looks for two neighbours that differ; if there are none, all are equal. An empty list
    // therefore counts as equal, too.
    return std::adjacent_find(sessions.begin(), sessions.end(),
                              [&](const SpotCheckSession &a, const SpotCheckSession &b) {
                                  return a.*member != b.*member;
                              }) == sessions.end();
}

} // namespace

std::optional<SpotCheckTypeEnum> SelectedSpotCheckSessionInfo::sessionType() const
{
    // The test for an empty list must come first, as front() needs an element.
    if (sessions.empty() || !sessions.front().type || !allHaveTheSame(sessions, &SpotCheckVM::type))
        return std::nullopt;
    return getByValue<SpotCheckTypeEnum>(*sessions.front().type);
}

bool SelectedSpotCheckSessionInfo::canBeTrended() const
{
    // sessionType() is empty without sessions, so an empty selection cannot be trended.
    return sessionType() && allHaveTheSame(sessions, &SpotCheckVM::patient_id);
}

QStringList SelectedSpotCheckSessionInfo::filePathList() const
{
    QStringList folders;
    for (const SpotCheckSession &session : sessions)
        folders += session.download_directory;
    // Sessions may share a folder; the first mention keeps its place, so A, B, A becomes A, B.
    folders.removeDuplicates();
    return folders;
}

SessionRecordInformation::SessionRecordInformation(std::vector<SpotCheckSessionInformation> sessions)
{
    // Sorted before they are distributed, so each type's list ascends in time, and equal times
    // keep their given order.
    std::ranges::stable_sort(sessions, {}, [](const SpotCheckSessionInformation &session) {
        return session.sessionDataVM->header.timeStamp;
    });
    for (SpotCheckSessionInformation &session : sessions) {
        // A session whose type is not recognised is left out and not counted.
        if (const auto type = spotCheckType(session.sessionDataVM->header.key.eventInfoType))
            sessionDataMap[*type].push_back(std::move(session));
    }
}

int SessionRecordInformation::spotCheckCount(SpotCheckTypeEnum type) const
{
    const auto sessions = sessionDataMap.find(type);
    return sessions == sessionDataMap.end() ? 0 : static_cast<int>(sessions->second.size());
}
