/*
 * Keeps the shown recording together with two windows derived from it: one of the whole crop, one
 * of the part in sight. Each change follows the same order: data, then axis, then windows, then
 * signals, so that whoever hears a signal finds all of them in step. Movement of the axis alone is
 * handled later, by a timer that calls rest() once the movement has paused.
 */
#include "trendview/ShownRecording.h"

#include "ui/Overlays.h"

ShownRecording::ShownRecording()
{
    m_rest.setInterval(300);
    m_rest.setSingleShot(true);
    // Each change of the span starts the timer over, so a long drag ends in one update, 300 ms
    // after its last move.
    connect(&m_axis, &TimeAxis::spanChanged, &m_rest, qOverload<>(&QTimer::start));
    connect(&m_rest, &QTimer::timeout, this, &ShownRecording::rest);
}

void ShownRecording::open(ShownTrend shown, DateTimeFormat format)
{
    m_shown = std::move(shown);
    m_formatter = DateTimeFormatter(format);
    m_axis.setFormat(format);
    // The limits come before updateWindows(), which takes the visible window from the axis.
    m_axis.setLimits(m_shown.sessions.croppedSpan());
    updateWindows();
    emit recordingChanged();
    emit contentChanged();
    emit eventsChanged();
}

void ShownRecording::close()
{
    if (!isOpen())
        return;
    m_shown = {};
    m_window = {};
    m_visibleWindow = {};
    emit recordingChanged();
    emit contentChanged();
    emit eventsChanged();
}

void ShownRecording::setEdits(TrendEdits edits, std::optional<TimeRange> inSight)
{
    const TimeRange former = m_shown.sessions.croppedSpan();
    m_shown.sessions.edits = std::move(edits);
    const TimeRange crop = m_shown.sessions.croppedSpan();
    // The limits are left alone when the crop is the same, so a new cut doesn't disturb the part
    // in sight.
    if (crop != former)
        m_axis.setLimits(crop);
    // After the limits, because a step back may show a part that lies outside the former crop.
    if (inSight)
        m_axis.show(static_cast<double>(inSight->startMs), static_cast<double>(inSight->endMs));
    updateWindows();
    emit contentChanged();
}

void ShownRecording::setUserAddedEvents(std::vector<PlacedEvent> events)
{
    m_shown.userAddedEvents = std::move(events);
    emit eventsChanged();
}

void ShownRecording::setSensorSettings(std::vector<RegOxConfigRow> settings)
{
    m_shown.sensorSettings = std::move(settings);
    updateWindows();
    emit contentChanged();
}

void ShownRecording::setPlotWidth(double pixels)
{
    if (pixels == m_plotWidth)
        return;
    m_plotWidth = pixels;
    m_rest.start();
}

void ShownRecording::reveal(qint64 ms)
{
    m_axis.reveal(ms);
    // An active timer means that the span or the width has changed and nobody was told yet, be it
    // by this call or just before it. Otherwise the visible window is still right.
    if (!m_rest.isActive())
        return;
    m_rest.stop();
    rest();
}

void ShownRecording::rest()
{
    // The timer may still run out after close().
    if (!isOpen())
        return;
    updateVisibleWindow();
    emit spanRested();
}

void ShownRecording::updateWindows()
{
    m_window = m_shown.window();
    updateVisibleWindow();
}

void ShownRecording::updateVisibleWindow()
{
    m_visibleWindow = m_shown.windowOf(m_axis.span());
}

void requireSessions(DataLibrary &library, const std::vector<qint64> &sessionIds)
{
    if (library.continuousRepo.getContinuousSessions(sessionIds).size() != sessionIds.size())
        throw GoneFromLibrary("The recording is");
}
