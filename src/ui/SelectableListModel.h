// What views can do with a long list, whatever it lists: PagedListModel does it.
#pragma once

#include "foundation/RoleListModel.h"

#include <memory>
#include <optional>

// Whose choice the selection is. A click adds only to what the user is choosing now. Anything else it
// replaces, so that nothing left over from before shares the fate of what is clicked.
enum class SelectedBy {
    User,
    UserBefore, // an action or another page came between; a click on the only such row takes it out
    Program     // a click on such a row makes it the user's choice
};

class SelectableListModel : public QAbstractListModel {
    Q_OBJECT
    Q_PROPERTY(bool isNothingFound READ isNothingFound NOTIFY isNothingFoundChanged)
    Q_PROPERTY(int selectedCount READ selectedCount NOTIFY selectionChanged)
    Q_PROPERTY(bool isAllSelected READ isAllSelected NOTIFY selectionChanged)
    Q_PROPERTY(int sortColumn READ sortColumn NOTIFY queryChanged) // by the numbers of its repository
    Q_PROPERTY(int sortOrder READ sortOrder NOTIFY queryChanged)   // Qt::SortOrder

public:
    using QAbstractListModel::QAbstractListModel;

    // The library was read, and nothing in it belongs into the list.
    bool isNothingFound() const { return m_isNothingFound; }

    int sortColumn() const { return m_sortColumn; }
    Qt::SortOrder sortOrder() const { return m_sortOrder; }

    virtual int selectedCount() const = 0;
    virtual bool isAllSelected() const = 0;

    SelectedBy selectedBy() const { return m_selection->by; }
    void setSelectedBy(SelectedBy by) { m_selection->by = by; }
    // Rows of both lists may be selected together, and a click replaces what is selected in either.
    void selectTogetherWith(SelectableListModel &other)
    {
        m_selection = other.m_selection;
        m_selection->lists.push_back(this);
    }

    // The last click opened the menu.
    bool isForMenu() const { return m_isForMenu; }

public slots:
    // The title of a column was clicked: that of the list's own turns the order.
    void sortBy(int column) { sort(column, column == m_sortColumn ? turnedOrder() : firstOrder()); }

    // Rows are named by their position: one outside the list selects nothing.
    virtual void fetchBehind(int row) = 0; // the view shows this row now
    virtual bool fetchAll() = 0;           // false when the library cannot be read

    virtual void click(int row) = 0;      // see SelectedBy
    virtual void rightClick(int row) = 0; // the menu is for what is selected then
    virtual void selectOnly(int row) = 0;
    virtual void selectAll() = 0; // also what was not fetched yet
    virtual void clearSelection() = 0;
    virtual int firstSelected() const = 0; // -1: there is none
    // What is selected stays so, but the next click begins anew.
    void endChoice()
    {
        if (selectedBy() == SelectedBy::User)
            setSelectedBy(SelectedBy::UserBefore);
    }

signals:
    void selectionChanged();
    void isNothingFoundChanged();
    void queryChanged(); // the order, or what else a list asks the library for

protected:
    virtual Qt::SortOrder firstOrder() const { return Qt::AscendingOrder; } // of a newly chosen column
    Qt::SortOrder turnedOrder() const
    {
        return m_sortOrder == Qt::AscendingOrder ? Qt::DescendingOrder : Qt::AscendingOrder;
    }
    void setOrder(int column, Qt::SortOrder order)
    {
        m_sortColumn = column;
        m_sortOrder = order;
        emit queryChanged();
    }

    // Also in the lists from which the user selects together with this one.
    int selectedCountInAll() const
    {
        int count = 0;
        for (const SelectableListModel *list : m_selection->lists)
            count += list->selectedCount();
        return count;
    }
    void clearOtherSelections()
    {
        for (SelectableListModel *list : m_selection->lists) {
            if (list != this)
                list->clearSelection();
        }
    }
    void setForMenu(bool isForMenu) { m_isForMenu = isForMenu; }
    void setNothingFound(bool isNothingFound)
    {
        if (std::exchange(m_isNothingFound, isNothingFound) != isNothingFound)
            emit isNothingFoundChanged();
    }

private:
    struct Selection {
        std::vector<SelectableListModel *> lists;
        SelectedBy by = SelectedBy::User;
    };

    std::shared_ptr<Selection> m_selection = std::make_shared<Selection>(Selection{{this}});
    bool m_isNothingFound = false;
    bool m_isForMenu = false;
    int m_sortColumn = 0;
    Qt::SortOrder m_sortOrder = Qt::AscendingOrder;
};
