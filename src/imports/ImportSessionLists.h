// The two lists on the page of one import: its continuous sessions and its spot checks.
#pragma once

#include "persistence/DataLibrary.h"
#include "ui/PagedListModel.h"

struct ImportSessionRow {
    qint64 id = 0;
    QString startDateTime;
    QString endDateTime; // of continuous sessions
    QString duration;    // of continuous sessions
    QString spotCheckType;
    QString patientLabel;
    bool isAssociated = false;
    bool isEmpty = false;   // holds no valid data
    bool isOriginal = true; // false: joins others
};

class ImportSessionList : public PagedListModel<ImportSessionRow> {
    Q_OBJECT

public:
    ImportSessionList(IOverlays &overlays, int firstColumn, Fetch fetch);

    // Begins anew, the newest first and nothing selected.
    void open(qint64 importId, const DateTimeFormatter &formatter);
    // Once more: order and selection stay.
    void reopen(const DateTimeFormatter &formatter);
    void sort(int column, Qt::SortOrder order) override;

protected:
    qint64 m_importId = 0;
    DateTimeFormatter m_formatter;

private:
    Qt::SortOrder firstOrder() const override { return turnedOrder(); }

    const int m_firstColumn;
};

class ImportedContinuousSessions : public ImportSessionList {
public:
    ImportedContinuousSessions(DataLibrary &library, IOverlays &overlays);
};

class ImportedSpotChecks : public ImportSessionList {
public:
    ImportedSpotChecks(DataLibrary &library, IOverlays &overlays);
};
