#include "model/export/ExportEvents.h"

#include "foundation/NumberText.h"

#include <QStringList>

ExportEvent exportEvent(const DeviceEvent &event)
{
    return {.startMs = event.timeMs,
            .endMs = event.time().endMs,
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
    const qint64 startMs = rows.window.startMs;
    const qint64 lastRowMs = startMs + (rows.count() - 1) * rows.stepMs;
    for (const ExportEvent &event : events) {
        if (event.text.isEmpty())
            continue;
        const qint64 timeMs = std::clamp(event.startMs, startMs, lastRowMs);
        const qint64 earliestMs = std::max(timeMs - rows.reachMs(), startMs);
        const qint64 steps = (earliestMs - startMs + rows.stepMs - 1) / rows.stepMs;
        const qint64 firstRowMs = startMs + steps * rows.stepMs;
        const qint64 endMs =
            event.lasts ? std::max(timeMs + rows.reachMs(), event.endMs + rows.reachMs() - 1) : firstRowMs;
        m_events.push_back({{firstRowMs, endMs}, event.text});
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
