// A time of day as the hands of a clock show it, read by QML field by field.
#pragma once

#include "foundation/DateTimeFormatter.h"

#include <QObject>

struct ClockTime {
    Q_GADGET
    Q_PROPERTY(QString hoursStr READ hoursStr CONSTANT)
    Q_PROPERTY(QString minutesStr READ minutesStr CONSTANT)
    Q_PROPERTY(QString secondsStr READ secondsStr CONSTANT)
    Q_PROPERTY(QString meridiemStr READ meridiemStr CONSTANT)

public:
    SeparatedTime time{};

    QString hoursStr() const { return QString::number(time.hours); }
    QString minutesStr() const { return QString::number(time.minutes); }
    QString secondsStr() const { return QString::number(time.seconds); }
    QString meridiemStr() const { return time.meridiem; }
};
Q_DECLARE_METATYPE(ClockTime)
