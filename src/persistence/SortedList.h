// Lists that are put in order here, because SQLite knows the case of ASCII letters alone: first all ids with
// what they are sorted by, then the rows of one page.
#pragma once

#include "persistence/Database.h"
#include "persistence/Page.h"

#include <span>
#include <unordered_map>
#include <variant>

using SortKey = std::variant<qint64, QString>;

namespace SortKeys {

SortKey number(const QVariant &value);
SortKey lowerCase(const QVariant &text);

} // namespace SortKeys

// `query` answers with ids and what to sort by. Equal rows keep its order whichever way the list is turned.
std::vector<qint64> sortedIds(QSqlQuery query, SortKey (*key)(const QVariant &value), Qt::SortOrder order);

// In the order of the ids, without those that are not stored. `read` answers with the rows of a condition:
// "patient_id IN (?,?)".
template <class Row, class Read> auto readByIds(std::span<const qint64> ids, const Read &read)
{
    constexpr size_t IDS_PER_STATEMENT = 200; // every build of SQLite takes as many values
    using Rows = std::invoke_result_t<const Read &, QString, QVariantList>;
    std::unordered_map<qint64, typename Rows::value_type> found;
    for (size_t first = 0; first < ids.size(); first += IDS_PER_STATEMENT) {
        QStringList places;
        QVariantList values;
        for (const qint64 id : ids.subspan(first, std::min(IDS_PER_STATEMENT, ids.size() - first))) {
            places += QStringLiteral("?");
            values += id;
        }
        const QString condition =
            QStringLiteral("%1 IN (%2)").arg(Sql::primaryKey<Row>(), places.join(QLatin1Char(',')));
        for (auto &row : read(condition, values)) {
            const qint64 id = row.*std::get<0>(Table<Row>::columns).member;
            found.emplace(id, std::move(row));
        }
    }

    Rows rows;
    rows.reserve(found.size());
    for (const qint64 id : ids) {
        if (auto row = found.extract(id))
            rows.push_back(std::move(row.mapped()));
    }
    return rows;
}

template <class Row> std::vector<Row> readByIds(Database &database, std::span<const qint64> ids)
{
    return database.readTogether([&] {
        return readByIds<Row>(ids, [&database](const QString &condition, const QVariantList &values) {
            return database.getItems<Row>(condition, values);
        });
    });
}

// `read` answers with the rows of some ids.
template <class Read> auto pageOf(std::span<const qint64> ids, const PageRequest &wanted, const Read &read)
{
    const auto total = static_cast<qint64>(ids.size());
    const qint64 end = qint64{wanted.fromIndex} + wanted.amount;
    const qint64 first = std::clamp<qint64>(wanted.fromIndex, 0, total);
    const qint64 last = std::clamp<qint64>(end, first, total);
    auto rows = read(ids.subspan(first, last - first));
    return Page<typename decltype(rows)::value_type>{std::move(rows), total >= end, total};
}
