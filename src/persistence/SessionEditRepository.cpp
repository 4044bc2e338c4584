/*
 * Stores what is edited on recorded sessions: cuts and crops, manual events and RegOx values, each
 * a row tied to one session by continuous_session_id. For several sessions at once, rowsOf()
 * collects the rows of them all, and storeForAll() writes to all of them or to none. An event
 * instead belongs to the one session that sessionAt() finds for its time. The move methods hand
 * the rows of one session on to others, cuts clipped to each, events assigned by lastSessionAt().
 * Transactions must be able to nest, since saveTrendEdits() calls deleteTrendEdits() within that
 * of storeForAll().
 */
#include "persistence/SessionEditRepository.h"

#include "persistence/SessionRepositories.h"

namespace {

template <class Row> std::vector<Row> rowsOf(Database &database, const std::vector<qint64> &sessionIds)
{
    // The rows come in the order of sessionIds, not of time; callers that need them by time sort
    // them afterwards.
    std::vector<Row> rows;
    for (const qint64 sessionId : sessionIds) {
        const std::vector<Row> found =
            database.getItems<Row>(QStringLiteral("continuous_session_id = ?"), {sessionId});
        rows.insert(rows.end(), found.begin(), found.end());
    }
    return rows;
}

void addModification(Database &database, qint64 sessionId, TimeRange range,
                     std::optional<int> cutChannelId = std::nullopt)
{
    ModificationRow row;
    row.continuous_session_id = sessionId;
    row.start_date_milliseconds = range.startMs;
    row.end_date_milliseconds = range.endMs;
    row.modification_channel_uuid = cutChannelId;
    // The channel alone decides the type: a cut belongs to one channel, a crop is stored without
    // any.
    row.modification_type = cutChannelId ? ModificationType::Cut : ModificationType::Crop;
    database.createNewItem(row);
}

// Each within the session: what lies outside it is another one's.
void addCuts(Database &database, const ContinuousSessionRow &session, int channelId,
             const std::vector<TimeRange> &cuts)
{
    for (const TimeRange &cut : cuts) {
        // In a session from 1000 to 5000, a cut from 4000 to 7000 becomes 4000 to 5000. One from
        // 6000 to 7000 becomes 6000 to 5000, and the test below skips it because its end lies
        // before its start. A cut that only touches the border is kept with equal ends.
        const TimeRange inside{std::max(cut.startMs, session.start_date_milliseconds),
                               std::min(cut.endMs, session.end_date_milliseconds)};
        if (inside.startMs <= inside.endMs)
            addModification(database, session.continuous_session_id, inside, channelId);
    }
}

PlacedEvent readEvent(const ManualEventRow &row)
{
    PlacedEvent event;
    event.manualEventId = row.manual_event_id;
    event.timeMs = row.event_date_milliseconds;
    event.eventId = static_cast<int>(row.event_id.value_or(0));
    event.eventData = row.event_data;
    event.isUserAdded = true;
    // For a custom event both columns hold its own id, put there by writeEvent(), and no type or
    // category. They stay unset here, which is also how writeEvent() recognises the event as
    // custom when it is saved again.
    if (!row.is_custom) {
        event.eventTypeId = row.event_type_id;
        event.eventCategoryId = row.event_category_id;
    }
    return event;
}

void writeEvent(const PlacedEvent &event, ManualEventRow &row)
{
    // The row must already have its manual_event_id, because a custom event stores it in two more
    // columns. The session is left to the caller.
    row.event_date_milliseconds = event.timeMs;
    row.event_id = event.eventId;
    row.is_user_added = true;
    row.is_custom = !event.eventTypeId;
    // A custom event keeps its own text; for the others the label is stored.
    row.event_data = row.is_custom ? event.eventData : event.label();
    row.event_type_id = event.eventTypeId;
    row.event_category_id = event.eventCategoryId;
    if (row.is_custom) // these are stored with their own id in place of both
        row.event_type_id = row.event_category_id = row.manual_event_id;
}

// Of those that had begun by then the one that lasted longest; before all of them the first. They come by
// their start.
qint64 lastSessionAt(qint64 timeMs, const std::vector<ContinuousSession> &sessions)
{
    // The sessions must be sorted by start for this search, and there must be at least one for
    // front(). A session that starts exactly at timeMs counts as begun.
    const auto later =
        std::ranges::upper_bound(sessions, timeMs, {}, &ContinuousSession::start_date_milliseconds);
    if (later == sessions.begin())
        return sessions.front().continuous_session_id;
    // The latest end decides, not the latest start: with sessions from 0 to 100 and from 20 to 50,
    // an event at 70 goes to the first. Of equal ends the session that comes first is taken.
    return std::max_element(sessions.begin(), later,
                            [](const ContinuousSession &a, const ContinuousSession &b) {
                                return a.end_date_milliseconds < b.end_date_milliseconds;
                            })
        ->continuous_session_id;
}

} // namespace

TrendEdits SessionEditRepository::getTrendEdits(const std::vector<qint64> &sessionIds)
{
    auto rows = rowsOf<ModificationRow>(m_database, sessionIds);
    // rowsOf() goes session by session, so the sort is what brings the cuts of several sessions
    // into one order of time.
    std::ranges::stable_sort(rows, {}, &ModificationRow::start_date_milliseconds);
    TrendEdits edits;
    for (const ModificationRow &row : rows) {
        const TimeRange range{row.start_date_milliseconds, row.end_date_milliseconds};
        if (range.endMs < range.startMs) // earlier versions stored cuts behind the session so
            continue;
        // A cut without a channel is passed over, since there is no list to put it in. A crop
        // counts only when a single session is asked for; of several crop rows the one with the
        // latest start remains.
        if (row.modification_type == ModificationType::Cut && row.modification_channel_uuid)
            addCut(edits.cuts[*row.modification_channel_uuid], range);
        else if (row.modification_type == ModificationType::Crop && sessionIds.size() == 1)
            edits.crop = range;
    }
    return edits;
}

bool SessionEditRepository::saveTrendEdits(const std::vector<qint64> &sessionIds, int channelId,
                                           const std::vector<TimeRange> &cuts, std::optional<TimeRange> crop)
{
    // Replaces the stored cuts of this channel in each session, so an empty list removes them.
    // Cuts of other channels stay.
    return storeForAll(sessionIds, [&](const ContinuousSessionRow &session) {
        const qint64 id = session.continuous_session_id;
        m_database.deleteRows<ModificationRow>(
            QStringLiteral("continuous_session_id = ? AND modification_type = ? " // crops may name a channel
                           "AND modification_channel_uuid = ?"),
            {id, Sql::fromValue(ModificationType::Cut), channelId});
        addCuts(m_database, session, channelId, cuts);
        // Without a crop the stored one stays as it is; deleteTrendEdits() is the way to remove
        // it. A given crop replaces the old one and, unlike the cuts, is stored in full for each
        // session.
        if (crop) {
            deleteTrendEdits({id}, ModificationType::Crop);
            addModification(m_database, id, *crop);
        }
    });
}

void SessionEditRepository::deleteTrendEdits(const std::vector<qint64> &sessionIds,
                                             std::optional<ModificationType> type)
{
    m_database.transaction([&] {
        for (const qint64 id : sessionIds) {
            // When type is bound as NULL, ifnull() compares the column with itself, so rows of
            // both types go. IS rather than = makes this true even for a row whose type is NULL.
            m_database.deleteRows<ModificationRow>(
                QStringLiteral(
                    "continuous_session_id = ? AND modification_type IS ifnull(?, modification_type)"),
                {id, Sql::fromValue(type)});
        }
    });
}

void SessionEditRepository::moveCuts(qint64 fromSessionId, const std::vector<qint64> &toSessionIds)
{
    m_database.transaction([&] {
        // Must be read before the rows are deleted. As the deletion also comes before the adding,
        // the old session may itself be among the new ones. Its crop is not moved.
        const TrendEdits edits = getTrendEdits({fromSessionId});
        deleteTrendEdits({fromSessionId}, ModificationType::Cut);
        for (const ContinuousSession &session :
             ContinuousSessionRepository(m_database).getContinuousSessions(toSessionIds)) {
            // Each session gets the part of a cut that lies within it, so a cut across two
            // sessions is divided between them. What lies in none of them is dropped.
            for (const auto &[channelId, cuts] : edits.cuts)
                addCuts(m_database, session, channelId, cuts);
        }
    });
}

std::vector<PlacedEvent> SessionEditRepository::getManualEvents(const std::vector<qint64> &sessionIds)
{
    std::vector<PlacedEvent> events;
    for (const ManualEventRow &row : rowsOf<ManualEventRow>(m_database, sessionIds))
        events.push_back(readEvent(row));
    // A stable sort, so events at the same time keep the order in which they were read.
    std::ranges::stable_sort(events, {}, &PlacedEvent::timeMs);
    return events;
}

std::optional<qint64> SessionEditRepository::sessionAt(qint64 timeMs, const std::vector<qint64> &sessionIds)
{
    for (const ContinuousSession &session :
         ContinuousSessionRepository(m_database).getContinuousSessions(sessionIds)) {
        // The start belongs to the session, the end does not, so where one session ends as the
        // next begins, an event at that moment goes to the next. Where sessions overlap, the first
        // in the list is taken.
        if (session.start_date_milliseconds <= timeMs && timeMs < sessionEndMs(session))
            return session.continuous_session_id;
    }
    return std::nullopt;
}

bool SessionEditRepository::createNewManualEvent(PlacedEvent &event, const std::vector<qint64> &sessionIds)
{
    const std::optional<qint64> sessionId = sessionAt(event.timeMs, sessionIds);
    if (!sessionId)
        return false;
    // The row is created first because writeEvent() needs its id for a custom event, then filled
    // and saved. One transaction covers both, so that no row without its event stays behind.
    event.manualEventId = m_database.transaction([&] {
        ManualEventRow row;
        row.continuous_session_id = *sessionId;
        m_database.createNewItem(row);
        writeEvent(event, row);
        m_database.updateItem(row);
        return row.manual_event_id;
    });
    return true;
}

bool SessionEditRepository::updateManualEvent(const PlacedEvent &event, const std::vector<qint64> &sessionIds)
{
    // Looked up again because the event may have been moved in time, and then perhaps into another
    // session. A time outside all given sessions changes nothing and gives false.
    const std::optional<qint64> sessionId = sessionAt(event.timeMs, sessionIds);
    return sessionId && m_database.updateItem<ManualEventRow>(event.manualEventId, [&](ManualEventRow &row) {
        row.continuous_session_id = *sessionId;
        writeEvent(event, row);
    });
}

bool SessionEditRepository::deleteManualEvent(qint64 manualEventId)
{
    // False when no row had this id.
    return m_database.deleteRows<ManualEventRow>(QStringLiteral("manual_event_id = ?"), {manualEventId}) > 0;
}

void SessionEditRepository::moveManualEvents(qint64 fromSessionId, const std::vector<qint64> &toSessionIds)
{
    std::vector<ContinuousSession> sessions =
        ContinuousSessionRepository(m_database).getContinuousSessions(toSessionIds);
    // The events then stay where they are; lastSessionAt() needs at least one session.
    if (sessions.empty())
        return;
    // lastSessionAt() searches by halves and relies on this order.
    std::ranges::sort(sessions, {}, &ContinuousSession::start_date_milliseconds);
    m_database.transaction([&] {
        // Unlike cuts, no event is dropped: one outside all the sessions still gets the one that
        // lastSessionAt() picks.
        for (ManualEventRow &event : rowsOf<ManualEventRow>(m_database, {fromSessionId})) {
            event.continuous_session_id = lastSessionAt(event.event_date_milliseconds, sessions);
            m_database.updateItem(event);
        }
    });
}

std::vector<RegOxConfigRow> SessionEditRepository::getRegOxConfigs(qint64 sessionId)
{
    return rowsOf<RegOxConfigRow>(m_database, {sessionId});
}

bool SessionEditRepository::saveRegOxConfig(const std::vector<qint64> &sessionIds, int sensorId,
                                            std::optional<int> baseLineValue,
                                            std::optional<int> aucLimitValue)
{
    return storeForAll(sessionIds, [&](const ContinuousSessionRow &session) {
        RegOxConfigRow row{0, session.continuous_session_id, sensorId, baseLineValue, aucLimitValue};
        // The old row goes first, so that a session does not gather several rows for one sensor.
        m_database.deleteRows<RegOxConfigRow>(QStringLiteral("continuous_session_id = ? AND sensor_id = ?"),
                                              {row.continuous_session_id, sensorId});
        // Tests whether a value is given, not what it is, so a limit of 0 is stored. With neither
        // given, the deletion above is all that happens, and the sensor has no row.
        if (baseLineValue || aucLimitValue)
            m_database.createNewItem(row);
    });
}

void SessionEditRepository::deleteRegOxConfigs(const std::vector<qint64> &sessionIds)
{
    // One transaction for all sessions, whatever the sensor.
    m_database.transaction([&] {
        for (const qint64 id : sessionIds)
            m_database.deleteRows<RegOxConfigRow>(QStringLiteral("continuous_session_id = ?"), {id});
    });
}

// False, and nothing is stored, when one of the sessions is gone.
bool SessionEditRepository::storeForAll(const std::vector<qint64> &sessionIds,
                                        const std::function<void(const ContinuousSessionRow &)> &store)
{
    return m_database.transaction([&] {
        const std::vector<ContinuousSession> sessions =
            ContinuousSessionRepository(m_database).getContinuousSessions(sessionIds);
        // A session that is gone shows only by the shorter list. The check comes before the first
        // call of store, so returning false leaves nothing to undo.
        if (sessions.size() != sessionIds.size())
            return false;
        std::ranges::for_each(sessions, store);
        return true;
    });
}
