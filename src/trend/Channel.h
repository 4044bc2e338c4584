// One channel of a trend with its parameters; the regional-oximetry channel keeps them in pods and sensors.
#pragma once

#include "trend/OrderedMap.h"
#include "trend/Parameter.h"
#include "trend/RegionalOximetry.h"

#include <utility>

struct Channel {
    int id;
    QString dataLabel;
    int orderIndex;
    OrderedMap<int, Parameter> params{};
    OrderedMap<int, RegOxPod> pods{}; // regional oximetry only

    std::vector<DeviceEvent> ownEvents{};
    std::vector<PlacedEvent> manualEventList{}; // placed on the device; system channel only

    // Devices behind the connectivity interface.
    QString manufacturer{};
    QString modelNumber{};

    // Also those of the sensors: pod by pod, sensor by sensor.
    std::vector<Parameter *> allParams();
    std::vector<const Parameter *> allParams() const;

    const Parameter *findParam(int paramId) const;
    Parameter *findParam(int paramId)
    {
        return const_cast<Parameter *>(std::as_const(*this).findParam(paramId));
    }

    // For parsers. Null when the catalogue has no such parameter or sensor.
    Parameter *getOrCreateParam(int paramId);
    RegOxSensor *getOrCreateSensor(int sensorId); // regional oximetry only

    void remove(int dataId); // a parameter, a sensor or a pod

    bool isEmptyIn(TimeRange range) const; // no parameter holds a sample there
};

// Capnography shows the inspired and the expired value of a gas together.
struct CapnographyGroup {
    const Parameter *lower;  // the one with the lower values; null when the trend lacks it
    const Parameter *higher; // null also for parameters that stand alone
    const char *label;       // null for these
};
std::vector<CapnographyGroup> capnographyGroups(const Channel &channel);
