// The files of a download as the readers of a device ask for them. A network drive takes milliseconds for
// each, so small ones are read side by side before anybody asks.
#pragma once

#include <QByteArray>
#include <QString>
#include <atomic>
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

// Calls `work`, which must not throw, for each item, on several threads: more than there are processors may
// wait for a drive.
template <class Items, class Work> void forEachInParallel(Items &items, Work work)
{
    constexpr size_t AT_A_TIME = 8;
    std::atomic<size_t> next = 0;
    const auto workOff = [&] {
        for (size_t i = next++; i < items.size(); i = next++)
            work(items[i]);
    };
    std::vector<std::jthread> helpers;
    while (helpers.size() + 1 < std::min(AT_A_TIME, items.size()))
        helpers.emplace_back(workOff);
    workOff();
}
