// The rows of the event list: the events in the order that the user chose, and above each run of one day a
// heading that folds it.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "foundation/RoleListModel.h"
#include "trend/Events.h"

#include <set>

struct ListedEvent {
    explicit ListedEvent(const DeviceEvent &event);
    explicit ListedEvent(PlacedEvent event);

    qint64 timeMs;
    QString description;
    std::optional<qint64> durationMs{};    // absent for a manual event
    const DeviceEvent *ofDevice = nullptr; // in the loaded trend; null for a manual event
    PlacedEvent manual{};

    bool isSame(const ListedEvent &other) const; // perhaps with another time or text
};

struct EventListRow {
    QString date;
    int section;                        // its number among all of the list
    int eventCount = 0;                 // of a heading
    const ListedEvent *event = nullptr; // null for a heading
    QString time{};
    bool isOpen = true;
};

class TrendEventList : public RoleListModel<EventListRow> {
    Q_OBJECT
    Q_PROPERTY(int sortColumn READ sortColumn NOTIFY sorted)
    Q_PROPERTY(int sortOrder READ sortOrder NOTIFY sorted)               // 0 is ascending
    Q_PROPERTY(int selectedRow READ selectedRow NOTIFY selectionChanged) // -1 for none

public:
    enum Column { Time, Description, Duration };

    TrendEventList();

    // What is selected or folded stays so, as far as it is still there.
    void setEvents(std::vector<ListedEvent> events, const DateTimeFormatter &formatter);

    int sortColumn() const { return m_column; }
    int sortOrder() const { return m_order; }
    int selectedRow() const { return m_selectedRow; }
    const ListedEvent *selected() const { return m_selected ? &*m_selected : nullptr; }
    void selectManual(qint64 manualEventId); // and unfolds its day

public slots:
    void sortBy(int column, int order); // unfolds all sections
    void select(int row);               // -1 for none
    void toggleSection(int section);
    int headingOf(int section) const; // its row

signals:
    void sorted();
    void selectionChanged();
    void eventChosen(qint64 timeMs); // by the user just now

private:
    using Section = std::pair<int, QString>;

    void putInOrder(std::vector<ListedEvent> &events) const;
    void showRows();

    static const ListRole<EventListRow> ROLES[];

    std::vector<ListedEvent> m_events;
    std::set<Section> m_folded;
    std::optional<ListedEvent> m_selected; // a copy: it is sought among new events
    int m_selectedRow = -1;
    DateTimeFormatter m_formatter;
    int m_column = Time;
    int m_order = 0;
};
