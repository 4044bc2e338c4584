// The sessions of the local database: continuous recordings, recordings that join several others, and spot
// checks. Each comes with the patient that it is associated with.
#pragma once

#include "persistence/Database.h"
#include "persistence/Page.h"
#include "trend/Samples.h"
#include "trend/catalogue/SpotCheckItems.h"

#include <functional>
#include <map>

template <class Row> struct WithPatient : Row {
    std::optional<PatientVM> patient;
};
using ContinuousSession = WithPatient<ContinuousSessionVM>;
using SpotCheckSession = WithPatient<SpotCheckVM>;

// What lists are sorted by. Equal sessions keep their order whichever way the list is turned.
enum class ContinuousSessionFilterRole {
    StartDateTime = 0,
    StartDate = 1,
    StartTime = 2,
    Duration = 3,
    Comments = 4,
    PatientLabel = 5
};
enum class SpotCheckSessionFilterRole {
    SpotCheckId = 0, // leaves the order as it is, and so does the end time, which spot checks do not have
    SpotCheckStartTime = 1,
    SpotCheckEndTime = 2,
    SpotCheckPatientLabel = 3
};

class ContinuousSessionRepository {
public:
    explicit ContinuousSessionRepository(DatabaseManager &database) : m_database(database) {}

    ContinuousSessionVM createContinuousSession(ContinuousSessionVM session);
    // False when there is no such session.
    bool updateContinuousSession(qint64 sessionId, const std::function<void(ContinuousSessionVM &)> &change);

    std::optional<ContinuousSession> getContinuousSession(qint64 sessionId);
    // In the order of the ids. Unknown ones are left out.
    std::vector<ContinuousSession> getContinuousSessions(const std::vector<qint64> &sessionIds);

    // When each session that is listed lasted, by its id. Quick enough to ask for at every click.
    std::map<qint64, TimeRange> getRangesFromImport(qint64 importId);

    // Without a patient: takes the sessions away from theirs. The figures of all patients concerned follow.
    void associateSessions(const std::vector<qint64> &sessionIds, std::optional<qint64> patientId);

    // Off the lists, behind a combined session. Its edits, events and sensor settings go.
    void hideContinuousSession(qint64 sessionId);

    // Edits, events and sensor settings go with the session. Its links with combined sessions stay: whoever
    // takes a combined session apart reads them afterwards.
    void deleteContinuousSession(qint64 sessionId);
    void deleteContinuousSessionsFromImport(qint64 importId); // links too

    // Lists leave out what stands behind a combined session.
    std::vector<ContinuousSession> getAllContinuousSessionsFromImport(qint64 importId,
                                                                      ContinuousSessionFilterRole filterRole,
                                                                      OrderRole orderRole);
    std::vector<ContinuousSession> getAllContinuousSessionsFromPatient(qint64 patientId,
                                                                       ContinuousSessionFilterRole filterRole,
                                                                       OrderRole orderRole);
    Page<ContinuousSession> fetchContinuousSessionDataFromImport(qint64 importId, int fromIndex, int amount,
                                                                 ContinuousSessionFilterRole filterRole,
                                                                 OrderRole orderRole);
    Page<ContinuousSession> fetchContinuousSessionDataFromPatient(qint64 patientId, int fromIndex, int amount,
                                                                  ContinuousSessionFilterRole filterRole,
                                                                  OrderRole orderRole);

private:
    DatabaseManager &m_database;
};

class SpotCheckSessionRepository {
public:
    explicit SpotCheckSessionRepository(DatabaseManager &database) : m_database(database) {}

    void createSpotCheckSession(SpotCheckVM session); // throws when its id is taken
    bool updateSpotCheckSession(qint64 sessionId, const std::function<void(SpotCheckVM &)> &change);

    std::optional<SpotCheckSession> getSpotCheckSession(qint64 sessionId);
    std::vector<SpotCheckSession> getSpotCheckSessions(const std::vector<qint64> &sessionIds);
    std::vector<SpotCheckVM> getAllSpotChecks() { return m_database.getAllItems<SpotCheckVM>(); }

    void associateSessions(const std::vector<qint64> &sessionIds, std::optional<qint64> patientId);

    void deleteSpotCheckSession(qint64 sessionId);
    void deleteSpotCheckSessionsFromImport(qint64 importId);

    std::vector<SpotCheckSession> getAllSpotCheckSessionsFromImport(qint64 importId,
                                                                    SpotCheckSessionFilterRole filterRole,
                                                                    OrderRole orderRole);
    std::vector<SpotCheckSession>
    getAllSpotCheckSessionsWithPatient(qint64 patientId, SpotCheckSessionFilterRole filterRole,
                                       OrderRole orderRole, std::optional<SpotCheckTypeEnum> type = {});
    // Grouped, those with a patient come first and the others follow by time; else all come as stored.
    Page<SpotCheckSession> fetchSpotCheckSessionDataFromImport(qint64 importId, int fromIndex, int amount,
                                                               SpotCheckSessionFilterRole filterRole,
                                                               OrderRole orderRole,
                                                               std::optional<SpotCheckTypeEnum> type = {},
                                                               bool groupByAssociatedPatient = true);
    Page<SpotCheckSession> fetchSpotCheckSessionDataFromPatient(qint64 patientId, int fromIndex, int amount,
                                                                SpotCheckSessionFilterRole filterRole,
                                                                OrderRole orderRole,
                                                                std::optional<SpotCheckTypeEnum> type = {});

private:
    DatabaseManager &m_database;
};

// Which sessions a combined session joins.
class CombinedSessionRepository {
public:
    explicit CombinedSessionRepository(DatabaseManager &database) : m_database(database) {}

    void createCombinedSession(qint64 combinedSessionId, const std::vector<qint64> &sessionIds);
    std::vector<qint64> getOriginalSessionIds(qint64 combinedSessionId);
    void deleteCombinedSession(qint64 combinedSessionId); // the links alone

private:
    DatabaseManager &m_database;
};
