// A part of a long list, as its screen asks for it while the user scrolls.
#pragma once

#include "persistence/Database.h"

template <class Row> struct Page {
    std::vector<Row> rows;
    bool more = false; // also after an exactly full last page; the next one is empty then
    qint64 total = 0;  // of the whole list

    // The same part of the list, in rows of another kind.
    template <class ToRow> auto map(const ToRow &toRow) const
    {
        Page<std::invoke_result_t<const ToRow &, const Row &>> page{{}, more, total};
        page.rows.reserve(rows.size());
        std::ranges::transform(rows, std::back_inserter(page.rows), toRow);
        return page;
    }
};

// `order` leaves no two rows equal, so that pages neither repeat one nor skip it.
template <class Row>
Page<Row> fetchPage(Database &database, const QString &condition, const QVariantList &values,
                    const QString &order, int fromIndex, int amount)
{
    // Asked for whole rows, SQLite would read all that come before the page.
    const QString page = QStringLiteral("%1 IN (SELECT %1 FROM %2 WHERE %3 ORDER BY %4 LIMIT ? OFFSET ?) "
                                        "ORDER BY %4")
                             .arg(Sql::primaryKey<Row>(), QLatin1String(Table<Row>::name), condition, order);
    return database.readTogether([&] {
        const qint64 total = database.countItems<Row>(condition, values);
        return Page<Row>{database.getItems<Row>(page, values + QVariantList{amount, fromIndex}),
                         total >= qint64{fromIndex} + amount, total};
    });
}
