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

class ImportSessionDataList : public PagedListModel<ImportSessionRow> {
    Q_OBJECT
    Q_PROPERTY(int filterColumnRole READ filterColumnRole NOTIFY orderChanged)
    Q_PROPERTY(int orderRole READ orderRole NOTIFY orderChanged)

public:
    struct Query {
        qint64 importId = 0;
        int filterRole = 0;
        OrderRole order = OrderRole::Descending;
        DateTimeFormatter formatter;
    };
    using FetchSessions = std::function<Page<ImportSessionRow>(const Query &, int fromIndex, int amount)>;

    ImportSessionDataList(IOverlays &overlays, int filterRole, FetchSessions fetch);

    // Begins anew, the newest first and nothing selected.
    void open(qint64 importId, const DateTimeFormatter &formatter);
    // Once more: order and selection stay.
    void reopen(const DateTimeFormatter &formatter);

    int filterColumnRole() const { return m_query.filterRole; }
    int orderRole() const { return static_cast<int>(m_query.order); }

public slots:
    void sortBy(int column, int order);

signals:
    void orderChanged();

private:
    const int m_firstFilterRole;
    Query m_query;
};

class SessionContinuousDataListModel : public ImportSessionDataList {
public:
    SessionContinuousDataListModel(DataLibrary &library, IOverlays &overlays);
};

class SessionSpotCheckDataListModel : public ImportSessionDataList {
public:
    SessionSpotCheckDataListModel(DataLibrary &library, IOverlays &overlays);
};
