// The base of lists that act on how the user selects: RoleListModel<Row, BaseListViewModel>.
#pragma once

#include "foundation/RoleListModel.h"
#include "model/shared/ViewEnums.h"

class BaseListViewModel : public QAbstractListModel {
    Q_OBJECT

public:
    using QAbstractListModel::QAbstractListModel;

    // Absent until the view told one.
    std::optional<SelectionModeEnum> selectionMode() const { return m_selectionMode; }

public slots:
    void setSelectionMode(int mode) { m_selectionMode = enumFromQml<SelectionModeEnum>(mode); }

signals:
    void selectionChanged();

private:
    std::optional<SelectionModeEnum> m_selectionMode;
};
