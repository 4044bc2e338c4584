// How a talk with an instrument ends before its time: with an error, or because somebody stops it.
#pragma once

#include <future>
#include <optional>
#include <stop_token>
#include <thread>

// The kind of the `Error` that the work throws; absent when it throws none.
template <class Error, class Work> auto errorKind(Work work) -> std::optional<decltype(Error::kind)>
{
    try {
        work();
    } catch (const Error &error) {
        return error.kind;
    }
    return std::nullopt;
}

// While the caller goes on. Keep the result until then.
inline std::future<void> stopSoon(std::stop_source stop)
{
    return std::async(std::launch::async, [stop = std::move(stop)]() mutable {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        stop.request_stop();
    });
}
