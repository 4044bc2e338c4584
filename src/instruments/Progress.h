// What a download tells while it runs, on its own thread. The progress dialog shows it.
#pragma once

#include <QString>
#include <functional>

struct ProgressRecord {
    enum class Key {
        title,
        value,       // percent of the current file
        description, // the line below the title
        fileName     // empty: the last file was read
    };

    Key key;
    int value = 0;
    QString text{}; // of all keys but `value`

    bool operator==(const ProgressRecord &) const = default;
};

using ProgressSink = std::function<void(const ProgressRecord &)>;

// A file's last byte gives 99: only what follows makes it complete.
int progressValue(qint64 processedBytes, qint64 fileSize);
