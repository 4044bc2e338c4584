// The files of a download as the readers of a device ask for them. A network drive takes milliseconds for
// each, so small ones are read side by side before anybody asks.
#pragma once

#include <QByteArray>
#include <QString>
#include <atomic>
#include <chrono>
#include <exception>
#include <map>
#include <optional>
#include <thread>
#include <vector>

class DownloadFiles {
public:
    void readAhead(const std::vector<QString> &paths);

    // Absent when there is no such file. Throws FileError.
    std::optional<QByteArray> read(const QString &path) const;

private:
    struct Outcome {
        std::optional<QByteArray> bytes;
        std::exception_ptr failure;
    };
    std::map<QString, Outcome> m_ahead;
};

// Calls `work`, which must not throw, for each item. What takes long is shared among threads, more than there
// are processors: they may wait for a drive.
template <class Items, class Work> void forEachInParallel(Items &items, Work work)
{
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds WORTH_A_THREAD(1);
    constexpr size_t AT_A_TIME = 8;
    std::atomic<size_t> next = 0;
    const auto workOff = [&](Clock::time_point end) {
        while (Clock::now() < end) {
            const size_t i = next++;
            if (i >= items.size())
                return;
            work(items[i]);
        }
    };
    workOff(Clock::now() + WORTH_A_THREAD);
    const size_t left = items.size() - std::min<size_t>(next, items.size());
    std::vector<std::jthread> helpers;
    while (helpers.size() + 1 < std::min(AT_A_TIME, left))
        helpers.emplace_back(workOff, Clock::time_point::max());
    workOff(Clock::time_point::max());
}
