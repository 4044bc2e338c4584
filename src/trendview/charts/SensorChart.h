// What the two charts of a sensor of regional oximetry share.
#pragma once

#include "trendview/charts/Chart.h"

// "rSO₂ 66" for each member.
QStringList sensorValuesAt(const Chart &chart, const ShownRecording &recording, qint64 ms);

// A line over the chart that the user may set: the baseline, or the limit below which the area is measured.
struct ReferenceLine {
    Q_GADGET
    Q_PROPERTY(bool isAvailable MEMBER isAvailable CONSTANT)
    Q_PROPERTY(bool isSet MEMBER isSet CONSTANT)
    Q_PROPERTY(int value MEMBER value CONSTANT)
    Q_PROPERTY(int lowest MEMBER lowest CONSTANT)
    Q_PROPERTY(int highest MEMBER highest CONSTANT)

public:
    bool isAvailable = false; // the sensor recorded what it takes
    bool isSet = false;
    int value = 0; // until it is set, the one to begin with
    int lowest = 0;
    int highest = 0;
};
Q_DECLARE_METATYPE(ReferenceLine)

// The role `details` of these charts.
struct SensorDetails {
    Q_GADGET
    Q_PROPERTY(int number MEMBER number CONSTANT)
    Q_PROPERTY(QString name MEMBER name CONSTANT)
    Q_PROPERTY(ReferenceLine baseline MEMBER baseline CONSTANT)
    Q_PROPERTY(ReferenceLine areaLimit MEMBER areaLimit CONSTANT)

public:
    int number = 0; // 1 to 4
    QString name{};
    ReferenceLine baseline{}; // these two belong to the chart of rSO₂
    ReferenceLine areaLimit{};
};
Q_DECLARE_METATYPE(SensorDetails)
