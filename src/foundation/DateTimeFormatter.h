// Dates and times as people read them: in the user's format, and always in English whatever the machine
// speaks. Every screen, report and export takes its texts from here.
#pragma once

#include <QDateTime>
#include <QString>
#include <QTimeZone>
#include <optional>

// The settings store keeps the numbers.
enum class DateFormatEnum {
    M_D_YY = 0,
    MM_DD_YY = 1,
    M_D_YYYY = 2,
    MM_DD_YYYY = 3,
    D_M_YY = 4,
    DD_MM_YY = 5,
    DD_MM_YYYY = 6,
    DD_B_YY = 7,
    DD_B_YYYY = 8
};
inline constexpr DateFormatEnum LAST_DATE_FORMAT = DateFormatEnum::DD_B_YYYY;

enum class TimeFormatEnum {
    TwelveHour = 0,
    TwentyfourHour = 1,
    TwelveHourNoSeconds = 2,
    TwentyfourHourNoSeconds = 3
};

struct DateTimeFormat {
    DateFormatEnum dateFormat = DateFormatEnum::M_D_YY;
    TimeFormatEnum timeFormat = TimeFormatEnum::TwentyfourHour;

    bool operator==(const DateTimeFormat &) const = default;
};

struct SeparatedTime {
    int hours; // 1 to 12 beside a meridiem
    int minutes;
    int seconds;
    QString meridiem; // "AM", "PM", or empty in the 24-hour format
};

// The time zone of a device that told none: its times are shown in the computer's own.
inline constexpr char GMT[] = "GMT";

// By the name that a device tells. Invalid when unknown.
QTimeZone findTimeZone(const QString &name);

// Formats that an operation does not know throw std::invalid_argument.
class DateTimeFormatter {
public:
    // Shows a date-time as its own clock reads: local ones in local time, UTC ones in UTC.
    explicit DateTimeFormatter(DateTimeFormat format = {});
    // Shows every date-time in the zone of the device that recorded it; an unknown zone counts as GMT.
    explicit DateTimeFormatter(const QString &timeZone, DateTimeFormat format = {});

    QString formatDatetime(const QDateTime &dt) const;
    QString formatDate(const QDateTime &dt) const;
    QString formatDate(QDate date) const; // of a day that has no time
    // With a year of four digits in every format: who was born in 1924 must not pass for a child.
    QString formatDateOfBirth(QDate date) const;
    QString formatMonthAndDay(const QDateTime &dt) const;
    QString formatTime(const QDateTime &dt) const;
    QString formatTimeNoSeconds(const QDateTime &dt) const;
    // In formats other than the user's: the date, the time or both.
    QString getDateTimeStrFromDatetimeForFormatType(const QDateTime &dt,
                                                    std::optional<DateFormatEnum> dateFormat,
                                                    std::optional<TimeFormatEnum> timeFormat) const;

    QString fromMillis(qint64 ms) const;
    QString fromDeviceMillis(qint64 ms) const; // for times that a device stored as its clock read

    // The last day too when the duration holds a whole day: "3/5/24 - 3/7/24".
    QString formatDateRange(const QDateTime &start, qint64 durationSec) const;

    SeparatedTime getSeparatedTime(const QDateTime &dt) const;
    QString formatHour(int hour) const; // "13", or "1 PM"

    // What formatDate() wrote, read back.
    std::optional<QDate> readDate(const QString &text) const;
    // What formatDateOfBirth() writes, also without the zeros that it puts before single digits.
    std::optional<QDate> readDateOfBirth(const QString &text) const;

private:
    QDateTime applyTimeZone(const QDateTime &dt) const;
    SeparatedTime separate(QTime time) const;
    QString dateOfBirthPattern() const;

    DateTimeFormat m_format;
    std::optional<QTimeZone> m_timeZone; // an invalid one stands for the computer's own
};

// The instant at which a clock on this computer reads so. A reading that the clock skipped in spring counts
// on from before the change; of one that came twice in autumn the first is meant.
qint64 datetimeMillis(QDate date, QTime time);
qint64 datetimeMillis(QDate date, QTime time, const QTimeZone &zone); // on a clock in that zone

// Daylight saving included; nothing for an unknown zone.
std::optional<qint64> timeZoneUtcOffsetMs(qint64 timestampMs, const QString &zoneName);

QString localTimeText(qint64 ms); // for the log: "2024-01-31 13:05:09"
