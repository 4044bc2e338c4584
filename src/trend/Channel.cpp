#include "trend/Channel.h"

#include <QLoggingCategory>
#include <algorithm>

namespace {
Q_LOGGING_CATEGORY(logger, "trend.channel")
}

const ParamVM *ChannelVM::findParam(int paramId) const
{
    const ParamVM *found = nullptr;
    forEachParam([&](const ParamVM &param) {
        if (param.uuid == paramId)
            found = &param;
    });
    return found;
}

SensorVM *ChannelVM::getOrCreateSensor(int sensorId)
{
    using namespace RegOxConstants;
    const auto *sensor = std::ranges::find(SENSORS, sensorId, &RegOxSensorSpec::uuid);
    if (sensor == std::end(SENSORS))
        return nullptr;
    PodVM *pod = podVMMap.getOrCreate(sensor->podUUID, [&] {
        const auto *spec = std::ranges::find(PODS, sensor->podUUID, &RegOxPodSpec::uuid);
        return std::make_shared<PodVM>(PodVM{spec->uuid, QString::fromUtf8(spec->label), spec->orderIndex});
    });
    return pod->sensorVMMap.getOrCreate(sensorId, [&] {
        return std::make_shared<SensorVM>(SensorVM{sensorId, QString::fromUtf8(sensor->label),
                                                   sensor->orderIndex, sensor->number,
                                                   QString::fromUtf8(sensor->location)});
    });
}

ParamVM *ChannelVM::getOrCreateParam(int paramId)
{
    if (ParamVM *param = findParam(paramId))
        return param;
    std::shared_ptr<ParamVM> param = createParam(uuid, paramId);
    if (!param)
        return nullptr;
    const std::optional<int> sensorId = getSensorUUIDForDataUUID(paramId);
    auto &params = sensorId ? getOrCreateSensor(*sensorId)->dataVMMap : dataVMMap;
    params.put(paramId, param);
    return param.get();
}

void ChannelVM::remove(int dataId)
{
    dataVMMap.remove(dataId);
    podVMMap.remove(dataId);
    for (PodVM &pod : podVMMap) {
        pod.sensorVMMap.remove(dataId);
        for (SensorVM &sensor : pod.sensorVMMap)
            sensor.dataVMMap.remove(dataId);
    }
}

const Sample *ChannelVM::getFirstDataPointForParam(int paramId) const
{
    const ParamVM *param = findParam(paramId);
    if (param && !param->dataList.empty())
        return &param->dataList.front();
    qCWarning(logger, "No data exists in Channel/Param: %d/%d", uuid, paramId);
    return nullptr;
}

const Sample *ChannelVM::getLastDataPointForParam(int paramId,
                                                  std::optional<qint64> onlyIfMatchTimestampMS) const
{
    if (!getFirstDataPointForParam(paramId))
        return nullptr;
    const Sample &last = findParam(paramId)->dataList.back();
    return onlyIfMatchTimestampMS.value_or(last.ms) == last.ms ? &last : nullptr;
}

bool ChannelVM::isEmptyChannel(TimeRange range) const
{
    bool isEmpty = true;
    forEachParam([&](const ParamVM &param) { isEmpty = isEmpty && !param.isValidForTimeRange(range); });
    return isEmpty;
}

std::vector<CapnographyParamGroupVM> capnographyGroups(const ChannelVM &channel)
{
    std::vector<CapnographyParamGroupVM> groups;
    for (const auto &[lowerUUID, higherUUID, label] : CapnographyConstants::CAPNO_GROUP_LIST) {
        const CapnographyParamGroupVM group{channel.findParam(lowerUUID),
                                            higherUUID ? channel.findParam(*higherUUID) : nullptr, label};
        if (group.lowerParamVM || group.higherParamVM)
            groups.push_back(group);
    }
    return groups;
}
