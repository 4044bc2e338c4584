/*
 * Turns events of the device and manual ones into the rows of a list, sorted, with a foldable
 * heading above each run of one day. New events, another order and folding all end in showRows(),
 * which builds the rows anew from m_events and looks for the selected event again. Rows point into
 * m_events, so after a change of that vector they must be rebuilt before anybody reads them. The
 * selection is a copy and survives the exchange.
 */
#include "trendview/TrendEventList.h"

#include "foundation/DurationText.h"

ListedEvent::ListedEvent(const DeviceEvent &event)
    : timeMs(event.timeMs), description(event.label()), durationMs(event.durationMs()), ofDevice(&event)
{}

ListedEvent::ListedEvent(PlacedEvent event)
    : timeMs(event.timeMs), description(event.label()), manual(std::move(event))
{}

// Events of the device are the same if they are one object in the loaded trend, so one of them
// never equals a manual event, whose pointer is null. Manual events go by their id, and by time
// and text if neither has one.
bool ListedEvent::isSame(const ListedEvent &other) const
{
    if (ofDevice || other.ofDevice)
        return ofDevice == other.ofDevice;
    if (manual.manualEventId || other.manual.manualEventId)
        return manual.manualEventId == other.manual.manualEventId;
    return timeMs == other.timeMs && description == other.description;
}

const ListRole<EventListRow> TrendEventList::ROLES[] = {
    role<&EventListRow::date>("eventDate"),
    role<&EventListRow::section>("section"),
    role<&EventListRow::eventCount>("eventCount"),
    role<&EventListRow::isOpen>("isOpen"),
    role<&EventListRow::time>("eventTime"),
    {"description",
     [](const EventListRow &row) { return QVariant(row.event ? row.event->description : QString()); }},
    {"duration",
     [](const EventListRow &row) {
         // Whole seconds, the rest is dropped: 2900 ms counts as 2 s. Headings and events without
         // a duration get the dash.
         return QVariant(row.event && row.event->durationMs ? durationOnClock(*row.event->durationMs / 1000)
                                                            : QStringLiteral("-"));
     }},
};

TrendEventList::TrendEventList() : RoleListModel(ROLES) {}

void TrendEventList::setEvents(std::vector<ListedEvent> events, const DateTimeFormatter &formatter)
{
    // m_events is in this order already, so the comparison below can go pair by pair.
    putInOrder(events);
    const auto isUnchanged = [](const ListedEvent &a, const ListedEvent &b) {
        return a.isSame(b) && a.timeMs == b.timeMs && a.description == b.description;
    };
    if (std::ranges::equal(events, m_events, isUnchanged))
        return;
    m_events = std::move(events);
    m_formatter = formatter;
    showRows();
}

void TrendEventList::sortBy(int column, int order)
{
    m_column = column;
    m_order = order;
    // Folded sections are known by their number, which another order gives to other runs of
    // events.
    m_folded.clear();
    putInOrder(m_events);
    showRows();
    emit sorted();
}

void TrendEventList::putInOrder(std::vector<ListedEvent> &events) const
{
    // Equal texts or durations fall back to the time; an absent duration counts as 0.
    const auto isBefore = [this](const ListedEvent &a, const ListedEvent &b) {
        if (m_column == Description && a.description != b.description)
            return a.description < b.description;
        if (m_column == Duration && a.durationMs.value_or(0) != b.durationMs.value_or(0))
            return a.durationMs.value_or(0) < b.durationMs.value_or(0);
        return a.timeMs < b.timeMs;
    };
    // Descending swaps the arguments rather than negating the result, because equal events must
    // not count as before each other in either direction.
    std::ranges::stable_sort(events, [&](const ListedEvent &a, const ListedEvent &b) {
        return m_order == 0 ? isBefore(a, b) : isBefore(b, a);
    });
}

void TrendEventList::showRows()
{
    std::vector<EventListRow> shown;
    size_t heading = 0;
    // Invalid at first, so the first event always gets a heading.
    QDate day;
    const std::optional<ListedEvent> former = std::exchange(m_selected, std::nullopt);
    m_selectedRow = -1; // nobody may change an event that he doesn't see
    for (const ListedEvent &event : m_events) {
        const QDateTime time = QDateTime::fromMSecsSinceEpoch(event.timeMs);
        if (time.date() != day) {
            day = time.date();
            // Sections are runs, not days: sorted by description, events of May 3, May 4 and May 3
            // again make sections 0, 1 and 2, two of them with the same date.
            const int section = shown.empty() ? 0 : shown[heading].section + 1;
            heading = shown.size();
            shown.push_back({m_formatter.formatDate(day), section});
            shown.back().isOpen = !m_folded.contains({section, shown.back().date});
        }
        // Counted before the fold is looked at, so that a folded heading still tells how many
        // events it hides.
        ++shown[heading].eventCount;
        if (!shown[heading].isOpen)
            continue;
        shown.push_back(
            {shown[heading].date, shown[heading].section, 0, &event, m_formatter.formatTime(time)});
        if (former && event.isSame(*former)) {
            // Taken from the new events, since time or text may differ from the former copy.
            m_selected = event;
            m_selectedRow = static_cast<int>(shown.size()) - 1;
        }
    }
    setRows(std::move(shown));
    emit selectionChanged();
}

void TrendEventList::select(int row)
{
    // A heading has no event, so choosing one clears the selection just as a row outside the list
    // does.
    const ListedEvent *event = isRow(row) ? rows()[row].event : nullptr;
    m_selected = event ? std::optional(*event) : std::nullopt;
    m_selectedRow = event ? row : -1;
    emit selectionChanged();
    if (m_selected)
        emit eventChosen(m_selected->timeMs);
}

void TrendEventList::selectManual(qint64 manualEventId)
{
    const auto event = std::ranges::find(
        m_events, manualEventId, [](const ListedEvent &listed) { return listed.manual.manualEventId; });
    if (event == m_events.end())
        return;
    // showRows() takes this as the former selection and finds its row, provided that the day is
    // unfolded first.
    m_selected = *event;
    const QString day = m_formatter.formatDate(QDateTime::fromMSecsSinceEpoch(event->timeMs));
    std::erase_if(m_folded, [&day](const Section &section) { return section.second == day; });
    showRows();
}

void TrendEventList::toggleSection(int section)
{
    const int row = headingOf(section);
    if (row < 0)
        return;
    // The date belongs to the key so that a fold doesn't pass to another day when new events shift
    // the numbers.
    const Section key{section, rows()[row].date};
    if (!m_folded.erase(key))
        m_folded.insert(key);
    showRows();
}

int TrendEventList::headingOf(int section) const
{
    // Events carry the number of their section too, but the heading stands before them and is
    // found first.
    const auto heading = std::ranges::find(rows(), section, &EventListRow::section);
    return heading == rows().end() ? -1 : static_cast<int>(heading - rows().begin());
}
