#include "instruments/BaseConnection.h"

#include <condition_variable>
#include <mutex>

void BaseConnection::pause(Duration duration) const
{
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any().wait_for(lock, m_stop, duration, [] { return false; });
    throwIfCanceled();
}

void BaseConnection::throwIfCanceled() const
{
    if (m_stop.stop_requested())
        throw TransportError(TransportErrorKind::ConnectionCanceled, "canceled");
}
