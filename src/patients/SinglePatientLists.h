// The sessions on the page of one patient: a list of the continuous ones, and one for each kind of spot
// check.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "model/shared/PagedListModel.h"
#include "persistence/DataLibrary.h"

// Whose sessions the lists hold, and how they write dates.
struct ShownPatient {
    DataLibrary &library;
    PatientVM patient{};
    DateTimeFormatter formatter{};
};

struct SinglePatientDataModel {
    qint64 id;
    QString date;
    QString time;
    QString duration{}; // spot checks have none
    QString comments{};
};

class SinglePatientListBaseModel : public PagedListModel<SinglePatientDataModel> {
    Q_OBJECT

public:
    SinglePatientListBaseModel(const Paging &paging, IOverlays &overlays, Fetch fetch);
};

class ContinuousSessionList : public SinglePatientListBaseModel {
    Q_OBJECT
    Q_PROPERTY(int filterRoleValue READ filterRoleValue NOTIFY orderChanged)
    Q_PROPERTY(int orderRoleValue READ orderRoleValue NOTIFY orderChanged)

public:
    ContinuousSessionList(const ShownPatient &shown, IOverlays &overlays);

    int filterRoleValue() const { return static_cast<int>(m_column); }
    int orderRoleValue() const { return static_cast<int>(m_order); }
    void beginAnew();

public slots:
    void sortBy(int column, int order);

signals:
    void orderChanged();

private:
    bool selectsOneAlone() const override { return true; }

    ContinuousSessionFilterRole m_column{};
    OrderRole m_order{};
};

class SpotCheckSessionList : public SinglePatientListBaseModel {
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
