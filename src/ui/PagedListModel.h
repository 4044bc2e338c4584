// A long list of what the library holds, loaded lazily: its rows come page by page while the user scrolls. It
// knows which of them are selected. A row is a struct with an `id`.
#pragma once

#include "persistence/Page.h"
#include "ui/Overlays.h"
#include "ui/SelectableListModel.h"

#include <limits>
#include <set>

struct Paging {
    int firstPage;
    int nextPage;
    int reach; // the next page is fetched once a row is seen that has no more than these behind it
};

inline constexpr int SELECTED_ROLE = Qt::UserRole;

template <class Row> class PagedListModel : public RoleListModel<Row, SelectableListModel> {
public:
    using Fetch = std::function<Page<Row>(const PageRequest &wanted)>;

    PagedListModel(std::span<const ListRole<Row>> roles, const Paging &paging, IOverlays &overlays,
                   Fetch fetch)
        : RoleListModel<Row, SelectableListModel>(roles), m_paging(paging), m_overlays(overlays),
          m_fetch(std::move(fetch))
    {}

    // Begins again at the top. What is not among the new rows is selected no more. When the library cannot be
    // read, the user is told, the list stays and the answer is false.
    bool reload() { return reload(m_paging.firstPage); }
    // After an action, or when the user comes back: with as many rows as before, so that he finds his place.
    bool refresh()
    {
        this->endChoice();
        return reload(std::max(m_paging.firstPage, this->rowCount()));
    }
    // In another order, while the user goes on selecting.
    bool reorder()
    {
        const SelectedBy by = this->selectedBy();
        const bool isRead = reloadWith(m_selected);
        this->setSelectedBy(by);
        return isRead;
    }
    // As refresh(), with these rows selected alone, however far down they are. False when the list stays.
    bool reloadWith(const std::set<qint64> &ids)
    {
        const bool isNew = ids != m_selected;
        const auto isAmong = [&ids](const Row &row) { return ids.contains(row.id); };
        auto page =
            fetch({0, ids.empty() ? m_paging.firstPage : std::max(m_paging.firstPage, this->rowCount())});
        if (page && std::ranges::count_if(page->rows, isAmong) < std::ssize(ids) &&
            std::ssize(page->rows) < page->total)
            page = fetch({0, static_cast<int>(page->total)});
        if (page)
            beginWith(std::move(page->rows), ids);
        if (page && isNew)
            this->setSelectedBy(SelectedBy::Program);
        else
            this->endChoice();
        return page.has_value();
    }
    void fetchBehind(int row) override
    {
        if (m_hasMore && this->rowCount() - row <= m_paging.reach)
            fetchNext(m_paging.nextPage);
    }
    bool fetchAll() override
    {
        return this->rowCount() >= m_total || fetchNext(std::numeric_limits<int>::max() - this->rowCount());
    }
    // Until the next reload() nothing is listed and nothing selected.
    void clearRows()
    {
        m_hasMore = false;
        m_total = 0;
        this->setNothingFound(false);
        beginWith({}, {});
    }

    // -1: not among the rows.
    int positionOf(qint64 id) const
    {
        return position([id](const Row &row) { return row.id == id; });
    }
    int firstSelected() const override
    {
        return position([this](const Row &row) { return m_selected.contains(row.id); });
    }

    bool isSelected(int row) const { return this->isRow(row) && m_selected.contains(this->rows()[row].id); }
    const std::set<qint64> &selectedIds() const { return m_selected; }
    std::vector<Row> selectedRows() const // in the order of the list
    {
        std::vector<Row> selected;
        std::ranges::copy_if(this->rows(), std::back_inserter(selected),
                             [this](const Row &row) { return m_selected.contains(row.id); });
        return selected;
    }
    void click(int row) override
    {
        using enum SelectedBy;
        if (!this->isRow(row))
            return;
        const bool isChoosing = this->selectedBy() == User && !selectsOneAlone();
        const bool isAlone = isSelected(row) && this->selectedCountInAll() == 1;
        if (isChoosing || (isAlone && this->selectedBy() != Program))
            toggle(this->rows()[row].id);
        else
            selectOnly(row);
        this->setSelectedBy(User);
        this->setForMenu(false);
    }
    void rightClick(int row) override
    {
        if (!isSelected(row) || this->selectedBy() != SelectedBy::User) {
            selectOnly(row);
            this->endChoice(); // it was to say whom the menu is for
        }
        this->setForMenu(true);
    }
    void selectOnly(int row) override
    {
        this->clearOtherSelections();
        this->setSelectedBy(SelectedBy::User);
        setSelected(this->isRow(row) ? std::set{this->rows()[row].id} : std::set<qint64>());
        this->setForMenu(false);
    }
    void clearSelection() override { setSelected({}); }
    void selectAll() override
    {
        if (!fetchAll())
            return;
        std::set<qint64> ids;
        for (const Row &row : this->rows())
            ids.insert(ids.end(), row.id);
        this->setSelectedBy(SelectedBy::User);
        setSelected(std::move(ids));
    }
    int selectedCount() const override { return static_cast<int>(m_selected.size()); }
    bool isAllSelected() const override { return !m_selected.empty() && std::ssize(m_selected) == m_total; }
    void setSelected(std::set<qint64> ids)
    {
        if (ids == m_selected)
            return;
        m_selected = std::move(ids);
        if (this->rowCount())
            emit this->dataChanged(this->index(0), this->index(this->rowCount() - 1), {SELECTED_ROLE});
        emit this->selectionChanged();
    }

    QVariant data(const QModelIndex &index, int role) const override
    {
        return role == SELECTED_ROLE ? QVariant(isSelected(index.row()))
                                     : RoleListModel<Row, SelectableListModel>::data(index, role);
    }
    QHash<int, QByteArray> roleNames() const override
    {
        auto names = RoleListModel<Row, SelectableListModel>::roleNames();
        names.insert(SELECTED_ROLE, "selected");
        return names;
    }

protected:
    // Instead of any number, one after the other.
    virtual bool selectsOneAlone() const { return false; }

private:
    void toggle(qint64 id)
    {
        std::set<qint64> ids = m_selected;
        if (!ids.erase(id))
            ids.insert(id);
        setSelected(std::move(ids));
    }

    template <class IsWanted> int position(const IsWanted &isWanted) const
    {
        const auto found = std::ranges::find_if(this->rows(), isWanted);
        return found == this->rows().end() ? -1 : static_cast<int>(found - this->rows().begin());
    }

    bool reload(int amount)
    {
        auto page = fetch({0, amount});
        if (page)
            beginWith(std::move(page->rows), m_selected);
        return page.has_value();
    }
    // When another program changed the library meanwhile, the page does not join the rows that are here.
    bool fetchNext(int amount)
    {
        const qint64 formerTotal = m_total;
        auto page = fetch({this->rowCount(), amount});
        if (page && page->total != formerTotal)
            return reload(this->rowCount() + amount);
        if (page)
            this->appendRows(std::move(page->rows));
        return page.has_value();
    }

    void beginWith(std::vector<Row> rows, const std::set<qint64> &wanted)
    {
        std::set<qint64> selected;
        for (const Row &row : rows) {
            if (wanted.contains(row.id))
                selected.insert(row.id);
        }
        const auto former = std::exchange(m_selected, std::move(selected));
        this->setRows(std::move(rows));
        if (m_selected != former)
            emit this->selectionChanged();
    }

    std::optional<Page<Row>> fetch(const PageRequest &wanted)
    {
        std::optional<Page<Row>> page;
        attempt(m_overlays, [&] { page = m_fetch(wanted); });
        m_hasMore = page && page->more; // after a failure, scrolling must not tell it again and again
        if (page) {
            m_total = page->total;
            this->setNothingFound(m_total == 0);
        }
        return page;
    }

    Paging m_paging;
    IOverlays &m_overlays;
    Fetch m_fetch;
    bool m_hasMore = false;
    qint64 m_total = 0; // rows in the library, also those that were not fetched yet
    std::set<qint64> m_selected;
};
