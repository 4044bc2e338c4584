/*
 * Runs the work on a thread of its own and passes its ending through m_ending, under the mutex,
 * back to the starting thread, where the queued call or wait() tells it, whichever comes first.
 */
#include "foundation/BackgroundJob.h"

BackgroundJob::~BackgroundJob()
{
    cancel();
    if (m_thread.joinable())
        m_thread.join();
}

void BackgroundJob::start(std::function<Ending(std::stop_token)> run)
{
    m_thread = std::thread([this, run = std::move(run), stop = m_stop.get_token()] {
        Ending ending = run(stop);
        {
            const std::lock_guard lock(m_mutex);
            m_ending = std::move(ending);
        }
        QMetaObject::invokeMethod(
            this, [this] { tellEnding(); }, Qt::QueuedConnection);
    });
}

void BackgroundJob::wait()
{
    if (m_thread.joinable())
        m_thread.join();
    tellEnding();
}

void BackgroundJob::tellEnding()
{
    Ending ending;
    {
        const std::lock_guard lock(m_mutex);
        // The exchange empties m_ending, so a queued call that arrives after wait() finds nothing
        // and returns.
        ending = std::exchange(m_ending, nullptr);
    }
    if (!ending)
        return;
    if (m_thread.joinable())
        m_thread.join();
    ending(); // may destroy this job, so nothing of it is touched afterwards
}
