// What the user enters of a manual event, new or known: when it was, and one of the catalogue's events or a
// text of his own. The form of TrendEvents shows it.
#pragma once

#include "persistence/DataLibrary.h"
#include "trend/catalogue/ManualEvents.h"
#include "trendview/ClockTime.h"
#include "ui/Overlays.h"

namespace PartOfTime {
Q_NAMESPACE
enum class Enum { Date = 0, Hour = 1, Minute = 2, Second = 3 };
Q_ENUM_NS(Enum)
} // namespace PartOfTime
using PartOfTimeEnum = PartOfTime::Enum;

namespace ManualEventSource {
Q_NAMESPACE
enum class Enum { Predefined = 0, Custom = 1 };
Q_ENUM_NS(Enum)
} // namespace ManualEventSource
using ManualEventSourceEnum = ManualEventSource::Enum;

class ManualEventEditor : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString eventDate READ eventDate NOTIFY dateTimeChanged)
    Q_PROPERTY(ClockTime time READ time NOTIFY dateTimeChanged)
    Q_PROPERTY(int kind READ kind WRITE setKind NOTIFY eventChanged) // ManualEventSource
    Q_PROPERTY(bool isReady READ isReady NOTIFY eventChanged)

    // Of the catalogue: what there is to choose from, and what is chosen, or -1.
    Q_PROPERTY(QStringList typeList READ typeList CONSTANT)
    Q_PROPERTY(QStringList categoryList READ categoryList NOTIFY eventChanged)
    Q_PROPERTY(QStringList eventList READ eventList NOTIFY eventChanged)
    Q_PROPERTY(int typeIndex READ typeIndex WRITE setTypeIndex NOTIFY eventChanged)
    Q_PROPERTY(int categoryIndex READ categoryIndex WRITE setCategoryIndex NOTIFY eventChanged)
    Q_PROPERTY(int eventIndex READ eventIndex WRITE setEventIndex NOTIFY eventChanged)

    // The user's own words, and those that he used before.
    Q_PROPERTY(QString text READ text WRITE setText NOTIFY eventChanged)
    Q_PROPERTY(QStringList history READ history NOTIFY historyChanged)

public:
    ManualEventEditor(DataLibrary &library, IOverlays &overlays) : m_library(library), m_overlays(overlays) {}

    // Begins anew. The event stays within `limits`, both included. Throws when the library can't be read.
    void edit(const PlacedEvent &event, TimeRange limits, const DateTimeFormatter &formatter);
    // What `edit` was given, with what the user changed.
    PlacedEvent enteredEvent() const;

    QString eventDate() const { return m_formatter.formatDate(dateTime()); }
    ClockTime time() const { return {m_formatter.getSeparatedTime(dateTime())}; }
    int kind() const { return static_cast<int>(m_kind); }
    void setKind(int kind); // what was chosen of the other kind goes
    bool isReady() const;

    QStringList typeList() const;
    QStringList categoryList() const;
    QStringList eventList() const;
    int typeIndex() const { return m_type; }
    int categoryIndex() const { return m_category; }
    int eventIndex() const { return m_event; }
    void setTypeIndex(int index); // what was chosen of another type goes, and so on
    void setCategoryIndex(int index);
    void setEventIndex(int index) { choose(m_type, m_category, index); }

    QString text() const { return m_text; }
    void setText(const QString &text);
    QStringList history() const;

public slots:
    // `part` is a PartOfTime.
    void change(int part, int steps);
    QStringList values(int part) const;
    int currentValue(int part) const; // its place among them
    void setValue(int part, int index);

    void deleteCustomEventHistory(int index);

signals:
    void dateTimeChanged();
    void eventChanged();
    void historyChanged();

private:
    QDateTime dateTime() const { return QDateTime::fromMSecsSinceEpoch(m_known.timeMs); }
    // Of the day, hour or minute that is chosen, what lies within the limits. Dates count from the first one.
    struct Choice {
        int first;
        int last;
        int current;
    };
    Choice choiceOf(PartOfTimeEnum part) const;
    qint64 timeAt(QDate date, QTime time) const;
    void setTime(qint64 ms);
    void choose(int type, int category, int event);
    const ManualEventType *type() const;
    const ManualEventCategory *category() const;

    DataLibrary &m_library;
    IOverlays &m_overlays;
    DateTimeFormatter m_formatter;
    PlacedEvent m_known;
    TimeRange m_limits{};
    ManualEventSourceEnum m_kind = ManualEventSourceEnum::Predefined;
    int m_type = -1;
    int m_category = -1;
    int m_event = -1;
    QString m_text;
    std::vector<CustomEvent> m_history;
};
