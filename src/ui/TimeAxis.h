// The time axis that the charts of a screen share: how far it reaches, which part of it is in sight, and the
// texts on it. Times are milliseconds since the epoch; QML has them as real numbers.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "trend/Samples.h"
#include "ui/ZoomLengths.h"

#include <QObject>
#include <QVariantList>

// A mark along the time axis. A short one has no texts, and a date stands only where it is another than the
// last one before it, and at the end of an axis of several days.
struct TimeTick {
    Q_GADGET
    Q_PROPERTY(double ms MEMBER ms CONSTANT)
    Q_PROPERTY(bool isTall MEMBER isTall CONSTANT)
    Q_PROPERTY(QString time MEMBER time CONSTANT)
    Q_PROPERTY(QString date MEMBER date CONSTANT)

public:
    double ms = 0; // since the epoch
    bool isTall = false;
    QString time{};
    QString date{};
};
Q_DECLARE_METATYPE(TimeTick)

class TimeAxis : public QObject {
    Q_OBJECT
    Q_PROPERTY(double start READ start NOTIFY limitsChanged) // of the whole axis
    Q_PROPERTY(double end READ end NOTIFY limitsChanged)
    Q_PROPERTY(double from READ from NOTIFY spanChanged) // of what is in sight
    Q_PROPERTY(double to READ to NOTIFY spanChanged)
    Q_PROPERTY(QString lengthText READ lengthText NOTIFY spanChanged) // "04:45", hours and minutes in sight
    Q_PROPERTY(bool canZoomIn READ canZoomIn NOTIFY spanChanged)
    Q_PROPERTY(bool canZoomOut READ canZoomOut NOTIFY spanChanged)

public:
    enum class Clock {
        Local,
        Device // the device's reading, kept as if it were UTC
    };
    // The lengths to which it zooms end at a minute, or at 10 minutes.
    explicit TimeAxis(Clock clock = Clock::Local, bool hasShortLengths = true);

    void setFormat(DateTimeFormat format) { m_formatter = DateTimeFormatter(format); }

    // All of it is in sight afterwards.
    void setLimits(TimeRange limits);
    // Brings a time into sight.
    void reveal(qint64 ms);
    // The next zoom steps keep it there as well, in the middle where they can.
    void choose(qint64 ms);
    TimeRange limits() const { return m_limits; }
    TimeRange span() const { return m_span; }
    bool isWhole() const; // to a second

    double start() const { return static_cast<double>(m_limits.startMs); }
    double end() const { return static_cast<double>(m_limits.endMs); }
    double from() const { return static_cast<double>(m_span.startMs); }
    double to() const { return static_cast<double>(m_span.endMs); }
    QString lengthText() const;
    bool canZoomIn() const { return lengthIndex() + 1 < static_cast<int>(m_lengths.size()); }
    bool canZoomOut() const { return !isWhole(); }

    // From one end to the other of an axis that is `width` pixels wide and shows these times. The ends tell
    // theirs to the second; between them stand round ones, the full hours or quarters of an hour.
    std::vector<TimeTick> ticksBetween(double fromMs, double toMs, double width) const;

public slots:
    // The span moves into the limits and keeps its length where they allow it; it is never shorter than one
    // sampling period.
    void show(double fromMs, double toMs);
    void move(double byMs);
    // To the next shorter and the next longer length, around the chosen time or else the middle.
    void zoomIn() { zoomBy(1); }
    void zoomOut() { zoomBy(-1); }
    // Makes the span that many times as long; the given time keeps its place.
    void scaleAround(double ms, double factor);

    // For a binding, which follows the times in sight as it names them.
    QVariantList ticks(double fromMs, double toMs, double width) const;
    QString timeText(double ms) const; // with seconds
    QString dateTimeText(double ms) const;

signals:
    void limitsChanged();
    void spanChanged();

private:
    int lengthIndex() const { return zoomLengthIndex(m_lengths, m_span); }
    void zoomBy(int step);
    void showAround(double ms, qint64 length);
    qint64 nextRoundTime(qint64 ms, qint64 stepMs) const;
    QDateTime dateTime(double ms) const;

    const Clock m_clock;
    const bool m_hasShortLengths;
    DateTimeFormatter m_formatter;
    TimeRange m_limits{0, SAMPLE_PERIOD_MS};
    TimeRange m_span = m_limits;
    std::optional<qint64> m_chosenMs;
    std::vector<int> m_lengths; // to which it zooms; the first stands for the whole axis
};
