// The list model behind QML lists: rows of plain values and one table that says what each role reads from a
// row.
#pragma once

#include <QAbstractListModel>
#include <iterator>
#include <span>
#include <vector>

template <class Row> struct ListRole {
    int role;
    const char *name;
    QVariant (*value)(const Row &);
};

template <class Row> class RoleListModel : public QAbstractListModel {
public:
    // The table is kept by reference: make it a constant.
    explicit RoleListModel(std::span<const ListRole<Row>> roles, QObject *parent = nullptr)
        : QAbstractListModel(parent), m_roles(roles)
    {}

    const std::vector<Row> &rows() const { return m_rows; }

    void setRows(std::vector<Row> rows)
    {
        beginResetModel();
        m_rows = std::move(rows);
        endResetModel();
    }

    void appendRows(std::vector<Row> rows) { insertAt(rowCount(), std::move(rows)); }

    // Positions come from QML too: those outside the list change nothing.
    void insertAt(int position, std::vector<Row> rows)
    {
        if (rows.empty() || position < 0 || position > rowCount())
            return;
        beginInsertRows({}, position, position + static_cast<int>(rows.size()) - 1);
        m_rows.insert(m_rows.begin() + position, std::make_move_iterator(rows.begin()),
                      std::make_move_iterator(rows.end()));
        endInsertRows();
    }

    void replaceRow(int row, Row value)
    {
        if (!isRow(row))
            return;
        m_rows[row] = std::move(value);
        emit dataChanged(index(row), index(row));
    }

    void eraseRow(int row)
    {
        if (!isRow(row))
            return;
        beginRemoveRows({}, row, row);
        m_rows.erase(m_rows.begin() + row);
        endRemoveRows();
    }

    int rowCount(const QModelIndex &parent = {}) const override
    {
        return parent.isValid() ? 0 : static_cast<int>(m_rows.size());
    }

    QVariant data(const QModelIndex &index, int role) const override
    {
        if (!isRow(index.row()))
            return {};
        for (const ListRole<Row> &entry : m_roles) {
            if (entry.role == role)
                return entry.value(m_rows[index.row()]);
        }
        return {};
    }

    QHash<int, QByteArray> roleNames() const override
    {
        QHash<int, QByteArray> names;
        for (const ListRole<Row> &entry : m_roles)
            names.insert(entry.role, entry.name);
        return names;
    }

private:
    bool isRow(int row) const { return row >= 0 && row < rowCount(); }

    std::span<const ListRole<Row>> m_roles;
    std::vector<Row> m_rows;
};
