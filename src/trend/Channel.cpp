#include "trend/Channel.h"

#include "trend/catalogue/Parameters.h"

std::vector<Parameter *> Channel::allParams()
{
    std::vector<Parameter *> all;
    const auto add = [&all](OrderedMap<int, Parameter> &some) {
        for (Parameter &param : some)
            all.push_back(&param);
    };
    add(params);
    for (RegOxPod &pod : pods) {
        for (RegOxSensor &sensor : pod.sensors)
            add(sensor.params);
    }
    return all;
}

std::vector<const Parameter *> Channel::allParams() const
{
    const std::vector<Parameter *> all = const_cast<Channel *>(this)->allParams();
    return {all.begin(), all.end()};
}

const Parameter *Channel::findParam(int paramId) const
{
    for (const Parameter *param : allParams()) {
        if (param->id == paramId)
            return param;
    }
    return nullptr;
}

RegOxSensor *Channel::getOrCreateSensor(int sensorId)
{
    using namespace RegOxConstants;
    const auto *sensor = std::ranges::find(SENSORS, sensorId, &RegOxSensorSpec::id);
    if (sensor == std::end(SENSORS))
        return nullptr;
    RegOxPod *pod = pods.getOrCreate(sensor->podId, [&] {
        const auto *spec = std::ranges::find(PODS, sensor->podId, &RegOxPodSpec::id);
        return std::make_shared<RegOxPod>(
            RegOxPod{spec->id, QString::fromUtf8(spec->label), spec->orderIndex});
    });
    return pod->sensors.getOrCreate(sensorId, [&] {
        return std::make_shared<RegOxSensor>(RegOxSensor{sensorId, QString::fromUtf8(sensor->label),
                                                         sensor->orderIndex, sensor->number,
                                                         QString::fromUtf8(sensor->location)});
    });
}

Parameter *Channel::getOrCreateParam(int paramId)
{
    if (Parameter *param = findParam(paramId))
        return param;
    std::shared_ptr<Parameter> param = createParam(id, paramId);
    if (!param)
        return nullptr;
    const std::optional<int> sensorId = getSensorIdForParamId(paramId);
    auto &owned = sensorId ? getOrCreateSensor(*sensorId)->params : params;
    owned.put(paramId, param);
    return param.get();
}

void Channel::remove(int dataId)
{
    params.remove(dataId);
    pods.remove(dataId);
    for (RegOxPod &pod : pods) {
        pod.sensors.remove(dataId);
        for (RegOxSensor &sensor : pod.sensors)
            sensor.params.remove(dataId);
    }
}

bool Channel::isEmptyIn(TimeRange range) const
{
    return std::ranges::none_of(allParams(),
                                [range](const Parameter *param) { return param->hasSampleIn(range); });
}

std::vector<CapnographyGroup> capnographyGroups(const Channel &channel)
{
    std::vector<CapnographyGroup> groups;
    for (const auto &[lowerId, higherId, label] : CapnographyConstants::CAPNO_GROUP_LIST) {
        const CapnographyGroup group{channel.findParam(lowerId),
                                     higherId ? channel.findParam(*higherId) : nullptr, label};
        if (group.lower || group.higher)
            groups.push_back(group);
    }
    return groups;
}
