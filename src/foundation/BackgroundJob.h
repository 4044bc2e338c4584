// Work off the GUI thread. Every job ends in exactly one of done, failed and cancelled, told on the thread
// that started it. Screens and workflows keep the job as a member.
#pragma once

#include <QObject>
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <stop_token>
#include <thread>
#include <type_traits>

// Thrown by work that stopped because it was asked to.
struct JobCancelled {};

class BackgroundJob : public QObject {
public:
    // `work` takes a std::stop_token; `done` takes what it returns, or nothing. `failed` takes the exception
    // of either. Work that ends normally after a late cancel() is still done. `failed` and `cancelled` may be
    // empty.
    template <class Work, class Done>
    BackgroundJob(Work work, Done done, std::function<void(const std::exception &)> failed,
                  std::function<void()> cancelled);

    // Asks the work to stop and waits for it. An ending that was not told yet is never told.
    ~BackgroundJob() override;

    void cancel() { m_stop.request_stop(); }
    bool isRunning() const { return m_thread.joinable(); }

    // Blocks until the work has ended, then tells the ending before it returns.
    void wait();

private:
    using Ending = std::function<void()>;

    template <class Call, class Handlers> static void guarded(Call call, const Handlers &handlers)
    {
        try {
            call();
        } catch (const std::exception &error) {
            handlers.fail(error);
        } catch (...) {
            handlers.fail(std::runtime_error("Unknown error"));
        }
    }

    void start(std::function<Ending(std::stop_token)> run);
    void tellEnding();

    // Kept here so that the worker is never the last to hold them: they may hold objects of the starting
    // thread.
    std::shared_ptr<void> m_handlers;
    std::stop_source m_stop;
    std::thread m_thread;
    std::mutex m_mutex;
    Ending m_ending; // set by the worker, taken by the starting thread
};

template <class Work, class Done>
BackgroundJob::BackgroundJob(Work work, Done done, std::function<void(const std::exception &)> failed,
                             std::function<void()> cancelled)
{
    using Result = std::invoke_result_t<Work, std::stop_token>;
    struct Handlers {
        Done done;
        std::function<void(const std::exception &)> failed;
        std::function<void()> cancelled;

        void fail(const std::exception &error) const
        {
            if (failed)
                failed(error);
        }
    };
    const auto handlers =
        std::make_shared<Handlers>(Handlers{std::move(done), std::move(failed), std::move(cancelled)});
    m_handlers = handlers;
    // std::function wants copies, and work may not allow them.
    auto held = std::make_shared<Work>(std::move(work));

    start([held, handlers](std::stop_token stop) -> Ending {
        try {
            if constexpr (std::is_void_v<Result>) {
                (*held)(stop);
                return [handlers] { guarded([&] { handlers->done(); }, *handlers); };
            } else {
                auto result = std::make_shared<Result>((*held)(stop));
                return
                    [handlers, result] { guarded([&] { handlers->done(std::move(*result)); }, *handlers); };
            }
        } catch (const JobCancelled &) {
            return [handlers] {
                if (handlers->cancelled)
                    handlers->cancelled();
            };
        } catch (...) {
            return [handlers, error = std::current_exception()] {
                guarded([&] { std::rethrow_exception(error); }, *handlers);
            };
        }
    });
}
