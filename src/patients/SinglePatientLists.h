// The sessions on the page of one patient: a list of the continuous ones, and one for each kind of spot
// check.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "persistence/DataLibrary.h"
#include "ui/PagedListModel.h"

// Whose sessions the lists hold, and how they write dates.
struct ShownPatient {
    DataLibrary &library;
    PatientRow patient{};
    DateTimeFormatter formatter{};
};

struct ListedPatientSession {
    qint64 id;
    QString date;
    QString time;
    QString duration{}; // spot checks have none
    QString comments{};
    bool isEmpty = false; // holds no valid data
};

class PatientSessionList : public PagedListModel<ListedPatientSession> {
    Q_OBJECT

public:
    PatientSessionList(const Paging &paging, IOverlays &overlays, Fetch fetch);
};

class ContinuousSessionList : public PatientSessionList {
    Q_OBJECT

public:
    ContinuousSessionList(const ShownPatient &shown, IOverlays &overlays);

    void beginAnew();
    void sort(int column, Qt::SortOrder order) override; // by a ContinuousSessionColumn

private:
    bool selectsOneAlone() const override { return true; }
    Qt::SortOrder firstOrder() const override { return Qt::DescendingOrder; }
};

class SpotCheckSessionList : public PatientSessionList {
    Q_OBJECT
    Q_PROPERTY(QString sessionType READ sessionType CONSTANT)
    Q_PROPERTY(int sessionTypeValue READ sessionTypeValue CONSTANT) // SpotCheckType

public:
    SpotCheckSessionList(SpotCheckTypeEnum type, const ShownPatient &shown, IOverlays &overlays);

    QString sessionType() const { return label(m_type); }
    int sessionTypeValue() const { return static_cast<int>(m_type); }
    std::set<qint64> allIds() const;

private:
    SpotCheckTypeEnum m_type;
};
