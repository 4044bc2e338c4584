// The two lists on the page of one import: its continuous sessions and its spot checks.
#pragma once

#include "model/shared/PagedListModel.h"
#include "persistence/DataLibrary.h"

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
    Q_PROPERTY(int sortColumn READ sortColumn NOTIFY orderChanged)
    Q_PROPERTY(int sortOrder READ sortOrder NOTIFY orderChanged)

public:
    struct Query {
        qint64 importId = 0;
        int column = 0;
        Qt::SortOrder order = Qt::DescendingOrder;
        DateTimeFormatter formatter;
    };
    using FetchSessions = std::function<Page<ImportSessionRow>(const Query &, int fromIndex, int amount)>;

    ImportSessionList(IOverlays &overlays, int column, FetchSessions fetch);

    // Begins anew, the newest first and nothing selected.
    void open(qint64 importId, const DateTimeFormatter &formatter);
    // Once more: order and selection stay.
    void reopen(const DateTimeFormatter &formatter);

    int sortColumn() const { return m_query.column; }
    int sortOrder() const { return static_cast<int>(m_query.order); }

public slots:
    void sortBy(int column, int order);

signals:
    void orderChanged();

private:
    const int m_firstColumn;
    Query m_query;
};

class ImportedContinuousSessions : public ImportSessionList {
public:
    ImportedContinuousSessions(DataLibrary &library, IOverlays &overlays);
};

class ImportedSpotChecks : public ImportSessionList {
public:
    ImportedSpotChecks(DataLibrary &library, IOverlays &overlays);
};
