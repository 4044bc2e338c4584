/*
 * Splits whole seconds into hours, minutes and seconds and writes them as a clock or in words.
 * durationInWords() hands long durations to durationWithDays(), which takes the days off first and
 * gets their plural from countText().
 */
#include "foundation/DurationText.h"

namespace {

constexpr qint64 DAY_SEC = 86400;

struct Parts {
    qint64 hours;
    qint64 minutes;
    qint64 seconds;
};

Parts split(qint64 durationSec)
{
    // 3725 seconds give 1, 2 and 5: 3725 / 60 is 62, and 62 % 60 leaves 2. The hours are not cut
    // at 24.
    return {durationSec / 3600, durationSec / 60 % 60, durationSec % 60};
}

QString clockText(const Parts &parts, int hourDigits)
{
    constexpr QLatin1Char ZERO('0');
    return QStringLiteral("%1:%2:%3")
        .arg(parts.hours, hourDigits, 10, ZERO)
        .arg(parts.minutes, 2, 10, ZERO)
        .arg(parts.seconds, 2, 10, ZERO);
}

} // namespace

QString durationWithDays(qint64 durationSec)
{
    const qint64 days = durationSec / DAY_SEC;
    const QString clock = clockText(split(durationSec % DAY_SEC), 1);
    return days == 0 ? clock : countText(days, QStringLiteral("day")) + QLatin1String(", ") + clock;
}

QString durationInWords(qint64 durationSec, bool shortLabel)
{
    // Exactly four days still go in words, as "96h 0min 0sec".
    if (durationSec > 4 * DAY_SEC)
        return durationWithDays(durationSec);

    const auto [hours, minutes, seconds] = split(durationSec);
    QString text;
    if (hours > 0)
        text += QStringLiteral("%1h ").arg(hours);
    // After hours, zero minutes are written too: 3605 seconds give "1h 0min 5sec".
    if (hours > 0 || minutes > 0)
        text += QString::number(minutes) + QLatin1String(shortLabel ? "m " : "min ");
    return text + QString::number(seconds) + QLatin1String(shortLabel ? "s" : "sec");
}

QString durationOnClock(qint64 durationSec)
{
    return clockText(split(durationSec), 2);
}

QString plural(const QString &noun, qint64 count)
{
    return count == 1 ? noun : noun + QLatin1Char('s');
}

QString countText(qint64 count, const QString &noun)
{
    return QStringLiteral("%1 %2").arg(count).arg(plural(noun, count));
}
