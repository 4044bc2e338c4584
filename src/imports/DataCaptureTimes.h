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

    // An import is told by its id and its folder: another library may be open when the time is known, in
    // which the id means another, and two imports may come from one folder.
    void calculate(qint64 importId, const QString &folder);
    bool isCalculating(qint64 importId, const QString &folder) const
    {
        return m_jobs.contains({importId, folder});
    }

signals:
    // No time means that it cannot be found, or not be stored.
    void calculated(qint64 importId, const QString &folder, std::optional<qint64> ms);

private:
    DataLibrary &m_library;
    std::map<std::pair<qint64, QString>, std::unique_ptr<BackgroundJob>> m_jobs;
};
