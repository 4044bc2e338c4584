// The base of lists that act on how the user selects: RoleListModel<Row, BaseListViewModel>.
#pragma once

#include "foundation/RoleListModel.h"
#include "model/shared/ViewEnums.h"

class BaseListViewModel : public QAbstractListModel {
    Q_OBJECT

public:
    using QAbstractListModel::QAbstractListModel;

    // How the user selected last. Absent until then.
    std::optional<SelectionModeEnum> selectionMode() const { return m_selectionMode; }
    void setSelectionMode(SelectionModeEnum mode) { m_selectionMode = mode; }

signals:
    void selectionChanged();

private:
    std::optional<SelectionModeEnum> m_selectionMode;
};
