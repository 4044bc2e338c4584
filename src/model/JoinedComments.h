// The comment of a combined session, and what becomes of it when the session is taken apart.
#pragma once

#include <QStringList>

// Those of its recordings, each once.
QString joinedComments(const QStringList &comments);

// A recording's own comment with what was written since into that of its combination, `joined`. What was
// written in place of an entry belongs to the recordings that have it, and what was added to all. `all` are
// the comments of all recordings, in their order.
QString commentApart(const QString &own, const QStringList &all, const QString &joined);
