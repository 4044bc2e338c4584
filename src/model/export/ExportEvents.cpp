#include "model/export/ExportEvents.h"

#include "foundation/NumberText.h"

#include <QStringList>

ExportEvent exportEvent(const ExtendedEventDataPointVM &event)
{
    return {.startMS = event.timeMS,
            .endMS = event.timeMS + event.durationMS(),
            .lasts = event.stateEnum == EventStateEnum::ACTIVE || event.stateEnum == EventStateEnum::INACTIVE,
            .text = getSubNumbersReplace(event.label())};
}

ExportEvent exportEvent(const ManualEventDataPointVM &event)
{
    return {.startMS = event.timeMS,
            .endMS = event.timeMS,
            .lasts = false,
            .text = getSubNumbersReplace(event.label())};
}

ExportEvents::ExportEvents(const ExportRows &rows, std::vector<ExportEvent> events)
{
    std::ranges::stable_sort(events, {}, &ExportEvent::startMS);
    const auto &[startMS, endMS] = rows.window;
    for (const ExportEvent &event : events) {
        const bool goesOnAtStart = event.startMS < startMS && event.endMS >= startMS;
        const qint64 timeMS = goesOnAtStart ? startMS : event.startMS;
        const qint64 earliestMS = timeMS - rows.reachMS();
        const qint64 latestMS = timeMS + rows.reachMS();

        const qint64 steps = (std::max(earliestMS - startMS, 0LL) + rows.stepMS - 1) / rows.stepMS;
        const qint64 firstRowMS = startMS + steps * rows.stepMS;
        if (firstRowMS > std::min(latestMS, endMS) || event.text.isEmpty())
            continue;
        const qint64 lastRowMS =
            event.lasts ? std::max(latestMS, event.endMS + rows.reachMS() - 1) : firstRowMS;
        m_events.push_back({{firstRowMS, lastRowMS}, event.text});
    }
}

const QString &ExportEvents::textAt(qint64 rowMS)
{
    const bool hasEnded =
        std::erase_if(m_current, [rowMS](const Placed &event) { return event.rows.endMs < rowMS; });
    const size_t begun = m_next;
    while (m_next < m_events.size() && m_events[m_next].rows.startMs <= rowMS)
        m_current.push_back(m_events[m_next++]);
    if (hasEnded || m_next > begun) {
        QStringList texts;
        for (const Placed &event : m_current)
            texts << event.text;
        m_text = texts.join(QLatin1Char(';'));
    }
    return m_text;
}
