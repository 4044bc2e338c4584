// The Y range of a parameter's charts, as the range dialog shows and changes it.
#pragma once

#include <QString>
#include <optional>
#include <vector>

struct ParameterYRangeInformation {
    QString parameterLabel; // without the unit
    int channelUUID;
    int parameterUUID;
    QString parameterColor;
    int numOfDecimal;
    double adjustedMinY; // the range itself
    double adjustedMaxY;
    double lowestValue; // what it may reach
    double highestValue;
    std::optional<int> sensorId{}; // of regional oximetry
};

// In the order of the tabs and of their charts.
struct ChannelYRanges {
    QString channelLabel;
    std::vector<ParameterYRangeInformation> parameters;
};
