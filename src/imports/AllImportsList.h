// The list of all imports, newest first and under headings that tell how long ago they came.
#pragma once

#include "imports/DataCaptureTimes.h"
#include "ui/PagedListModel.h"

struct ListedImport {
    qint64 id;
    QString folder;
    QString downloadDate;
    QString recordingDateRange;
    QString dataCaptureTime; // empty while it is not known
    bool isCalculating;
    qint64 continuousCount;
    qint64 spotCheckCount;
    QString section;
};

// The heading above what was imported then.
QString dateTimeSection(const QDateTime &imported, const QDateTime &now);

class AllImportsList : public PagedListModel<ListedImport> {
    Q_OBJECT

public:
    AllImportsList(DataLibrary &library, IOverlays &overlays, DataCaptureTimes &captureTimes);

public slots:
    void calculateCaptureTime(int row);

private:
    Page<ListedImport> fetchImports(const PageRequest &wanted);
    void showCaptureTime(qint64 importId, const QString &folder, std::optional<qint64> ms);

    DataLibrary &m_library;
    DataCaptureTimes &m_captureTimes;
};
