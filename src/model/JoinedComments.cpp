#include "model/JoinedComments.h"

#include <QHash>
#include <algorithm>
#include <vector>

namespace {

const QString BETWEEN = QStringLiteral("; ");

QStringList entriesOf(const QString &comment)
{
    return comment.split(BETWEEN, Qt::SkipEmptyParts);
}

// Entries in a row, perhaps none, that another comment lacks, and their neighbours, which it has.
struct Difference {
    QString before;
    QString after;
    QStringList entries;
};

std::vector<Difference> differences(const QStringList &entries, const QStringList &others)
{
    std::vector<Difference> found(1);
    for (const QString &entry : entries) {
        if (others.contains(entry)) {
            found.back().after = entry;
            found.push_back({entry, {}, {}});
        } else {
            found.back().entries += entry;
        }
    }
    return found;
}

// What stood where `written` stands now. One neighbour is enough: what several recordings have stands in
// their combination once.
QStringList replacedBy(const Difference &written, const std::vector<Difference> &gone)
{
    QStringList entries;
    for (const Difference &former : gone) {
        if (former.before == written.before || former.after == written.after)
            entries += former.entries;
    }
    entries.removeDuplicates();
    return entries;
}

// How much of the shorter text the other one has, too, from its beginning and its end on.
double likeness(const QString &a, const QString &b)
{
    const auto atBeginning = std::mismatch(a.begin(), a.end(), b.begin(), b.end()).first - a.begin();
    const auto atEnd = std::mismatch(a.rbegin(), a.rend(), b.rbegin(), b.rend()).first - a.rbegin();
    return std::min(1.0, static_cast<double>(atBeginning + atEnd) / std::min(a.size(), b.size()));
}

// The entry that the user corrected or went on with. Null for a text that is unlike all.
QString originOf(const QString &text, const QStringList &former)
{
    const auto isLike = [&text](const QString &entry) { return likeness(entry, text); };
    const auto origin = std::ranges::max_element(former, {}, isLike);
    return origin != former.end() && isLike(*origin) >= 0.5 ? *origin : QString();
}

// An entry that was only shortened stays as it was, like one that was deleted.
QStringList corrected(const QStringList &entries, const QHash<QString, QStringList> &corrections)
{
    QStringList now;
    for (const QString &entry : entries) {
        const QStringList texts = corrections.value(entry);
        const auto isPart = [&entry](const QString &text) { return entry.contains(text); };
        now += std::ranges::all_of(texts, isPart) ? QStringList(entry) : texts;
    }
    return now;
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
    QStringList now = entriesOf(joined);
    now.removeDuplicates();
    const std::vector<Difference> gone = differences(former, now);
    QHash<QString, QStringList> corrections;
    QStringList added;
    for (const Difference &written : differences(now, former)) {
        const QStringList replaced = replacedBy(written, gone);
        QStringList left = replaced; // without those that were corrected
        QStringList unlike;
        for (const QString &text : written.entries) {
            const QString origin = originOf(text, replaced);
            left.removeAll(origin);
            (origin.isNull() ? unlike : corrections[origin]) += text;
        }
        const auto isOwn = [&known](const QString &entry) { return known.contains(entry); };
        if (left.isEmpty() || std::ranges::any_of(left, isOwn))
            added += unlike;
    }
    const QStringList entries = corrected(known, corrections) + added;
    return entries == known ? own : entries.join(BETWEEN);
}
