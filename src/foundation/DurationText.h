// Durations as texts for screens and reports, and the plural that their sentences need. All take whole
// seconds.
#pragma once

#include <QString>

// "8:00:00", "1 day, 2:03:04".
QString durationWithDays(qint64 durationSec);

// "1h 2min 5sec", with short labels "1h 2m 5s"; beyond 96 hours "4 days, 1:00:00".
QString durationInWords(qint64 durationSec, bool shortLabel = false);

// "01:02:05"; the hours go on beyond 24.
QString durationOnClock(qint64 durationSec);

QString plural(const QString &noun, qint64 count);
QString countText(qint64 count, const QString &noun); // "3 sessions"
