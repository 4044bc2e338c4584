/*
 * Checks how dates and times are written and read in every format, and how instants become clock
 * readings in a time zone. Most tests feed fixed instants or dates to a DateTimeFormatter and
 * compare its text, often by rows of data. main() sets a German locale and the zone of Berlin
 * before Qt starts, and initTestCase() makes sure that both took effect. The expected texts rest
 * on this: months stay English in spite of the locale, and the nights when the clock changes are
 * those of Berlin.
 */
#include "foundation/DateTimeFormatter.h"

#include <QtTest>

Q_DECLARE_METATYPE(DateFormatEnum)

namespace {

DateTimeFormat twelveHours()
{
    return {DateFormatEnum::M_D_YY, TimeFormatEnum::TwelveHour};
}

qint64 utcMillis(const char *isoTime)
{
    // The Z at the end of the texts makes them UTC, so the zone of the test does not matter here.
    return QDateTime::fromString(QLatin1String(isoTime), Qt::ISODate).toMSecsSinceEpoch();
}

// Gives the message of an invalid_argument, or an empty text if the action throws nothing. Other
// exceptions pass through and fail the test.
template <class Action> QString complaintOf(Action action)
{
    try {
        action();
    } catch (const std::invalid_argument &error) {
        return QString::fromUtf8(error.what());
    }
    return {};
}

} // namespace

// Runs on a German machine in Berlin, see main().
class DateTimeFormatterTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        // Otherwise the tests of English texts prove nothing.
        QCOMPARE(QDateTime(QDate(2024, 3, 5), QTime()).toString(QStringLiteral("MMM")),
                 QStringLiteral("März"));
        // In early March Berlin is still one hour ahead of UTC, without daylight saving.
        QCOMPARE(QDateTime(QDate(2024, 3, 5), QTime(0, 0)).offsetFromUtc(), 3600);
    }

    void datesAreWrittenAndReadInEveryFormat_data()
    {
        // The format is a number, not a name of the enum, so that the rows also fix the value of
        // each format.
        QTest::addColumn<int>("format");
        QTest::addColumn<QString>("date");
        QTest::addColumn<QString>("monthAndDay");
        QTest::newRow("M_D_YY") << 0 << "3/5/24"
                                << "3/5";
        QTest::newRow("MM_DD_YY") << 1 << "03/05/24"
                                  << "03/05";
        QTest::newRow("M_D_YYYY") << 2 << "3/5/2024"
                                  << "3/5";
        QTest::newRow("MM_DD_YYYY") << 3 << "03/05/2024"
                                    << "03/05";
        QTest::newRow("D_M_YY") << 4 << "5/3/24"
                                << "5/3";
        QTest::newRow("DD_MM_YY") << 5 << "05/03/24"
                                  << "05/03";
        QTest::newRow("DD_MM_YYYY") << 6 << "05/03/2024"
                                    << "05/03";
        // The German locale would write März here, so this row and the next show that month names
        // do not depend on it.
        QTest::newRow("DD_B_YY") << 7 << "05-Mar-24"
                                 << "05-Mar";
        QTest::newRow("DD_B_YYYY") << 8 << "05-Mar-2024"
                                   << "05-Mar";
    }
    void datesAreWrittenAndReadInEveryFormat()
    {
        QFETCH(int, format);
        QFETCH(QString, date);
        const QDateTime dt(QDate(2024, 3, 5), QTime(13, 5, 9));
        const DateTimeFormatter formatter(DateTimeFormat{DateFormatEnum(format), {}});
        QCOMPARE(formatter.formatDate(dt), date);
        QTEST(formatter.formatMonthAndDay(dt), "monthAndDay");
        // Reading back what was written has to give the same day, also with two digits for the
        // year: 24 is 2024.
        QCOMPARE(formatter.readDate(date), std::optional(dt.date()));
    }

    void datesThatPeopleTypeAreReadOnlyInTheirFormat_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QDate>("date");
        // 1900 had no February 29, so this text can be read only if 00 means 2000.
        QTest::newRow("leap day of 2000") << "2/29/00" << QDate(2000, 2, 29);
        // Two digits up to 68 belong to this century, and 69 is the first that belongs to the
        // last.
        QTest::newRow("last of this century") << "12/31/68" << QDate(2068, 12, 31);
        QTest::newRow("first of the last century") << "1/1/69" << QDate(1969, 1, 1);
        // Refused are texts with missing parts, month 13, February 30, a year of four digits or
        // one, and anything after the date. The invalid QDate stands for no result.
        for (const char *text : {"", "4", "3/5", "13/5/24", "2/30/24", "3/5/2024", "3/5/4", "3/5/24 x"})
            QTest::newRow(text) << text << QDate();
    }
    void datesThatPeopleTypeAreReadOnlyInTheirFormat()
    {
        QFETCH(QString, text);
        QTEST(DateTimeFormatter().readDate(text).value_or(QDate()), "date");
    }

    void datesOfBirthHaveTheWholeYear_data()
    {
        QTest::addColumn<DateFormatEnum>("format");
        QTest::addColumn<QString>("shown");
        QTest::addColumn<QString>("typed");
        // The format has a year of two digits, but a birth in 1924 written that way would be read
        // as 2024. Dates of birth therefore show all four in any format.
        QTest::newRow("month first") << DateFormatEnum::M_D_YY << "3/5/1924"
                                     << "03/05/1924";
        QTest::newRow("day first") << DateFormatEnum::DD_MM_YYYY << "05/03/1924"
                                   << "5/3/1924";
        // A small letter in the month, a day of one digit and a blank at the end are all accepted.
        QTest::newRow("month by name") << DateFormatEnum::DD_B_YY << "05-Mar-1924"
                                       << "5-mar-1924 ";
    }
    void datesOfBirthHaveTheWholeYear()
    {
        QFETCH(DateFormatEnum, format);
        QFETCH(QString, typed);
        const DateTimeFormatter formatter(DateTimeFormat{format, {}});
        const QDate born(1924, 3, 5);
        QTEST(formatter.formatDateOfBirth(born), "shown");
        QCOMPARE(formatter.readDateOfBirth(formatter.formatDateOfBirth(born)), std::optional(born));
        QCOMPARE(formatter.readDateOfBirth(typed), std::optional(born));
        // Without its last two digits 03/05/1924 becomes 03/05/19, which must be refused instead
        // of guessed. The blank goes first, or it would be one of the two characters cut off.
        QVERIFY(!formatter.readDateOfBirth(typed.trimmed().chopped(2)));
    }

    void timesFollowTheFormat()
    {
        const QDateTime dt(QDate(2024, 3, 5), QTime(13, 5, 9));
        // Without arguments the formatter uses M_D_YY and a clock of 24 hours.
        const DateTimeFormatter formatter;
        QCOMPARE(formatter.formatDatetime(dt), QStringLiteral("3/5/24 13:05:09"));
        QCOMPARE(formatter.formatTimeNoSeconds(dt), QStringLiteral("13:05"));
        const DateTimeFormatter twelve(twelveHours());
        QCOMPARE(twelve.formatTime(dt), QStringLiteral("01:05:09 PM"));
        QCOMPARE(twelve.formatTimeNoSeconds(dt), QStringLiteral("01:05 PM"));

        // The formats given here go before those of the formatter, which has 24 hours and M_D_YY.
        // With neither given the text is empty.
        QCOMPARE(formatter.getDateTimeStrFromDatetimeForFormatType(dt, DateFormatEnum::DD_B_YY,
                                                                   TimeFormatEnum::TwelveHourNoSeconds),
                 QStringLiteral("05-Mar-24 01:05 PM"));
        QCOMPARE(formatter.getDateTimeStrFromDatetimeForFormatType(dt, {}, {}), QString());
    }

    void hoursOfTheTwelveHourClock_data()
    {
        QTest::addColumn<int>("hour");
        QTest::addColumn<int>("shown");
        QTest::addColumn<QString>("meridiem");
        // The hours 0 and 12 are both shown as 12 and differ only in AM and PM. From 13 on 12 is
        // taken off, so 23 becomes 11.
        QTest::newRow("midnight") << 0 << 12 << "AM";
        QTest::newRow("morning") << 11 << 11 << "AM";
        QTest::newRow("noon") << 12 << 12 << "PM";
        QTest::newRow("evening") << 23 << 11 << "PM";
    }
    void hoursOfTheTwelveHourClock()
    {
        QFETCH(int, hour);
        QFETCH(int, shown);
        QFETCH(QString, meridiem);
        const DateTimeFormatter formatter(twelveHours());
        const SeparatedTime time = formatter.getSeparatedTime(QDateTime(QDate(2024, 3, 5), QTime(hour, 5)));
        QCOMPARE(time.hours, shown);
        QCOMPARE(time.meridiem, meridiem);
        QCOMPARE(formatter.formatHour(hour), QStringLiteral("%1 %2").arg(shown).arg(meridiem));
        // On the clock of 24 hours the hour is a bare number, without a leading zero.
        QCOMPARE(DateTimeFormatter().formatHour(hour), QString::number(hour));
    }

    void unknownFormatsAreRefused()
    {
        const QDateTime dt = QDateTime::currentDateTime();
        QCOMPARE(complaintOf([] {
                     // The formats end at 8, so 9 is the first unknown one. The constructor itself
                     // refuses it, before any date is written.
                     DateTimeFormatter(DateTimeFormat{DateFormatEnum(9), {}});
                 }),
                 QStringLiteral("Unknown date format: 9"));
        QCOMPARE(complaintOf([] {
                     DateTimeFormatter(DateTimeFormat{{}, TimeFormatEnum(-1)});
                 }),
                 QStringLiteral("Unknown time format: -1"));
        // The constructor accepts this format, but getSeparatedTime does not. The 2 in the message
        // is the value of the enum.
        const DateTimeFormatter noSeconds(DateTimeFormat{{}, TimeFormatEnum::TwelveHourNoSeconds});
        QCOMPARE(complaintOf([&] { noSeconds.getSeparatedTime(dt); }),
                 QStringLiteral("Unknown time format type: 2"));
        // As the format has no seconds of its own, both calls have to give the same text. That
        // holds for any time, so the current one will do.
        QCOMPARE(noSeconds.formatTimeNoSeconds(dt), noSeconds.formatTime(dt));
    }

    void nightsInWhichTheClockChanges()
    {
        const DateTimeFormatter formatter;
        // One second lies between this instant and the next. The offset grows from one hour to
        // two, and the clock goes from 01:59:59 to 03:00:00.
        QCOMPARE(formatter.fromMillis(utcMillis("2024-03-31T00:59:59Z")), QStringLiteral("3/31/24 01:59:59"));
        QCOMPARE(formatter.fromMillis(utcMillis("2024-03-31T01:00:00Z")), QStringLiteral("3/31/24 03:00:00"));
        // The clock shows 02:30 twice that night: at 00:30 UTC with two hours added, and an hour
        // later with one.
        QCOMPARE(formatter.fromMillis(utcMillis("2024-10-27T00:30:00Z")),
                 QStringLiteral("10/27/24 02:30:00"));
        QCOMPARE(formatter.fromMillis(utcMillis("2024-10-27T01:30:00Z")),
                 QStringLiteral("10/27/24 02:30:00"));
        // A spot check's own clock knows nothing of Berlin, where this time did not exist.
        QCOMPARE(formatter.fromDeviceMillis(utcMillis("2024-03-31T02:30:00Z")),
                 QStringLiteral("3/31/24 02:30:00"));

        // This day has 25 hours.
        const QDateTime start(QDate(2024, 10, 27), QTime(0, 30));
        // 86400 s after 00:30 it is only 23:30 on the same day, so one date is enough. Adding a
        // calendar day instead would reach the 28th.
        QCOMPARE(formatter.formatDateRange(start, 86400), QStringLiteral("10/27/24"));
        // 48 hours from 00:30 on the 26th also end at 23:30 on the 27th, so the 28th is not named.
        QCOMPARE(formatter.formatDateRange(start.addDays(-1), 172800), QStringLiteral("10/26/24 - 10/27/24"));
        // A span of less than 86400 s gets the date of its start alone, although this one ends at
        // 00:29:59 on the 29th. One second more, in the next line, and both days are named.
        QCOMPARE(formatter.formatDateRange(start.addDays(1), 86399), QStringLiteral("10/28/24"));
        QCOMPARE(formatter.formatDateRange(start.addDays(1), 86400), QStringLiteral("10/28/24 - 10/29/24"));
    }

    void clockReadingsAreInstants_data()
    {
        QTest::addColumn<QDate>("date");
        QTest::addColumn<QTime>("time");
        QTest::addColumn<QString>("utc");
        const QDate spring(2024, 3, 31);
        const QDate autumn(2024, 10, 27);
        QTest::newRow("winter") << QDate(2024, 1, 1) << QTime(12, 0) << "2024-01-01T11:00:00Z";
        QTest::newRow("before spring forward") << spring << QTime(1, 59) << "2024-03-31T00:59:00Z";
        // The clock never showed 02:10 that night. Such a time is moved on by the missing hour and
        // gives the same instant as 03:10.
        QTest::newRow("skipped") << spring << QTime(2, 10) << "2024-03-31T01:10:00Z";
        QTest::newRow("after spring forward") << spring << QTime(3, 10) << "2024-03-31T01:10:00Z";
        // Of the two instants with this reading the first is taken, which still has daylight
        // saving: 02:30 less two hours.
        QTest::newRow("twice") << autumn << QTime(2, 30) << "2024-10-27T00:30:00Z";
        // Here the reading is unique again, and only one hour is taken off.
        QTest::newRow("after fall back") << autumn << QTime(3, 0) << "2024-10-27T02:00:00Z";
    }
    void clockReadingsAreInstants()
    {
        QFETCH(QDate, date);
        QFETCH(QTime, time);
        QFETCH(QString, utc);
        QCOMPARE(datetimeMillis(date, time), utcMillis(utc.toLatin1().constData()));
    }

    void daysWithoutMidnightHaveADate()
    {
        // The zone belongs to the whole process, so the one of Berlin is kept to be put back for
        // the tests that follow.
        const QByteArray berlin = qgetenv("TZ");
        qputenv("TZ", "America/Sao_Paulo"); // where the clock went from 23:59 to 01:00 that night
        const QDate born(1990, 10, 21);
        // This has to be found out while the other zone is set. It proves that the day really
        // lacks its midnight; with zone data that says otherwise the test would show nothing.
        const bool hasMidnight = QDateTime(born, QTime(0, 0)).isValid();
        const QString text = DateTimeFormatter().formatDate(born);
        // The zone goes back before the checks, because a failed QVERIFY leaves the method at once
        // and would let the later tests run in the wrong zone.
        qputenv("TZ", berlin);
        QVERIFY(!hasMidnight);
        QCOMPARE(text, QStringLiteral("10/21/90"));
    }

    void deviceTimesAreShownInTheZoneOfTheDevice_data()
    {
        QTest::addColumn<QString>("zone");
        QTest::addColumn<bool>("isKnown");
        QTest::addColumn<QString>("text");
        // Noon UTC is 07:00 in New York, five hours behind in early March, and 13:00 in Berlin,
        // which shows which of the two was used.
        QTest::newRow("zone") << "America/New_York" << true << "3/5/24 07:00:00";
        QTest::newRow("older name") << "US/Eastern" << true << "3/5/24 07:00:00";
        // GMT is not taken at its word, or this would be 12:00. It counts as no zone told, so
        // local time is shown, and without a complaint.
        QTest::newRow("none told") << "GMT" << true << "3/5/24 13:00:00";
        QTest::newRow("unknown") << "Mars/Olympus" << false << "3/5/24 13:00:00";
        QTest::newRow("empty") << "" << false << "3/5/24 13:00:00";
        // The path would lead to a real zone file, but a zone must be known by its name.
        QTest::newRow("path") << "../zoneinfo/US/Eastern" << false << "3/5/24 13:00:00";
    }
    void deviceTimesAreShownInTheZoneOfTheDevice()
    {
        QFETCH(QString, zone);
        QFETCH(bool, isKnown);
        // The messages have to be announced before the constructor that logs them. The test also
        // fails if one of them does not come, so the rows check the complaints too.
        if (!isKnown) {
            const QString complaint = QStringLiteral("Incorrect Time Zone: \"%1\"").arg(zone);
            QTest::ignoreMessage(QtCriticalMsg, qUtf8Printable(complaint));
            QTest::ignoreMessage(QtCriticalMsg, "Time Zone will set to Local Time Zone");
        }
        const DateTimeFormatter formatter(zone);
        const qint64 noon = utcMillis("2024-03-05T12:00:00Z");
        QTEST(formatter.fromMillis(noon), "text");
        // A QDateTime in UTC has to be converted to the zone as well, not written with its own
        // hours.
        QTEST(formatter.formatDatetime(QDateTime::fromMSecsSinceEpoch(noon, Qt::UTC)), "text");
    }

    void offsetsIncludeDaylightSaving()
    {
        const QString zone = QStringLiteral("America/New_York");
        // At this second it is 01:59:59 in New York, five hours behind UTC. One second later
        // daylight saving starts and the offset is four hours, 14'400'000 ms.
        QCOMPARE(timeZoneUtcOffsetMs(utcMillis("2024-03-10T06:59:59Z"), zone), std::optional(-18000000LL));
        QCOMPARE(timeZoneUtcOffsetMs(utcMillis("2024-03-10T07:00:00Z"), zone), std::optional(-14400000LL));
        // An unknown zone has no offset. An answer of 0 would look like UTC.
        QVERIFY(!timeZoneUtcOffsetMs(0, QStringLiteral("Mars/Olympus")));
    }

    void theLogHasLocalTimes()
    {
        const qint64 ms = utcMillis("2024-03-05T12:05:09Z");
        // The log keeps this one form, with the year first and 24 hours, and shows Berlin time, an
        // hour after UTC.
        QCOMPARE(localTimeText(ms), QStringLiteral("2024-03-05 13:05:09"));
    }
};

// Written out because QTEST_GUILESS_MAIN creates the application itself and leaves no place to set
// the environment before it.
int main(int argc, char **argv)
{
    // Qt reads both at their first use.
    qputenv("LC_ALL", "de_DE.UTF-8");
    qputenv("TZ", "Europe/Berlin");
    QCoreApplication app(argc, argv);
    DateTimeFormatterTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "DateTimeFormatterTest.moc"
