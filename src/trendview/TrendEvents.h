// The events of the recording: their list, the flags along the time axis, and adding, changing and deleting
// those of the user.
#pragma once

#include "trendview/ManualEventEditor.h"
#include "trendview/ManualEventFlags.h"
#include "trendview/ShownRecording.h"
#include "trendview/TrendEventList.h"

// What the charts mark.
struct HighlightedEvent {
    Q_GADGET
    Q_PROPERTY(int paramId MEMBER paramId CONSTANT)
    Q_PROPERTY(double time MEMBER time CONSTANT) // ms since the epoch

public:
    int paramId = 0;
    double time = 0;
};
Q_DECLARE_METATYPE(HighlightedEvent)

class TrendEvents : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isListOpen READ isListOpen WRITE setListOpen NOTIFY listOpenChanged)
    Q_PROPERTY(bool areLinesShown READ areLinesShown WRITE showLines NOTIFY linesShownChanged) // on charts
    Q_PROPERTY(TrendEventList *list READ list CONSTANT)
    Q_PROPERTY(QObject *flags READ flags CONSTANT)

    // The event that is chosen in the list: for the charts one of the device, for the flags the time of a
    // manual one; each is undefined without it. The user may change his own.
    Q_PROPERTY(bool hasChosen READ hasChosen NOTIFY chosenChanged)
    Q_PROPERTY(QVariant highlighted READ highlighted NOTIFY chosenChanged)
    Q_PROPERTY(QVariant chosenFlag READ chosenFlag NOTIFY chosenChanged)
    Q_PROPERTY(bool canChange READ canChange NOTIFY chosenChanged)

public:
    TrendEvents(ShownRecording &recording, DataLibrary &library, IOverlays &overlays);

    // The channel whose events are listed; absent while there is none.
    void setChannel(std::optional<int> channelId);

    bool isListOpen() const { return m_isListOpen; }
    void setListOpen(bool isOpen);
    bool areLinesShown() const { return m_areLinesShown; }
    void showLines(bool areShown);

    TrendEventList *list() { return &m_list; }
    ManualEventFlags *flags() { return &m_flags; }
    bool hasChosen() const { return m_list.selected() != nullptr; }
    QVariant highlighted() const;
    QVariant chosenFlag() const;
    bool canChange() const;

public slots:
    // Labels of the manual events within 3 pixels of a time.
    QStringList manualEventsAt(double ms) const;

    void openMenu(double x, double y, double ms); // at a point of the window, over a time of a chart
    void addEvent();                              // at the beginning of what is in sight
    void editEvent();                             // the chosen one
    void deleteEvent();

signals:
    void listOpenChanged();
    void linesShownChanged();
    void chosenChanged();

private:
    std::vector<PlacedEvent> manualEvents(TimeRange range) const;
    void updateFlags();
    void updateList();
    void edit(const PlacedEvent &event);
    void showForm();
    void store(PlacedEvent &event); // a new one gets its id
    void requireAsKnown(const std::vector<PlacedEvent> &stored);
    void readUserAddedEvents();

    ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
    TrendEventList m_list;
    ManualEventFlags m_flags;
    ManualEventEditor m_editor{m_library, m_overlays};
    PlacedEvent m_known; // what is edited, as the user saw it
    std::optional<int> m_channelId;
    bool m_isListOpen = false;
    bool m_areLinesShown = false;
};
