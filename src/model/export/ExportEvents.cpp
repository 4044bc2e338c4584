#include "model/export/ExportEvents.h"

#include "foundation/NumberText.h"

#include <QStringList>

ExportEvent exportEvent(const DeviceEvent &event)
{
    return {.startMs = event.timeMs,
            .endMs = event.timeMs + event.durationMs(),
            .lasts = event.stateEnum == EventStateEnum::ACTIVE || event.stateEnum == EventStateEnum::INACTIVE,
            .text = withoutSpecialCharacters(event.label())};
}

ExportEvent exportEvent(const PlacedEvent &event)
{
    return {.startMs = event.timeMs,
            .endMs = event.timeMs,
            .lasts = false,
            .text = withoutSpecialCharacters(event.label())};
}

ExportEvents::ExportEvents(const ExportRows &rows, std::vector<ExportEvent> events)
{
    std::ranges::stable_sort(events, {}, &ExportEvent::startMs);
    const auto &[startMs, endMs] = rows.window;
    for (const ExportEvent &event : events) {
        const bool goesOnAtStart = event.startMs < startMs && event.endMs >= startMs;
        const qint64 timeMs = goesOnAtStart ? startMs : event.startMs;
        const qint64 earliestMs = timeMs - rows.reachMs();
        const qint64 latestMs = timeMs + rows.reachMs();

        const qint64 steps = (std::max(earliestMs - startMs, 0LL) + rows.stepMs - 1) / rows.stepMs;
        const qint64 firstRowMs = startMs + steps * rows.stepMs;
        if (firstRowMs > std::min(latestMs, endMs) || event.text.isEmpty())
            continue;
        const qint64 lastRowMs =
            event.lasts ? std::max(latestMs, event.endMs + rows.reachMs() - 1) : firstRowMs;
        m_events.push_back({{firstRowMs, lastRowMs}, event.text});
    }
}

const QString &ExportEvents::textAt(qint64 rowMs)
{
    const bool hasEnded =
        std::erase_if(m_current, [rowMs](const Placed &event) { return event.rows.endMs < rowMs; });
    const size_t begun = m_next;
    while (m_next < m_events.size() && m_events[m_next].rows.startMs <= rowMs)
        m_current.push_back(m_events[m_next++]);
    if (hasEnded || m_next > begun) {
        QStringList texts;
        for (const Placed &event : m_current)
            texts << event.text;
        m_text = texts.join(QLatin1Char(';'));
    }
    return m_text;
}
