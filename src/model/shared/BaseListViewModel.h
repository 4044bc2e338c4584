// The base of lists that act on how the user selects: RoleListModel<Row, BaseListViewModel>.
#pragma once

#include "foundation/RoleListModel.h"
#include "model/shared/ViewEnums.h"

class BaseListViewModel : public QAbstractListModel {
    Q_OBJECT
    Q_PROPERTY(bool isNothingFound READ isNothingFound NOTIFY isNothingFoundChanged)

public:
    using QAbstractListModel::QAbstractListModel;

    // How the user selected last. Absent until then.
    std::optional<SelectionModeEnum> selectionMode() const { return m_selectionMode; }
    void setSelectionMode(SelectionModeEnum mode) { m_selectionMode = mode; }

    // The library was read, and nothing in it belongs into the list.
    bool isNothingFound() const { return m_isNothingFound; }

signals:
    void selectionChanged();
    void isNothingFoundChanged();

protected:
    void setNothingFound(bool isNothingFound)
    {
        if (std::exchange(m_isNothingFound, isNothingFound) != isNothingFound)
            emit isNothingFoundChanged();
    }

private:
    bool m_isNothingFound = false;
    std::optional<SelectionModeEnum> m_selectionMode;
};
