// What views can do with a long list, whatever it lists: PagedListModel does it.
#pragma once

#include "foundation/RoleListModel.h"
#include "model/shared/ViewEnums.h"

class BaseListViewModel : public QAbstractListModel {
    Q_OBJECT
    Q_PROPERTY(bool isNothingFound READ isNothingFound NOTIFY isNothingFoundChanged)
    Q_PROPERTY(int selectedCount READ selectedCount NOTIFY selectionChanged)
    Q_PROPERTY(bool isAllSelected READ isAllSelected NOTIFY selectionChanged)

public:
    using QAbstractListModel::QAbstractListModel;

    // The library was read, and nothing in it belongs into the list.
    bool isNothingFound() const { return m_isNothingFound; }

    virtual int selectedCount() const = 0;
    virtual bool isAllSelected() const = 0;

    // How the user selected last. Absent until then.
    std::optional<SelectionModeEnum> selectionMode() const { return m_selectionMode; }

public slots:
    // Rows are named by their position: one outside the list selects nothing.
    virtual void fetchBehind(int row) = 0; // the view shows this row now

    virtual void click(int row) = 0;      // selects the row as well, or no more
    virtual void rightClick(int row) = 0; // the menu is for what is selected then
    virtual void selectOnly(int row) = 0;
    virtual void selectAll() = 0; // also what was not fetched yet
    virtual void clearSelection() = 0;
    virtual int firstSelected() const = 0; // -1: there is none

signals:
    void selectionChanged();
    void isNothingFoundChanged();

protected:
    void setSelectionMode(SelectionModeEnum mode) { m_selectionMode = mode; }
    void setNothingFound(bool isNothingFound)
    {
        if (std::exchange(m_isNothingFound, isNothingFound) != isNothingFound)
            emit isNothingFoundChanged();
    }

private:
    bool m_isNothingFound = false;
    std::optional<SelectionModeEnum> m_selectionMode;
};
