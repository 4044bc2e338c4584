// One channel of a trend with its parameters; the regional-oximetry channel keeps them in pods and sensors.
#pragma once

#include "foundation/OrderedMap.h"
#include "trend/Parameter.h"
#include "trend/RegionalOximetry.h"

#include <utility>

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
    template <class Visit> void forEachParam(Visit visit) { visitParams(*this, visit); }
    template <class Visit> void forEachParam(Visit visit) const { visitParams(*this, visit); }

    const ParamVM *findParam(int paramId) const;
    ParamVM *findParam(int paramId) { return const_cast<ParamVM *>(std::as_const(*this).findParam(paramId)); }

    // For parsers. Null when the catalogue has no such parameter or sensor.
    ParamVM *getOrCreateParam(int paramId);
    SensorVM *getOrCreateSensor(int sensorId); // regional oximetry only

    void remove(int dataId); // a parameter, a sensor or a pod

    // Null when there is no sample, or when the last one stands at another time than the one asked for.
    const Sample *getFirstDataPointForParam(int paramId) const;
    const Sample *getLastDataPointForParam(int paramId,
                                           std::optional<qint64> onlyIfMatchTimestampMS = std::nullopt) const;

    bool isEmptyChannel(TimeRange range) const; // no parameter holds a sample there

private:
    template <class Channel, class Visit> static void visitParams(Channel &channel, Visit &visit)
    {
        for (auto &param : channel.dataVMMap)
            visit(param);
        for (auto &pod : channel.podVMMap) {
            for (auto &sensor : pod.sensorVMMap) {
                for (auto &param : sensor.dataVMMap)
                    visit(param);
            }
        }
    }
};

// Capnography shows the inspired and the expired value of a gas together.
struct CapnographyParamGroupVM {
    const ParamVM *lowerParamVM;  // the one with the lower values; null when the trend lacks it
    const ParamVM *higherParamVM; // null also for parameters that stand alone
    const char *label;            // null for these
};
std::vector<CapnographyParamGroupVM> capnographyGroups(const ChannelVM &channel);
