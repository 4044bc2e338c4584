// A time of day in the parts that the user changes one by one, as texts.
#pragma once

#include "foundation/DateTimeFormatter.h"

#include <QObject>

struct ClockTime {
    Q_GADGET
    Q_PROPERTY(QString hours READ hours CONSTANT)
    Q_PROPERTY(QString minutes READ minutes CONSTANT)
    Q_PROPERTY(QString seconds READ seconds CONSTANT)
    Q_PROPERTY(QString meridiem READ meridiem CONSTANT) // empty where a day has 24 hours

public:
    SeparatedTime time{};

    QString hours() const { return QString::number(time.hours); }
    QString minutes() const { return twoDigits(time.minutes); }
    QString seconds() const { return twoDigits(time.seconds); }
    QString meridiem() const { return time.meridiem; }

private:
    static QString twoDigits(int number) { return QStringLiteral("%1").arg(number, 2, 10, QLatin1Char('0')); }
};
Q_DECLARE_METATYPE(ClockTime)
