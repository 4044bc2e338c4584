// The time axis that the charts of a screen share: how far it reaches, which part of it is in sight, and the
// texts on it. Times are milliseconds since the epoch; QML has them as real numbers.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "foundation/TimeRangeList.h"
#include "trend/Samples.h"

#include <QObject>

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
    TimeRange limits() const { return m_limits; }
    TimeRange span() const { return m_span; }
    bool isWhole() const; // to a second

    double start() const { return static_cast<double>(m_limits.startMs); }
    double end() const { return static_cast<double>(m_limits.endMs); }
    double from() const { return static_cast<double>(m_span.startMs); }
    double to() const { return static_cast<double>(m_span.endMs); }
    QString lengthText() const;
    bool canZoomIn() const;
    bool canZoomOut() const { return !isWhole(); }

public slots:
    // The span moves into the limits and keeps its length where they allow it; it is never shorter than one
    // sampling period.
    void show(double fromMs, double toMs);
    void move(double byMs);
    // To the next shorter and the next longer length, around the middle.
    void zoomIn() { zoomBy(1); }
    void zoomOut() { zoomBy(-1); }
    // Makes the span that many times as long; the given time keeps its place.
    void scaleAround(double ms, double factor);

    QString timeText(double ms) const; // with seconds
    QString dateTimeText(double ms) const;

signals:
    void limitsChanged();
    void spanChanged();

private:
    void zoomBy(int step);
    QDateTime dateTime(double ms) const;

    const Clock m_clock;
    const bool m_hasShortLengths;
    DateTimeFormatter m_formatter;
    TimeRange m_limits{};
    TimeRange m_span{};
    std::vector<ZoomLength> m_lengths; // longest first; the first stands for the whole axis
};
