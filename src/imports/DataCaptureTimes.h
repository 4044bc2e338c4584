// Finds out how much data an import holds where the library does not know it yet, and stores it there. The
// screens may look at something else meanwhile.
#pragma once

#include "foundation/BackgroundJob.h"
#include "persistence/DataLibrary.h"

#include <map>

class DataCaptureTimes : public QObject {
    Q_OBJECT

public:
    explicit DataCaptureTimes(DataLibrary &library) : m_library(library) {}

    void calculate(qint64 importId, const QString &folder);
    bool isCalculating(const QString &folder) const { return m_jobs.contains(folder); }

signals:
    // Imports are told by their folders: another library may be open by now, in which ids mean others. No
    // time means that it cannot be found, or not be stored.
    void calculated(const QString &folder, std::optional<qint64> ms);

private:
    DataLibrary &m_library;
    std::map<QString, std::unique_ptr<BackgroundJob>> m_jobs;
};
