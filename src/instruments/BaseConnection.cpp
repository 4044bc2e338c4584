/*
 * Waiting that a stop request cuts short: pause() blocks the thread, while waitUntil() keeps Qt's
 * events running.
 */
#include "instruments/BaseConnection.h"

#include <QTimer>
#include <condition_variable>
#include <mutex>

void BaseConnection::pause(Duration duration) const
{
    std::mutex mutex;
    std::unique_lock lock(mutex);
    // The predicate is never true, so a stray wake-up does not shorten the pause; only the time or
    // a stop ends it.
    std::condition_variable_any().wait_for(lock, m_stop, duration, [] { return false; });
    throwIfCanceled();
}

void BaseConnection::throwIfCanceled() const
{
    if (m_stop.stop_requested())
        throw TransportError(TransportErrorKind::ConnectionCanceled, "canceled");
}

bool BaseConnection::waitUntil(const std::function<bool()> &isDone, Duration limit)
{
    // May run on the thread that requests the stop, so it only wakes the loop; throwIfCanceled()
    // then throws on this one.
    const std::stop_callback wakeAtStop(m_stop, [this] { m_events.wakeUp(); });
    QTimer timer;
    timer.setSingleShot(true);
    timer.start(limit);
    for (;;) {
        throwIfCanceled();
        // Asked before the timer, so that what arrives just at the limit still counts.
        if (isDone())
            return true;
        if (!timer.isActive())
            return false;
        m_events.processEvents(QEventLoop::WaitForMoreEvents);
    }
}
