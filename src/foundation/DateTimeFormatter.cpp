/*
 * Turns date-times into English texts and dates back from them, by pattern tables that the format
 * enumerations index. The format methods mostly move the date-time into the formatter's zone with
 * applyTimeZone(), then let textAsRead() write the date, the time or both. The constructors check
 * both formats against the tables, so later methods index DATE_PATTERNS directly. datetimeMillis()
 * goes from what a clock shows to the instant, with instantOf() settling the hours around a clock
 * change.
 */
#include "foundation/DateTimeFormatter.h"

#include <QDebug>
#include <QLocale>
#include <QStringList>
#include <stdexcept>

namespace {

struct DatePattern {
    const char *date;
    // The date pattern without its year and the separator before it.
    const char *monthAndDay;
};

// Both tables are in the order of their enumerations.
constexpr DatePattern DATE_PATTERNS[] = {
    {"M/d/yy", "M/d"},       {"MM/dd/yy", "MM/dd"},   {"M/d/yyyy", "M/d"},
    {"MM/dd/yyyy", "MM/dd"}, {"d/M/yy", "d/M"},       {"dd/MM/yy", "dd/MM"},
    {"dd/MM/yyyy", "dd/MM"}, {"dd-MMM-yy", "dd-MMM"}, {"dd-MMM-yyyy", "dd-MMM"},
};
// Stops the build when the table and LAST_DATE_FORMAT no longer agree on the number of formats.
static_assert(std::size(DATE_PATTERNS) == static_cast<size_t>(LAST_DATE_FORMAT) + 1);
constexpr const char *TIME_PATTERNS[] = {"hh:mm:ss AP", "HH:mm:ss", "hh:mm AP", "HH:mm"};

template <class Format> [[noreturn]] void refuse(const char *complaint, Format format)
{
    throw std::invalid_argument(complaint + std::to_string(static_cast<int>(format)));
}

// Stored settings and QML bring formats as numbers, so one may lie outside its table.
template <class Pattern, size_t count, class Format>
const Pattern &patternOf(const Pattern (&patterns)[count], Format format, const char *complaint)
{
    // A negative number turns into a huge size_t, so the one comparison below catches both ends.
    const auto index = static_cast<size_t>(format);
    if (index >= count)
        refuse(complaint, format);
    return patterns[index];
}

// QDateTime::toString() would answer in the machine's language.
QString englishText(const QDateTime &dt, const char *pattern)
{
    return QLocale::c().toString(dt, QLatin1String(pattern));
}

QString textAsRead(const QDateTime &dt, std::optional<DateFormatEnum> dateFormat,
                   std::optional<TimeFormatEnum> timeFormat)
{
    QStringList parts;
    if (dateFormat)
        parts << englishText(dt, patternOf(DATE_PATTERNS, *dateFormat, "Unknown DateFormatEnum: ").date);
    if (timeFormat)
        parts << englishText(dt, patternOf(TIME_PATTERNS, *timeFormat, "Unknown TimeFormatEnum: "));
    // The space comes only between two parts: a date or a time alone has none, and neither gives
    // an empty text.
    return parts.join(QLatin1Char(' '));
}

// `offsetSec` tells how far a clock is ahead of UTC at an instant.
template <class Offset> qint64 instantOf(QDate date, QTime time, const Offset &offsetSec)
{
    constexpr qint64 DAY_MS = 86400000;
    const auto offsetMs = [&offsetSec](qint64 ms) { return offsetSec(ms) * 1000LL; };
    // The reading is first counted as if it were UTC; taking an offset from it then gives a
    // candidate instant. The offsets a day earlier and a day later are those on either side of a
    // change close to the reading.
    const qint64 reading = QDateTime(date, time, Qt::UTC).toMSecsSinceEpoch();
    const qint64 before = reading - offsetMs(reading - DAY_MS);
    const qint64 after = reading - offsetMs(reading + DAY_MS);
    // The later offset wins only if the earlier one does not hold at its own candidate and the
    // later one does. Where a clock jumps from 02:00 to 03:00, from UTC+1 to UTC+2, a reading of
    // 02:30 fits neither, so the earlier offset gives 01:30 UTC, shown there as 03:30. Where it
    // falls back from 03:00 to 02:00, 02:30 fits both, and the first instant is kept.
    const bool isAfterChange = offsetMs(before) != reading - before && offsetMs(after) == reading - after;
    return isAfterChange ? after : before;
}

} // namespace

QTimeZone findTimeZone(const QString &name)
{
    // Qt opens a file of that name, and takes an empty name for the computer's own zone.
    if (name.isEmpty() || name.contains(QLatin1String("..")))
        return {};
    return QTimeZone(name.toUtf8());
}

DateTimeFormatter::DateTimeFormatter(DateTimeFormat format) : m_format(format)
{
    // Called for the check alone: a number outside its table throws before the formatter exists.
    patternOf(DATE_PATTERNS, format.dateFormat, "Unknown date format: ");
    patternOf(TIME_PATTERNS, format.timeFormat, "Unknown time format: ");
}

DateTimeFormatter::DateTimeFormatter(const QString &timeZone, DateTimeFormat format)
    : DateTimeFormatter(format)
{
    // A zone that is set but invalid makes applyTimeZone() show local time, unlike no zone at all,
    // which leaves date-times as they are. GMT keeps this value, and an unknown name ends with an
    // invalid zone too.
    m_timeZone = QTimeZone();
    if (timeZone == QLatin1String(GMT))
        return;
    m_timeZone = findTimeZone(timeZone);
    if (!m_timeZone->isValid()) {
        qCritical() << "Incorrect Time Zone:" << timeZone;
        qCritical() << "Time Zone will set to Local Time Zone";
    }
}

QDateTime DateTimeFormatter::applyTimeZone(const QDateTime &dt) const
{
    if (!m_timeZone)
        return dt;
    return m_timeZone->isValid() ? dt.toTimeZone(*m_timeZone) : dt.toLocalTime();
}

QString DateTimeFormatter::formatDatetime(const QDateTime &dt) const
{
    return textAsRead(applyTimeZone(dt), m_format.dateFormat, m_format.timeFormat);
}

QString DateTimeFormatter::formatDate(const QDateTime &dt) const
{
    return textAsRead(applyTimeZone(dt), m_format.dateFormat, {});
}

QString DateTimeFormatter::formatDate(QDate date) const
{
    // As a UTC time it exists on every day; local midnight does not.
    return textAsRead(QDateTime(date, QTime(0, 0), Qt::UTC), m_format.dateFormat, {});
}

QString DateTimeFormatter::dateOfBirthPattern() const
{
    const QString pattern = QLatin1String(DATE_PATTERNS[static_cast<int>(m_format.dateFormat)].date);
    // M/d/yy becomes M/d/yyyy; this works because the year stands last in every pattern.
    return pattern.endsWith(QLatin1String("yyyy")) ? pattern : pattern + QLatin1String("yy");
}

QString DateTimeFormatter::formatDateOfBirth(QDate date) const
{
    return QLocale::c().toString(date, dateOfBirthPattern());
}

QString DateTimeFormatter::formatMonthAndDay(const QDateTime &dt) const
{
    return englishText(applyTimeZone(dt), DATE_PATTERNS[static_cast<int>(m_format.dateFormat)].monthAndDay);
}

QString DateTimeFormatter::formatTime(const QDateTime &dt) const
{
    return textAsRead(applyTimeZone(dt), {}, m_format.timeFormat);
}

QString DateTimeFormatter::formatTimeNoSeconds(const QDateTime &dt) const
{
    // Keeps the user's choice of a 12-hour or 24-hour clock, whether or not the format had
    // seconds.
    const bool hasMeridiem = m_format.timeFormat == TimeFormatEnum::TwelveHour ||
                             m_format.timeFormat == TimeFormatEnum::TwelveHourNoSeconds;
    return textAsRead(applyTimeZone(dt), {},
                      hasMeridiem ? TimeFormatEnum::TwelveHourNoSeconds
                                  : TimeFormatEnum::TwentyfourHourNoSeconds);
}

QString
DateTimeFormatter::getDateTimeStrFromDatetimeForFormatType(const QDateTime &dt,
                                                           std::optional<DateFormatEnum> dateFormat,
                                                           std::optional<TimeFormatEnum> timeFormat) const
{
    return textAsRead(applyTimeZone(dt), dateFormat, timeFormat);
}

QString DateTimeFormatter::fromMillis(qint64 ms) const
{
    // This date-time is a local one, so a formatter without a zone shows the computer's time.
    return formatDatetime(QDateTime::fromMSecsSinceEpoch(ms));
}

QString DateTimeFormatter::fromDeviceMillis(qint64 ms) const
{
    // Taken as UTC, the number gives back the digits of the device's clock, and without a valid
    // zone they are written unchanged. applyTimeZone() would shift them by the computer's offset
    // when the zone is invalid.
    QDateTime reading = QDateTime::fromMSecsSinceEpoch(ms, Qt::UTC);
    // A device's zone takes a bare reading for the computer's local time, like any date-time without a zone.
    if (m_timeZone && m_timeZone->isValid())
        reading = QDateTime(reading.date(), reading.time()).toTimeZone(*m_timeZone);
    return textAsRead(reading, m_format.dateFormat, m_format.timeFormat);
}

QString DateTimeFormatter::formatDateRange(const QDateTime &start, qint64 durationSec) const
{
    constexpr qint64 DAY_SEC = 86400;
    const QDateTime end = start.addSecs(durationSec);
    // A recording of 8 hours from 23:00 shows its first day only. On a day of 25 hours, 86400
    // seconds from midnight end at 23:00 of the same day, hence the second test.
    if (durationSec < DAY_SEC || end.date() == start.date()) // a day may have 25 hours
        return formatDate(start);
    return formatDate(start) + QLatin1String(" - ") + formatDate(end);
}

SeparatedTime DateTimeFormatter::separate(QTime time) const
{
    const int hour = time.hour();
    switch (m_format.timeFormat) {
    case TimeFormatEnum::TwelveHour:
        // Hour 0 gives 11 % 12 + 1 = 12, hour 12 gives 23 % 12 + 1 = 12, and hour 13 gives 24 % 12
        // + 1 = 1.
        return {(hour + 11) % 12 + 1, time.minute(), time.second(), QLatin1String(hour < 12 ? "AM" : "PM")};
    case TimeFormatEnum::TwentyfourHour:
        return {hour, time.minute(), time.second(), {}};
    default:
        // The two formats without seconds end here as well, so getSeparatedTime() and formatHour()
        // throw for them.
        refuse("Unknown time format type: ", m_format.timeFormat);
    }
}

SeparatedTime DateTimeFormatter::getSeparatedTime(const QDateTime &dt) const
{
    return separate(applyTimeZone(dt).time());
}

QString DateTimeFormatter::formatHour(int hour) const
{
    const SeparatedTime time = separate(QTime(hour, 0));
    // Without a meridiem a space is left at the end, which trimmed() takes off.
    return QStringLiteral("%1 %2").arg(time.hours).arg(time.meridiem).trimmed();
}

std::optional<QDate> DateTimeFormatter::readDate(const QString &text) const
{
    QString pattern = QLatin1String(DATE_PATTERNS[static_cast<int>(m_format.dateFormat)].date);
    QString fullText = text;
    if (!pattern.endsWith(QLatin1String("yyyy"))) {
        // Qt takes a year of two digits for 19yy. Here 00 to 68 are 20yy.
        const bool isThisCentury = text.rightRef(2).toInt() <= 68;
        // The century goes in before the last two digits, and the pattern grows to match: 3/5/24
        // is read as 3/5/2024 by M/d/yyyy, and 3/5/69 as 3/5/1969.
        fullText.insert(text.size() - 2, QLatin1String(isThisCentury ? "20" : "19"));
        pattern += QLatin1String("yy");
    }
    const QDate date = QLocale::c().toDate(fullText, pattern);
    return date.isValid() ? std::optional(date) : std::nullopt;
}

std::optional<QDate> DateTimeFormatter::readDateOfBirth(const QString &text) const
{
    QString pattern = dateOfBirthPattern();
    // The slash in the second replacement keeps the month name of dd-MMM-yyyy whole, since MMM is
    // followed by a hyphen.
    pattern.replace(QLatin1String("dd"), QLatin1String("d"))
        .replace(QLatin1String("MM/"), QLatin1String("M/"));
    const QDate date = QLocale::c().toDate(text.trimmed(), pattern);
    return date.isValid() ? std::optional(date) : std::nullopt;
}

qint64 datetimeMillis(QDate date, QTime time)
{
    return instantOf(date, time,
                     [](qint64 ms) { return QDateTime::fromMSecsSinceEpoch(ms).offsetFromUtc(); });
}

qint64 datetimeMillis(QDate date, QTime time, const QTimeZone &zone)
{
    return instantOf(date, time, [&zone](qint64 ms) {
        return zone.offsetFromUtc(QDateTime::fromMSecsSinceEpoch(ms, Qt::UTC));
    });
}

std::optional<qint64> timeZoneUtcOffsetMs(qint64 timestampMs, const QString &zoneName)
{
    const QTimeZone zone = findTimeZone(zoneName);
    if (!zone.isValid())
        return std::nullopt;
    // offsetFromUtc() counts seconds: two hours ahead of UTC are 7200, returned as 7200000.
    return zone.offsetFromUtc(QDateTime::fromMSecsSinceEpoch(timestampMs, Qt::UTC)) * 1000LL;
}

QString localTimeText(qint64 ms)
{
    return englishText(QDateTime::fromMSecsSinceEpoch(ms), "yyyy-MM-dd HH:mm:ss");
}
