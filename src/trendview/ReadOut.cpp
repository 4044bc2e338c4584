/*
 * Holds the one time that is read on the charts, from a call of show until its timer runs out, the
 * span changes or the content changes. Both show and hide end in changed, so whoever reads the
 * properties needs that one signal.
 */
#include "trendview/ReadOut.h"

#include <cmath>

ReadOut::ReadOut(const ShownRecording &recording) : m_recording(recording)
{
    m_hiding.setInterval(4000);
    m_hiding.setSingleShot(true);
    connect(&m_hiding, &QTimer::timeout, this, &ReadOut::hide);
    connect(&recording.axis(), &TimeAxis::spanChanged, this, &ReadOut::hide);
    connect(&recording, &ShownRecording::contentChanged, this, &ReadOut::hide); // it may have been cut out
}

QString ReadOut::timeText() const
{
    return m_time ? m_recording.axis().dateTimeText(time()) : QString();
}

void ReadOut::show(double ms, bool isOnChart)
{
    if (!m_recording.isOpen() || !std::isfinite(ms))
        return;
    const TimeRange span = m_recording.axis().span();
    const qint64 lastSampleMs = m_recording.shown().sessions.endDateTimeMs - m_recording.samplePeriodMs();
    // The last sample begins one period before the end: with an end at 60000 and a period of 2000,
    // a press at 59500 reads 58000. The outer max keeps the bounds in order for clamp when the
    // span starts after that sample.
    const qint64 endMs = std::max(span.startMs, std::min(span.endMs, lastSampleMs));
    m_time = std::clamp<qint64>(std::llround(ms), span.startMs, endMs);
    m_isOnChart = isOnChart;
    m_hiding.start();
    emit changed();
}

void ReadOut::hide()
{
    if (!m_time)
        return;
    m_time.reset();
    m_hiding.stop();
    emit changed();
}
