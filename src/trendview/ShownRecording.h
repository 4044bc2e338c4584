// The recording on the trend screen. Everything on that screen reads it here and follows its signals; what
// changes it is told here, too.
#pragma once

#include "model/ShownTrend.h"
#include "ui/TimeAxis.h"

#include <QTimer>

class ShownRecording : public QObject {
    Q_OBJECT

public:
    ShownRecording();

    void open(ShownTrend shown, DateTimeFormat format);
    void close();

    bool isOpen() const { return m_shown.trend != nullptr; }
    const ShownTrend &shown() const { return m_shown; } // of nothing else while none is open
    const DateTimeFormatter &formatter() const { return m_formatter; }
    qint64 samplePeriodMs() const { return m_shown.trend->samplePeriodSec * qint64(1000); }

    // The crop without the cuts: what lines and exports show. Then what of it is in sight: what figures speak
    // of. Both stay until the next signal.
    const TrendWindow &window() const { return m_window; }
    const TrendWindow &visibleWindow() const { return m_visibleWindow; }

    // On screen; whoever calls these stores it, too. With another crop all of it comes into sight, unless a
    // part is given.
    void setEdits(TrendEdits edits, std::optional<TimeRange> inSight = std::nullopt);
    void setUserAddedEvents(std::vector<PlacedEvent> events);
    void setSensorSettings(std::vector<RegOxConfigRow> settings);
    void setComment(const EditedComment &comment) { m_shown.sessions.comment = comment; }

    // Pixels from one end of the time axis to the other, the same for all that lies along it.
    double plotWidth() const { return m_plotWidth; }
    void setPlotWidth(double pixels);
    void reveal(qint64 ms); // in sight, and told of, at once
    double msPerPixel() const { return (m_axis.to() - m_axis.from()) / std::max(m_plotWidth, 1.0); }

    TimeAxis &axis() { return m_axis; }
    const TimeAxis &axis() const { return m_axis; }

signals:
    void recordingChanged(); // another one is open, or none
    void contentChanged();   // its crop, its cuts or its settings; follows the former, too
    void eventsChanged();    // those of the user; follows the first, too
    void spanRested();       // another part is in sight, or the plot has another width, for 300 ms now

private:
    void updateWindows();
    void updateVisibleWindow();
    void rest();

    ShownTrend m_shown;
    DateTimeFormatter m_formatter;
    TrendWindow m_window;
    TrendWindow m_visibleWindow;
    double m_plotWidth = 0;
    TimeAxis m_axis;
    QTimer m_rest;
};

// Throws GoneFromLibrary: another Nelvar deleted the recording on screen, or combined it.
void requireSessions(DataLibrary &library, const std::vector<qint64> &sessionIds);
