/*
 * Reads a whole result into memory, sorts it by keys made with Qt's lower case or as numbers, and
 * returns the ids alone, from which readByIds() fetches rows.
 */
#include "persistence/SortedList.h"

SortKey SortKeys::number(const QVariant &value)
{
    return value.toLongLong();
}

SortKey SortKeys::lowerCase(const QVariant &text)
{
    return text.toString().toLower();
}

std::vector<qint64> sortedIds(QSqlQuery query, SortKey (*key)(const QVariant &value), Qt::SortOrder order)
{
    struct Entry {
        qint64 id;
        SortKey key;
    };
    std::vector<Entry> entries;
    while (query.next())
        entries.push_back({query.value(0).toLongLong(), key(query.value(1))});
    Sql::requireEnd(query);

    // Descending order swaps the operands; reversing the sorted list would turn equal rows round
    // as well.
    std::stable_sort(entries.begin(), entries.end(), [&](const Entry &a, const Entry &b) {
        return order == Qt::AscendingOrder ? a.key < b.key : b.key < a.key;
    });
    std::vector<qint64> ids;
    ids.reserve(entries.size());
    for (const Entry &entry : entries)
        ids.push_back(entry.id);
    return ids;
}
