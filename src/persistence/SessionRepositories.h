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
    std::optional<PatientRow> patient;
};
using ContinuousSession = WithPatient<ContinuousSessionRow>;

// One sampling period of the session after its last sample. The next one may begin there, and no moment
// between them is without a session.
qint64 sessionEndMs(const ContinuousSessionRow &session);
using SpotCheckSession = WithPatient<SpotCheckRow>;

// What lists are sorted by. Equal sessions keep their order whichever way the list is turned.
namespace ContinuousSessionColumn {
Q_NAMESPACE
enum class Enum {
    StartDateTime = 0,
    StartDate = 1,
    StartTime = 2,
    Duration = 3,
    Comments = 4,
    PatientLabel = 5
};
Q_ENUM_NS(Enum)
using enum Enum;
} // namespace ContinuousSessionColumn

namespace SpotCheckSessionColumn {
Q_NAMESPACE
enum class Enum {
    SpotCheckId = 0, // leaves the order as it is, and so does the end time, which spot checks do not have
    SpotCheckStartTime = 1,
    SpotCheckEndTime = 2,
    SpotCheckPatientLabel = 3
};
Q_ENUM_NS(Enum)
using enum Enum;
} // namespace SpotCheckSessionColumn

// Which sessions a list holds, by default the oldest first. Name the import or the patient.
struct ContinuousSessionQuery {
    std::optional<qint64> importId{};
    std::optional<qint64> patientId{};
    ContinuousSessionColumn::Enum column = ContinuousSessionColumn::StartDateTime;
    Qt::SortOrder order = Qt::AscendingOrder;
};
struct SpotCheckQuery {
    std::optional<qint64> importId{};
    std::optional<qint64> patientId{};
    std::optional<SpotCheckTypeEnum> type{};
    SpotCheckSessionColumn::Enum column = SpotCheckSessionColumn::SpotCheckStartTime;
    Qt::SortOrder order = Qt::AscendingOrder;
    bool isGrouped = false; // those with a patient come first, the others follow by time
};

class ContinuousSessionRepository {
public:
    explicit ContinuousSessionRepository(Database &database) : m_database(database) {}

    ContinuousSessionRow createContinuousSession(ContinuousSessionRow session);
    // False when there is no such session.
    bool updateContinuousSession(qint64 sessionId, const std::function<void(ContinuousSessionRow &)> &change);
    // In place of the one that the user saw. What somebody else has written since stays before it. Answers
    // what is stored now; nothing when the session is gone from the lists.
    std::optional<QString> enterComment(qint64 sessionId, const QString &known, const QString &comment);

    // Also one that stands behind a combined session.
    std::optional<ContinuousSession> getContinuousSession(qint64 sessionId);
    // In the order of the ids. Left out are unknown ones, and those behind a combined session: what is stored
    // for them, nobody would see.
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

    // Leaves out what stands behind a combined session.
    Page<ContinuousSession> list(const ContinuousSessionQuery &query, const PageRequest &wanted = {});

private:
    Database &m_database;
};

class SpotCheckSessionRepository {
public:
    explicit SpotCheckSessionRepository(Database &database) : m_database(database) {}

    void createSpotCheckSession(SpotCheckRow session); // throws when its id is taken
    bool updateSpotCheckSession(qint64 sessionId, const std::function<void(SpotCheckRow &)> &change);
    std::optional<QString> enterComment(qint64 sessionId, const QString &known, const QString &comment);

    std::optional<SpotCheckSession> getSpotCheckSession(qint64 sessionId);
    std::vector<SpotCheckSession> getSpotCheckSessions(const std::vector<qint64> &sessionIds);
    std::vector<SpotCheckRow> getAllSpotChecks() { return m_database.getAllItems<SpotCheckRow>(); }
    std::vector<SpotCheckRow> getSpotChecksFromImport(qint64 importId);

    void associateSessions(const std::vector<qint64> &sessionIds, std::optional<qint64> patientId);

    void deleteSpotCheckSession(qint64 sessionId);
    void deleteSpotCheckSessionsFromImport(qint64 importId);

    Page<SpotCheckSession> list(const SpotCheckQuery &query, const PageRequest &wanted = {});

private:
    Database &m_database;
};

// Which sessions a combined session joins.
class CombinedSessionRepository {
public:
    explicit CombinedSessionRepository(Database &database) : m_database(database) {}

    void createCombinedSession(qint64 combinedSessionId, const std::vector<qint64> &sessionIds);
    std::vector<qint64> getOriginalSessionIds(qint64 combinedSessionId);
    std::vector<ContinuousSessionRow> getOriginalSessions(qint64 combinedSessionId);
    void deleteCombinedSession(qint64 combinedSessionId); // the links alone

private:
    Database &m_database;
};
