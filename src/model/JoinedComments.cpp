#include "model/JoinedComments.h"

#include <algorithm>

namespace {

const QString BETWEEN = QStringLiteral("; ");

QStringList entriesOf(const QString &comment)
{
    return comment.split(BETWEEN, Qt::SkipEmptyParts);
}

} // namespace

QString joinedComments(const QStringList &comments)
{
    QStringList entries = entriesOf(comments.join(BETWEEN));
    entries.removeDuplicates();
    return entries.join(BETWEEN);
}

QString commentApart(const QString &own, const QStringList &all, const QString &joined)
{
    const QStringList former = entriesOf(all.join(BETWEEN));
    const QStringList known = entriesOf(own);
    const QStringList now = entriesOf(joined);
    QStringList entries = known;
    for (const QString &entry : now) {
        if (former.contains(entry))
            continue;
        const auto isOrigin = [&](const QString &text) { // it was edited
            return !now.contains(text) && (entry.contains(text) || text.contains(entry));
        };
        const bool isNew = std::ranges::none_of(former, isOrigin);
        if (!isNew && std::ranges::none_of(known, isOrigin))
            continue;
        const auto isIncluded = [&](const QString &text) { return isOrigin(text) && entry.contains(text); };
        entries.erase(std::remove_if(entries.begin(), entries.end(), isIncluded), entries.end());
        if (std::ranges::none_of(entries, isOrigin)) // else more stands there already
            entries += entry;
    }
    return entries == known ? own : entries.join(BETWEEN);
}
