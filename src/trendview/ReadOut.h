// The time of the crosshair, at which the user reads the charts: all of them, the time axis and the flags
// answer for the same one. It goes after some seconds, or once the charts move.
#pragma once

#include "trendview/ShownRecording.h"

class ReadOut : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isShown READ isShown NOTIFY changed)
    Q_PROPERTY(double time READ time NOTIFY changed) // ms since the epoch
    Q_PROPERTY(QString timeText READ timeText NOTIFY changed)
    Q_PROPERTY(bool isOnChart READ isOnChart NOTIFY changed) // the user pressed there

public:
    explicit ReadOut(const ShownRecording &recording);

    bool isShown() const { return m_time.has_value(); }
    double time() const { return static_cast<double>(m_time.value_or(0)); }
    QString timeText() const;
    bool isOnChart() const { return m_isOnChart; }

public slots:
    // The nearest time in sight, and at the right end that of the last sample.
    void show(double ms, bool isOnChart = false);
    void hide();

signals:
    void changed();

private:
    const ShownRecording &m_recording;
    std::optional<qint64> m_time;
    bool m_isOnChart = false;
    QTimer m_hiding;
};
