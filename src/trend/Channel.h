// One channel of a trend with its parameters; the regional-oximetry channel keeps them in pods and sensors.
#pragma once

#include "foundation/OrderedMap.h"
#include "trend/Parameter.h"
#include "trend/RegionalOximetry.h"

struct ChannelVM {
    int uuid;
    QString dataLabel;
    int orderIndex;
    OrderedMap<int, ParamVM> dataVMMap{};
    OrderedMap<int, PodVM> podVMMap{}; // regional oximetry only

    std::vector<ExtendedEventDataPointVM> nonTranslatedAndSystemEventList{};
    std::vector<ManualEventDataPointVM> manualEventList{}; // placed on the device; system channel only

    // Devices behind the connectivity interface.
    QString manufacturer{};
    QString modelNumber{};

    // Pods and sensors are walked through: pod by pod, sensor by sensor.
    template <class Visit> void forEachParam(Visit visit);
    template <class Visit> void forEachParam(Visit visit) const;

    const ParamVM *findParam(int paramId) const;
    ParamVM *getOrCreateParam(int paramId); // for parsers; null when the catalogue has no such parameter

    bool isEmptyChannel(TimeRange range) const; // no parameter holds a sample there
};

// Capnography shows the inspired and the expired value of a gas together.
struct CapnographyParamGroupVM {
    const ParamVM *lowerParamVM; // the one with the lower values; null when the trend lacks it
    const ParamVM *higherParamVM;
};
std::vector<CapnographyParamGroupVM> capnographyGroups(const ChannelVM &channel);
