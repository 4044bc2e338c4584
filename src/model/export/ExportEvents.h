// Where events stand in the rows of an export.
#pragma once

#include "trend/Events.h"

// One row for every sampling instant of the window.
struct ExportRows {
    TimeRange window;
    qint64 stepMs;

    qint64 count() const { return (window.endMs - window.startMs) / stepMs + 1; }
    // How far from its row a sample or an event may lie: half the way to the next one.
    qint64 reachMs() const { return stepMs / 2; }
};

struct ExportEvent {
    qint64 startMs;
    qint64 endMs;
    bool lasts; // false: it stands in one row
    QString text;
};
ExportEvent exportEvent(const DeviceEvent &event);
ExportEvent exportEvent(const PlacedEvent &event);

// The events of one column. All of them are shown in the rows' window.
class ExportEvents {
public:
    ExportEvents(const ExportRows &rows, std::vector<ExportEvent> events);

    bool isEmpty() const { return m_events.empty(); } // no row tells of any

    // What happens in a row, by start. Ask for ascending rows.
    const QString &textAt(qint64 rowMs);

private:
    struct Placed {
        TimeRange rows; // the first and the last one
        QString text;
    };
    std::vector<Placed> m_events; // by first row
    size_t m_next = 0;            // the first that has not begun
    std::vector<Placed> m_current;
    QString m_text;
};
