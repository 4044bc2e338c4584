/*
 * Supplies the flags along the time axis and the event list from the recording on screen, and
 * carries the user's changes of manual events into the library. The recording's signals refresh
 * both views; the list also follows the current channel and is empty while closed. Adding and
 * editing run through edit(), the form and store(), deleting through deleteEvent(). Before a
 * stored event is changed or deleted, it is compared with what the user saw, as others may work on
 * the same library. Afterwards the events are read back from there.
 */
#include "trendview/TrendEvents.h"

#include "trendview/charts/ChartEvents.h"

#include <cmath>

namespace {

// For the user. Somebody else may have given the stored one another text or time.
bool isSameEvent(const PlacedEvent &event, const PlacedEvent &known)
{
    return event.manualEventId == known.manualEventId && event.timeMs == known.timeMs &&
           event.label() == known.label();
}

} // namespace

TrendEvents::TrendEvents(ShownRecording &recording, DataLibrary &library, IOverlays &overlays)
    : m_recording(recording), m_library(library), m_overlays(overlays)
{
    // Also comes when a recording is closed; then the list closes, but there is no need to read
    // the setting.
    connect(&recording, &ShownRecording::recordingChanged, this, [this] {
        setListOpen(false);
        if (!m_recording.isOpen())
            return;
        attempt(m_overlays,
                [this] { m_areLinesShown = m_library.settings.valueOf(Settings::SHOW_TREND_EVENT_SERIES); });
        emit linesShownChanged();
    });
    for (const auto changed : {&ShownRecording::contentChanged, &ShownRecording::eventsChanged}) {
        connect(&recording, changed, this, &TrendEvents::updateFlags);
        connect(&recording, changed, this, &TrendEvents::updateList);
    }
    // The flags are left out here: they depend on window(), not on visibleWindow().
    connect(&recording, &ShownRecording::spanRested, this, &TrendEvents::updateList);
    connect(&m_list, &TrendEventList::selectionChanged, this, &TrendEvents::chosenChanged);
    connect(&m_list, &TrendEventList::eventChosen, &recording.axis(), &TimeAxis::reveal);
}

void TrendEvents::setChannel(std::optional<int> channelId)
{
    m_channelId = channelId;
    updateList();
}

void TrendEvents::setListOpen(bool isOpen)
{
    if (isOpen == m_isListOpen)
        return;
    m_isListOpen = isOpen;
    // Each opening starts afresh, by ascending time and with all sections unfolded.
    if (isOpen)
        m_list.sortBy(TrendEventList::Time, 0);
    // On closing this hands over an empty list, which drops the selection too, so that charts and
    // flags no longer mark anything.
    updateList();
    emit listOpenChanged();
}

void TrendEvents::showLines(bool areShown)
{
    if (areShown == m_areLinesShown)
        return;
    m_areLinesShown = areShown; // also when the choice can't be kept
    attempt(m_overlays, [&] { m_library.settings.saveSetting(Settings::SHOW_TREND_EVENT_SERIES, areShown); });
    emit linesShownChanged();
}

QVariant TrendEvents::highlighted() const
{
    const DeviceEvent *event = m_list.selected() ? m_list.selected()->ofDevice : nullptr;
    if (!event)
        return {};
    const qint64 place = placeOf(*event, m_recording.window());
    return QVariant::fromValue(HighlightedEvent{event->paramId, static_cast<double>(place)});
}

QVariant TrendEvents::chosenFlag() const
{
    const ListedEvent *event = m_list.selected();
    // Undefined for an event of the device, just as highlighted() is for a manual one: at most one
    // of them marks something.
    return event && !event->ofDevice ? QVariant(static_cast<double>(event->timeMs)) : QVariant();
}

bool TrendEvents::canChange() const
{
    return m_list.selected() && m_list.selected()->manual.isUserAdded;
}

std::vector<PlacedEvent> TrendEvents::manualEvents(TimeRange range) const
{
    if (!m_recording.isOpen())
        return {};
    const ShownTrend &shown = m_recording.shown();
    // Brings together the manual events that came with the trend and those that the user added;
    // canChange() later tells them apart by isUserAdded.
    std::vector<PlacedEvent> events = allManualEvents(*shown.trend, shown.userAddedEvents);
    std::erase_if(events, [range](const PlacedEvent &event) { return !isShown(event.time(), range); });
    return events;
}

void TrendEvents::updateFlags()
{
    m_flags.setEvents(manualEvents(m_recording.window().range));
}

void TrendEvents::updateList()
{
    std::vector<ListedEvent> events;
    // Without an open list, a recording or a channel the events stay empty, and setEvents() clears
    // what was listed.
    if (m_isListOpen && m_recording.isOpen() && m_channelId) {
        const Channel *channel = m_recording.shown().trend->channelDataMap.channels.find(*m_channelId);
        for (const Chart &chart : channel ? chartsOf(*channel) : std::vector<Chart>()) {
            // The list keeps pointers to these events, so they must live in the loaded trend and
            // not in a temporary.
            for (const DeviceEvent *event : eventsOf(chart, m_recording.window()))
                events.emplace_back(*event);
        }
        for (const PlacedEvent &event : manualEvents(m_recording.visibleWindow().range))
            events.emplace_back(event);
    }
    m_list.setEvents(std::move(events), m_recording.formatter());
}

QStringList TrendEvents::manualEventsAt(double ms) const
{
    const qint64 time = std::llround(ms);
    // At 2000 ms per pixel the reach is 6000 ms, so a pointer at 100000 finds events from 94000 to
    // 106000.
    const qint64 reach = std::llround(3 * m_recording.msPerPixel());
    QStringList labels;
    for (const PlacedEvent &event : manualEvents({time - reach, time + reach}))
        labels += event.label();
    return labels;
}

void TrendEvents::openMenu(double x, double y, double ms)
{
    // Nothing but the time is set; store() takes an event with id 0 for a new one.
    const auto addThere = [this, ms] { edit({.timeMs = std::llround(ms)}); };
    m_overlays.openMenu(x, y, {{QStringLiteral("Add Manual Event"), addThere}});
}

void TrendEvents::addEvent()
{
    edit({.timeMs = m_recording.axis().span().startMs});
}

void TrendEvents::editEvent()
{
    if (canChange())
        edit(m_list.selected()->manual);
}

void TrendEvents::deleteEvent()
{
    if (!canChange())
        return;
    attempt(m_overlays, [this] {
        const PlacedEvent shown = m_list.selected()->manual;
        const bool isDeleted = m_library.database.transaction([&] {
            const std::vector<qint64> &sessionIds = m_recording.shown().sessions.sessionIds;
            requireSessions(m_library, sessionIds);
            const std::vector<PlacedEvent> stored = m_library.editRepo.getManualEvents(sessionIds);
            // If somebody else has changed the time or the text, the event stays and the result is
            // false, as it is when the event is gone.
            return std::ranges::any_of(stored,
                                       [&](const PlacedEvent &event) { return isSameEvent(event, shown); }) &&
                   m_library.editRepo.deleteManualEvent(shown.manualEventId);
        });
        // Read anew even if nothing was deleted, so that the user sees the present state along
        // with the message.
        readUserAddedEvents();
        if (!isDeleted)
            throw DatabaseError(QStringLiteral("Somebody else has changed or deleted the event."));
    });
}

void TrendEvents::edit(const PlacedEvent &event)
{
    if (!m_recording.isOpen())
        return;
    attempt(m_overlays, [&] {
        const TimeRange crop = m_recording.shown().sessions.croppedSpan();
        // Copied, since the event may belong to the list's selection, which changes with the list.
        // requireAsKnown() compares the stored event with it.
        m_known = event;
        // The latest time that the editor gets is one sample period before the end of the crop.
        m_editor.edit(event, {crop.startMs, crop.endMs - SAMPLE_PERIOD_MS}, m_recording.formatter());
        showForm();
    });
}

void TrendEvents::showForm()
{
    const auto accepted = [this] {
        PlacedEvent event = m_editor.enteredEvent();
        const auto storeOrShowAgain = [&] {
            // The form must come back on failure, yet the exception has to go on: attempt() needs
            // it to report the error and to stop what follows.
            try {
                store(event);
            } catch (...) {
                showForm(); // with what was entered, below the message
                throw;
            }
        };
        if (!attempt(m_overlays, storeOrShowAgain))
            return;
        // Apart from storing: the event is in the library by now, and a failure to read must not
        // bring the form back, or it would be entered twice.
        attempt(m_overlays, [this] { readUserAddedEvents(); });
        setListOpen(true);
        m_recording.reveal(event.timeMs); // out of sight it would seem lost, and be entered again
        // Looks among the listed events only, so the list has to be open and the time in sight
        // before. A new event has got its id from store().
        m_list.selectManual(event.manualEventId);
    };
    m_overlays.showForm(QStringLiteral("TrendView/ManualEventForm.qml"),
                        {{QStringLiteral("editor"), QVariant::fromValue<QObject *>(&m_editor)}}, accepted,
                        {});
}

void TrendEvents::store(PlacedEvent &event)
{
    const std::vector<qint64> &sessionIds = m_recording.shown().sessions.sessionIds;
    const bool isNew = event.manualEventId == 0;
    m_library.database.transaction([&] {
        requireSessions(m_library, sessionIds);
        // A new event has no stored counterpart to compare with.
        if (!isNew)
            requireAsKnown(m_library.editRepo.getManualEvents(sessionIds));
        // Throwing inside the transaction also skips the custom event below, so no text is kept
        // for an event that wasn't stored.
        if (!(isNew ? m_library.editRepo.createNewManualEvent(event, sessionIds)
                    : m_library.editRepo.updateManualEvent(event, sessionIds)))
            throw DatabaseError(QStringLiteral("No session was recorded at that time."));
        // An event without a type brings a text of its own, which joins the custom events unless
        // it is already there.
        if (!event.eventTypeId && m_library.customEventRepo.getCustomEvents(event.eventData).empty())
            m_library.customEventRepo.createCustomEvent(event.eventData);
    });
}

void TrendEvents::requireAsKnown(const std::vector<PlacedEvent> &stored)
{
    const auto event = std::ranges::find(stored, m_known.manualEventId, &PlacedEvent::manualEventId);
    if (event == stored.end())
        throw GoneFromLibrary("The event is");
    // The stored state becomes the known one before the comparison. If the user saw 10:00 and
    // somebody has moved the event to 10:05, the first attempt fails and names 10:05; accepting
    // again passes, as he now knows what he overwrites.
    const PlacedEvent former = std::exchange(m_known, *event);
    if (!isSameEvent(*event, former))
        throw ChangedMeanwhile(
            {QStringLiteral("%1 %2").arg(m_recording.formatter().fromMillis(event->timeMs), event->label())});
}

void TrendEvents::readUserAddedEvents()
{
    // Reads all events of the recording's sessions, so changes made by others show up as well.
    m_recording.setUserAddedEvents(
        m_library.editRepo.getManualEvents(m_recording.shown().sessions.sessionIds));
}
