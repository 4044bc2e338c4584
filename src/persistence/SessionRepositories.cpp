/*
 * Reads, lists, changes and deletes sessions through Database, mostly with templates that serve
 * continuous sessions and spot checks alike, while the class methods pick the row type and the
 * condition. A list is made in two steps: first the ids of all sessions it holds are sorted, then
 * full rows with their patients are read for the page shown. Deleting sessions or giving them to
 * another patient also concerns the patients' figures, so the patients are noted before the rows
 * change and updated afterwards. Edits and links are found through the sessions' own rows and
 * therefore have to be deleted before them.
 */
#include "persistence/SessionRepositories.h"

#include "persistence/PatientRepository.h"
#include "persistence/SortedList.h"

#include <set>

namespace {

// The column has no alias before it because the text goes into deletions and subqueries on a
// single table, where "session" is not defined.
const QString ONE_SESSION = QStringLiteral("continuous_session_id = ?");

using SortKeys::lowerCase;
using SortKeys::number;

// The column is an SQL expression that is pasted into the statement as text, so it has to be a
// literal from this file. The key function turns its value into what is compared.
struct SortRule {
    const char *column;
    SortKey (*key)(const QVariant &value);
};
// Every row gets the same key 0, so the order that the query gave them is what remains.
constexpr SortRule AS_STORED{"0", number};
// As local clocks showed them. For thousands of sessions QDateTime would take several frames.
constexpr SortRule BY_DATE{
    "strftime('%Y%m%d', session.start_date_milliseconds / 1000, 'unixepoch', 'localtime')", number};
// The digits run from the largest unit to the smallest, so comparing them as numbers compares the
// clock times: 09:30:00 gives 093000 and comes before 14:05:09 with 140509, whatever the day. The
// stored milliseconds are divided by 1000 because 'unixepoch' counts seconds.
constexpr SortRule BY_TIME{
    "strftime('%H%M%S', session.start_date_milliseconds / 1000, 'unixepoch', 'localtime')", number};

// Texts are compared in lower case, so "anna" and "Anna" stand together. A number that is no
// enumerator passes the switch and leaves the order as stored.
SortRule sortRule(ContinuousSessionColumn::Enum role)
{
    switch (role) {
    case ContinuousSessionColumn::StartDateTime:
        return {"session.start_date_milliseconds", number};
    case ContinuousSessionColumn::StartDate:
        return BY_DATE;
    case ContinuousSessionColumn::StartTime:
        return BY_TIME;
    case ContinuousSessionColumn::Duration:
        return {"session.duration_sec", number};
    case ContinuousSessionColumn::Comments:
        return {"session.comment", lowerCase};
    case ContinuousSessionColumn::PatientLabel:
        return {"patient.label", lowerCase};
    }
    return AS_STORED;
}

SortRule sortRule(SpotCheckSessionColumn::Enum role)
{
    switch (role) {
    case SpotCheckSessionColumn::SpotCheckStartTime:
        return {"session.spot_check_time_milliseconds", number};
    case SpotCheckSessionColumn::SpotCheckPatientLabel:
        return {"patient.label", lowerCase};
    case SpotCheckSessionColumn::SpotCheckId:
    case SpotCheckSessionColumn::SpotCheckEndTime:
        break;
    }
    return AS_STORED;
}

// The left join keeps sessions without a patient, with nulls in the patient's columns. Both tables
// get the alias "session", so columns and conditions can be written once for either row type.
// Columns and condition become part of the statement's text; whatever comes from outside belongs
// into the values, which are bound.
template <class Row>
QSqlQuery select(Database &database, const QString &columns, const QString &condition,
                 const QVariantList &values)
{
    return database.execute(QStringLiteral("SELECT %1 FROM %2 AS session LEFT JOIN patient "
                                           "ON patient.patient_id = session.patient_id WHERE %3")
                                .arg(columns, QLatin1String(Table<Row>::name), condition),
                            values);
}

// What a list holds.
struct Listed {
    // Each question mark takes the value at the same position in the list below, so whoever
    // appends a condition with one has to append its value too.
    QString condition;
    QVariantList values;
    const char *order; // that sessions keep where their sort key is the same
};

// The patient decides when both are named. Sessions of a patient keep the order of time where sort
// keys are equal, those of an import the order of their row ids.
template <class Query> Listed listedBy(const Query &query, const char *byTime)
{
    if (query.patientId)
        return {QStringLiteral("session.patient_id = ?"), {*query.patientId}, byTime};
    // A query that names neither import nor patient ends here, as value() throws
    // std::bad_optional_access.
    return {QStringLiteral("session.import_id = ?"), {query.importId.value()}, "session.rowid"};
}

// Reads no more than the id and the sort value of each session, since the list may be long and
// only a page of it is shown. ORDER BY settles the order among equal keys; the sorting itself is
// done by the other sortedIds, which takes the query and the key function.
template <class Row>
std::vector<qint64> sortedIds(Database &database, const Listed &listed, SortRule rule, Qt::SortOrder order)
{
    // The '%Y%m%d' of a sort rule gets through arg() unharmed, because only a percent sign with a
    // number counts as a place marker.
    const QString columns =
        QStringLiteral("session.%1, %2").arg(Sql::primaryKey<Row>(), QLatin1String(rule.column));
    const QString condition = listed.condition + QLatin1String(" ORDER BY ") + QLatin1String(listed.order);
    return sortedIds(select<Row>(database, columns, condition, listed.values), rule.key, order);
}

// Reads sessions and patients with one query. The session's columns come first, so the patient's
// are found by their offset.
template <class Row>
std::vector<WithPatient<Row>> getSessions(Database &database, std::span<const qint64> ids)
{
    // Also the index of the first patient column: after 12 session columns, numbered 0 to 11, the
    // patient begins at 12.
    constexpr int SESSION_COLUMNS = std::tuple_size_v<decltype(Table<Row>::columns)>;
    const QString columns = Sql::columnList<Row>(QStringLiteral("session.")) + QLatin1String(", ") +
                            Sql::columnList<PatientRow>(QStringLiteral("patient."));
    return readByIds<Row>(ids, [&](const QString &condition, const QVariantList &values) {
        std::vector<WithPatient<Row>> sessions;
        // The alias is put directly before the condition, which therefore has to begin with the
        // name of the column.
        QSqlQuery query = select<Row>(database, columns, QLatin1String("session.") + condition, values);
        while (query.next()) {
            sessions.push_back({Sql::readRow<Row>(query), {}});
            // This reference is good for one turn of the loop only, as the next push_back may move
            // the elements.
            WithPatient<Row> &session = sessions.back();
            // A null here means that the join found no patient, be it that none is associated or
            // that the id leads nowhere. It relies on the first column of PatientRow being filled
            // for every stored patient.
            if (!query.isNull(SESSION_COLUMNS))
                session.patient = Sql::readRow<PatientRow>(query, SESSION_COLUMNS);
        }
        // next() answers false after the last row and also after an error, so the loop's end alone
        // does not prove that all rows were read.
        Sql::requireEnd(query);
        return sessions;
    });
}

template <class Row> std::optional<WithPatient<Row>> getSession(Database &database, qint64 id)
{
    // The array is a temporary that lasts until the call has returned, long enough for the span
    // that views it.
    std::vector<WithPatient<Row>> sessions = getSessions<Row>(database, std::array{id});
    return sessions.empty() ? std::nullopt : std::optional(std::move(sessions.front()));
}

// If a page shows 50 of 5000 ids, only those 50 are read as full rows.
template <class Row>
Page<WithPatient<Row>> getPage(Database &database, const std::vector<qint64> &ids, const PageRequest &wanted)
{
    return pageOf(ids, wanted,
                  [&](std::span<const qint64> shown) { return getSessions<Row>(database, shown); });
}

// Patients lose them from their figures.
template <class Row> void deleteSessions(Database &database, const QString &condition, qint64 id)
{
    // Noted before the deletion, since afterwards no row tells whose sessions they were. The
    // condition must have exactly one question mark, and an OR in it would need brackets, as it
    // follows an AND.
    std::vector<qint64> patientIds;
    QSqlQuery patients = database.execute(
        QStringLiteral("SELECT DISTINCT patient_id FROM %1 WHERE patient_id IS NOT NULL AND %2")
            .arg(QLatin1String(Table<Row>::name), condition),
        {id});
    while (patients.next())
        patientIds.push_back(patients.value(0).toLongLong());
    Sql::requireEnd(patients);

    database.deleteRows<Row>(condition, {id});
    // Only now are the rows gone, so that the figures are updated without them. DISTINCT above has
    // made this one update for each patient, however many sessions were deleted.
    for (const qint64 patientId : patientIds)
        PatientRepository(database).updateSessionFigures(patientId);
}

template <class Row>
void associate(Database &database, const std::vector<qint64> &sessionIds, std::optional<qint64> patientId)
{
    database.transaction([&] {
        // Checked before the loop, so that nothing has been changed yet when this throws.
        if (patientId && !database.getItemFromPrimaryKey<PatientRow>(*patientId))
            throw DatabaseError(QStringLiteral("The patient is no longer in it."));
        // A set, because sessions often share a patient. When two sessions of patient 3 and one of
        // patient 5 go to patient 7, it holds 3, 5 and 7, and three updates do instead of six.
        std::set<qint64> concerned;
        for (const qint64 sessionId : sessionIds) {
            database.updateItem<Row>(sessionId, [&](Row &session) {
                // The former patient has to be noted before the assignment below overwrites it.
                // Both sides count: one loses the session, the other gains it.
                for (const std::optional<qint64> &patient : {session.patient_id, patientId}) {
                    if (patient)
                        concerned.insert(*patient);
                }
                session.patient_id = patientId;
            });
        }
        // Waits until all sessions are changed, as a patient may be concerned by several of them.
        for (const qint64 patient : concerned)
            PatientRepository(database).updateSessionFigures(patient);
    });
}

// Both of them, where neither may be lost.
QString joinedComment(const QString &own, const QString &added)
{
    // With one of them empty there is nothing to separate: "" and "b" give "b", while "a" and "b"
    // give "a; b".
    if (own.isEmpty() || added.isEmpty())
        return own + added;
    return own + QStringLiteral("; ") + added;
}

// Say the user saw "a" and enters "b". If "a" is still stored, "b" replaces it; if it has become
// "c" meanwhile, "c; b" is stored. An unchanged entry, or one equal to what is stored, changes
// nothing, and clearing the text leaves the other's "c" whole.
template <class Row>
std::optional<QString> enterComment(Database &database, qint64 id, const QString &known,
                                    const QString &comment)
{
    std::optional<QString> stored;
    database.updateItem<Row>(id, [&](Row &session) {
        if (session.comment == known)
            session.comment = comment;
        else if (comment != known && comment != session.comment)
            session.comment = joinedComment(session.comment, comment);
        // Set only when a row was found, so an unknown id gives an empty answer.
        stored = session.comment;
    });
    return stored;
}

// What belongs to the sessions that meet the condition.
void deleteEdits(Database &database, const QString &condition, qint64 id)
{
    // The condition speaks of columns of continuous_session, such as import_id, so the edits are
    // found through the ids of the sessions that meet it.
    const QString ofSessions =
        QStringLiteral("continuous_session_id IN "
                       "(SELECT continuous_session_id FROM continuous_session WHERE %1)")
            .arg(condition);
    database.deleteRows<ModificationRow>(ofSessions, {id});
    database.deleteRows<ManualEventRow>(ofSessions, {id});
    database.deleteRows<RegOxConfigRow>(ofSessions, {id});
}

void deleteContinuousSessions(Database &database, const QString &condition, qint64 id)
{
    // Must come first: once the sessions are deleted, the subquery finds none and their edits
    // would stay behind.
    deleteEdits(database, condition, id);
    deleteSessions<ContinuousSessionRow>(database, condition, id);
}

} // namespace

// A session that starts at 1000000 and lasts 10 s ends at 1010000 if its stored end lies before
// that. If the stored end is 1010000 itself, the duration reached only to the last sample, and one
// sampling period is added.
qint64 sessionEndMs(const ContinuousSessionRow &session)
{
    const qint64 endMs = session.start_date_milliseconds + session.duration_sec * 1000;
    // The stored duration of some combined sessions ends with the last sample.
    return endMs > session.end_date_milliseconds ? endMs : session.end_date_milliseconds + SAMPLE_PERIOD_MS;
}

ContinuousSessionRow ContinuousSessionRepository::createContinuousSession(ContinuousSessionRow session)
{
    m_database.transaction([&] {
        // Has to come before the id is read, as the new row gets its id here. Links of a new
        // combined session can only be created after this method has returned, because it deletes
        // all links with that id.
        m_database.createNewItem(session);
        // Libraries of earlier releases hold links of deleted sessions, with ids that are still to come.
        const qint64 id = session.continuous_session_id;
        m_database.deleteRows<CombinedSession>(
            QStringLiteral("combined_session_id = ? OR continuous_session_id = ?"), {id, id});
    });
    return session;
}

bool ContinuousSessionRepository::updateContinuousSession(
    qint64 sessionId, const std::function<void(ContinuousSessionRow &)> &change)
{
    return m_database.updateItem<ContinuousSessionRow>(sessionId, change);
}

std::optional<QString> ContinuousSessionRepository::enterComment(qint64 sessionId, const QString &known,
                                                                 const QString &comment)
{
    return m_database.transaction([&]() -> std::optional<QString> {
        // A session behind a combined one counts as gone here, although its row is still stored.
        // The check shares a transaction with the writing.
        if (getContinuousSessions({sessionId}).empty())
            return std::nullopt;
        // The leading colons reach the template above; without them the name would mean this
        // method.
        return ::enterComment<ContinuousSessionRow>(m_database, sessionId, known, comment);
    });
}

std::optional<ContinuousSession> ContinuousSessionRepository::getContinuousSession(qint64 sessionId)
{
    return getSession<ContinuousSessionRow>(m_database, sessionId);
}

std::vector<ContinuousSession>
ContinuousSessionRepository::getContinuousSessions(const std::vector<qint64> &sessionIds)
{
    std::vector<ContinuousSession> sessions = getSessions<ContinuousSessionRow>(m_database, sessionIds);
    // Removes the hidden ones without disturbing the order of the others.
    std::erase_if(sessions, [](const ContinuousSession &session) { return !session.isVisible; });
    return sessions;
}

// Takes three columns and no patient. The ranges end where the stored end is, without the sampling
// period that sessionEndMs may add.
std::map<qint64, TimeRange> ContinuousSessionRepository::getRangesFromImport(qint64 importId)
{
    QSqlQuery query = m_database.execute(
        QStringLiteral("SELECT continuous_session_id, start_date_milliseconds, end_date_milliseconds "
                       "FROM continuous_session WHERE import_id = ? AND isVisible"),
        {importId});
    std::map<qint64, TimeRange> ranges;
    while (query.next())
        ranges.insert(
            {query.value(0).toLongLong(), {query.value(1).toLongLong(), query.value(2).toLongLong()}});
    Sql::requireEnd(query);
    return ranges;
}

void ContinuousSessionRepository::associateSessions(const std::vector<qint64> &sessionIds,
                                                    std::optional<qint64> patientId)
{
    associate<ContinuousSessionRow>(m_database, sessionIds, patientId);
}

void ContinuousSessionRepository::hideContinuousSession(qint64 sessionId)
{
    m_database.transaction([&] {
        deleteEdits(m_database, ONE_SESSION, sessionId);
        updateContinuousSession(sessionId, [](ContinuousSessionRow &session) { session.isVisible = false; });
    });
}

void ContinuousSessionRepository::deleteContinuousSession(qint64 sessionId)
{
    m_database.transaction([&] { deleteContinuousSessions(m_database, ONE_SESSION, sessionId); });
}

void ContinuousSessionRepository::deleteContinuousSessionsFromImport(qint64 importId)
{
    m_database.transaction([&] {
        const QString sessions =
            QStringLiteral("(SELECT continuous_session_id FROM continuous_session WHERE import_id = ?)");
        // Both uses of the subquery have a question mark of their own, hence the import's id
        // twice. The links go before the sessions, since the subquery needs the sessions' rows to
        // find them.
        m_database.deleteRows<CombinedSession>(
            QStringLiteral("combined_session_id IN %1 OR continuous_session_id IN %1").arg(sessions),
            {importId, importId});
        deleteContinuousSessions(m_database, QStringLiteral("import_id = ?"), importId);
    });
}

Page<ContinuousSession> ContinuousSessionRepository::list(const ContinuousSessionQuery &query,
                                                          const PageRequest &wanted)
{
    Listed listed = listedBy(query, "session.start_date_milliseconds, session.rowid");
    listed.condition += QLatin1String(" AND session.isVisible");
    // Ids and rows come from separate queries. Read together, they cannot differ by a session that
    // was deleted in between.
    return m_database.readTogether([&] {
        return getPage<ContinuousSessionRow>(
            m_database,
            sortedIds<ContinuousSessionRow>(m_database, listed, sortRule(query.column), query.order), wanted);
    });
}

void SpotCheckSessionRepository::createSpotCheckSession(SpotCheckRow session)
{
    m_database.createNewItem(session);
}

bool SpotCheckSessionRepository::updateSpotCheckSession(qint64 sessionId,
                                                        const std::function<void(SpotCheckRow &)> &change)
{
    return m_database.updateItem<SpotCheckRow>(sessionId, change);
}

std::optional<QString> SpotCheckSessionRepository::enterComment(qint64 sessionId, const QString &known,
                                                                const QString &comment)
{
    return ::enterComment<SpotCheckRow>(m_database, sessionId, known, comment);
}

std::optional<SpotCheckSession> SpotCheckSessionRepository::getSpotCheckSession(qint64 sessionId)
{
    return getSession<SpotCheckRow>(m_database, sessionId);
}

std::vector<SpotCheckSession>
SpotCheckSessionRepository::getSpotCheckSessions(const std::vector<qint64> &sessionIds)
{
    return getSessions<SpotCheckRow>(m_database, sessionIds);
}

std::vector<SpotCheckRow> SpotCheckSessionRepository::getSpotChecksFromImport(qint64 importId)
{
    return m_database.getItems<SpotCheckRow>(QStringLiteral("import_id = ?"), {importId});
}

void SpotCheckSessionRepository::associateSessions(const std::vector<qint64> &sessionIds,
                                                   std::optional<qint64> patientId)
{
    associate<SpotCheckRow>(m_database, sessionIds, patientId);
}

void SpotCheckSessionRepository::deleteSpotCheckSession(qint64 sessionId)
{
    m_database.transaction(
        [&] { deleteSessions<SpotCheckRow>(m_database, QStringLiteral("spot_check_id = ?"), sessionId); });
}

void SpotCheckSessionRepository::deleteSpotCheckSessionsFromImport(qint64 importId)
{
    m_database.transaction(
        [&] { deleteSessions<SpotCheckRow>(m_database, QStringLiteral("import_id = ?"), importId); });
}

Page<SpotCheckSession> SpotCheckSessionRepository::list(const SpotCheckQuery &query,
                                                        const PageRequest &wanted)
{
    Listed listed = listedBy(query, "session.spot_check_time_milliseconds, session.rowid");
    if (query.type) {
        listed.condition += QLatin1String(" AND session.type = ?");
        // Follows the id of the import or patient, in the order of the question marks.
        listed.values += Sql::fromValue(query.type);
    }
    // Works on a copy of the list's condition, so that the group of one call does not end up in
    // the next.
    const auto ids = [&](const char *group, SpotCheckSessionColumn::Enum column) {
        Listed grouped = listed;
        grouped.condition += QLatin1String(group);
        return sortedIds<SpotCheckRow>(m_database, grouped, sortRule(column), query.order);
    };
    return m_database.readTogether([&] {
        if (!query.isGrouped)
            return getPage<SpotCheckRow>(m_database, ids("", query.column), wanted);
        // The page is cut from the joined list and may contain both groups: 4 and 9 with a
        // patient, 2 and 7 without, give 4, 9, 2, 7. The joined patient is tested, not the
        // session's own field, so a session whose patient is not found belongs to the second
        // group, just as getSessions shows it.
        std::vector<qint64> all = ids(" AND patient.patient_id IS NOT NULL", query.column);
        // Sorted by start time whatever column was chosen, but in the direction that was asked
        // for.
        std::ranges::copy(ids(" AND patient.patient_id IS NULL", SpotCheckSessionColumn::SpotCheckStartTime),
                          std::back_inserter(all));
        return getPage<SpotCheckRow>(m_database, all, wanted);
    });
}

void CombinedSessionRepository::createCombinedSession(qint64 combinedSessionId,
                                                      const std::vector<qint64> &sessionIds)
{
    m_database.transaction([&] {
        for (const qint64 sessionId : sessionIds) {
            CombinedSession link{combinedSessionId, sessionId};
            m_database.createNewItem(link);
        }
    });
}

// Reads the links alone, so it also names sessions that have been deleted since.
std::vector<qint64> CombinedSessionRepository::getOriginalSessionIds(qint64 combinedSessionId)
{
    std::vector<qint64> ids;
    for (const CombinedSession &link :
         m_database.getItems<CombinedSession>(QStringLiteral("combined_session_id = ?"), {combinedSessionId}))
        ids.push_back(link.continuous_session_id);
    return ids;
}

// Gives only sessions whose rows still exist, and hidden ones among them, as nothing here asks for
// isVisible.
std::vector<ContinuousSessionRow> CombinedSessionRepository::getOriginalSessions(qint64 combinedSessionId)
{
    return m_database.getItems<ContinuousSessionRow>(
        QStringLiteral("continuous_session_id IN "
                       "(SELECT continuous_session_id FROM combined_session WHERE combined_session_id = ?)"),
        {combinedSessionId});
}

void CombinedSessionRepository::deleteCombinedSession(qint64 combinedSessionId)
{
    m_database.deleteRows<CombinedSession>(QStringLiteral("combined_session_id = ?"), {combinedSessionId});
}
