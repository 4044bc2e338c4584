// The list model behind QML lists: rows of plain values and one table that says what each role reads from a
// row.
#pragma once

#include <QAbstractListModel>
#include <iterator>
#include <span>
#include <vector>

template <class Row> struct ListRole {
    const char *name;
    QVariant (*value)(const Row &);
};

template <class Row, class Value> Row rowOf(Value Row::*member); // the type alone is asked for

// A role that shows a member of the row as it is: role<&Patient::label>("patientLabel").
template <auto member, class Row = decltype(rowOf(member))> constexpr ListRole<Row> role(const char *name)
{
    return {name, [](const Row &row) { return QVariant::fromValue(row.*member); }};
}

// `Base` is a QAbstractListModel that knows more than rows.
template <class Row, class Base = QAbstractListModel> class RoleListModel : public Base {
public:
    // The table is kept by reference: make it a constant.
    explicit RoleListModel(std::span<const ListRole<Row>> roles, QObject *parent = nullptr)
        : Base(parent), m_roles(roles)
    {}

    const std::vector<Row> &rows() const { return m_rows; }
    bool isRow(int row) const { return row >= 0 && row < rowCount(); }

    void setRows(std::vector<Row> rows)
    {
        this->beginResetModel();
        m_rows = std::move(rows);
        this->endResetModel();
    }

    void appendRows(std::vector<Row> rows) { insertAt(rowCount(), std::move(rows)); }

    // Positions come from QML too: those outside the list change nothing.
    void insertAt(int position, std::vector<Row> rows)
    {
        if (rows.empty() || position < 0 || position > rowCount())
            return;
        this->beginInsertRows({}, position, position + static_cast<int>(rows.size()) - 1);
        m_rows.insert(m_rows.begin() + position, std::make_move_iterator(rows.begin()),
                      std::make_move_iterator(rows.end()));
        this->endInsertRows();
    }

    // Views read only the named roles again, or all of them.
    void replaceRow(int row, Row value, std::initializer_list<const char *> changedRoles = {})
    {
        if (!isRow(row))
            return;
        m_rows[row] = std::move(value);
        QVector<int> roles;
        for (const char *name : changedRoles)
            roles += this->roleNames().key(name);
        emit this->dataChanged(this->index(row), this->index(row), roles);
    }

    void eraseRow(int row)
    {
        if (!isRow(row))
            return;
        this->beginRemoveRows({}, row, row);
        m_rows.erase(m_rows.begin() + row);
        this->endRemoveRows();
    }

    int rowCount(const QModelIndex &parent = {}) const override
    {
        return parent.isValid() ? 0 : static_cast<int>(m_rows.size());
    }

    QVariant data(const QModelIndex &index, int role) const override
    {
        const int place = role - FIRST_ROLE;
        if (!isRow(index.row()) || place < 0 || place >= std::ssize(m_roles))
            return {};
        return m_roles[place].value(m_rows[index.row()]);
    }

    QHash<int, QByteArray> roleNames() const override
    {
        QHash<int, QByteArray> names;
        for (int place = 0; place < std::ssize(m_roles); ++place)
            names.insert(FIRST_ROLE + place, m_roles[place].name);
        return names;
    }

private:
    static constexpr int FIRST_ROLE = Qt::UserRole + 1; // of the table, whose order numbers them

    std::span<const ListRole<Row>> m_roles;
    std::vector<Row> m_rows;
};
