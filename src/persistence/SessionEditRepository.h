// What the user changed of continuous sessions or added to them: the crop, cuts, events, and settings for the
// sensors of regional oximetry.
#pragma once

#include "persistence/Database.h"
#include "trend/Events.h"
#include "trend/TrendEdits.h"

#include <functional>

class SessionEditRepository {
public:
    explicit SessionEditRepository(Database &database) : m_database(database) {}

    // Sessions that are shown together have the cuts of all, and no crop: each is cropped for itself.
    TrendEdits getTrendEdits(const std::vector<qint64> &sessionIds);
    // What the user accepts of an edit: the channel's cuts, in place of the former ones and each within its
    // session, and the crop when there is one. False when a session is gone; nothing is stored then.
    bool saveTrendEdits(const std::vector<qint64> &sessionIds, int channelId,
                        const std::vector<TimeRange> &cuts, std::optional<TimeRange> crop = std::nullopt);
    // All of them, or the crop or the cuts alone.
    void deleteTrendEdits(const std::vector<qint64> &sessionIds,
                          std::optional<ModificationType> type = std::nullopt);
    // Gives each of the other sessions what lies within it.
    void moveCuts(qint64 fromSessionId, const std::vector<qint64> &toSessionIds);

    // Of all these sessions, by time.
    std::vector<PlacedEvent> getManualEvents(const std::vector<qint64> &sessionIds);
    // Into the first of the sessions that was recorded at the event's time; the event gets its id. False when
    // there is none, and nothing is stored.
    bool createNewManualEvent(PlacedEvent &event, const std::vector<qint64> &sessionIds);
    // With its time an event may move to another of the sessions. False when there is none at that time, or
    // the event is not stored any more.
    bool updateManualEvent(const PlacedEvent &event, const std::vector<qint64> &sessionIds);
    bool deleteManualEvent(qint64 manualEventId); // false when it is not stored any more
    // Gives each event to that of the other sessions which was recorded at its time; one in a pause to the
    // session before.
    void moveManualEvents(qint64 fromSessionId, const std::vector<qint64> &toSessionIds);

    std::vector<RegOxConfigRow> getRegOxConfigs(qint64 sessionId);
    // An absent value removes the stored one. False when a session is gone; nothing is stored then.
    bool saveRegOxConfig(const std::vector<qint64> &sessionIds, int sensorId,
                         std::optional<int> baseLineValue, std::optional<int> aucLimitValue);
    void deleteRegOxConfigs(const std::vector<qint64> &sessionIds);

private:
    bool storeForAll(const std::vector<qint64> &sessionIds,
                     const std::function<void(const ContinuousSessionRow &)> &store);
    std::optional<qint64> sessionAt(qint64 timeMs, const std::vector<qint64> &sessionIds);

    Database &m_database;
};
