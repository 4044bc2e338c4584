// The comment of a combined session, and what becomes of it when the session is taken apart.
#pragma once

#include <QStringList>

// Those of its recordings, each once.
QString joinedComments(const QStringList &comments);

// A recording's own comment with what was written since into that of its combination, `joined`. What changed
// in an entry that came from other recordings stays with those. `all` are the comments of all recordings.
QString commentApart(const QString &own, const QStringList &all, const QString &joined);
