#include "trend/SpotChecks.h"

#include <algorithm>

using namespace ChannelConstants;

namespace {
constexpr qint64 MINUTE_MS = 60'000;

template <class Value> bool contains(const std::vector<Value> &values, Value value)
{
    return std::ranges::find(values, value) != values.end();
}

void setUnit(ParamVM &param, ParamDimensionEnum unit, const std::optional<UnitRange> &range)
{
    param.setDimension(unit);
    if (!range)
        return;
    param.smallestPossibleValue = param.trendViewMin = range->lowest;
    param.largestPossibleValue = param.trendViewMax = range->highest;
    param.numOfDecimalPoints = range->numOfDecimalPlaces;
}

using Params = decltype(SpotCheckChannelVM::dataVMMap);

SpotCheckChannelVM &keepChannel(SpotCheckSessionVM &check, const ChannelSpec &spec,
                                Params::Order order = Params::Order::ByOrderIndex)
{
    return *check.dataVMMap.getOrCreate(spec.uuid, [&] {
        return std::make_shared<SpotCheckChannelVM>(
            SpotCheckChannelVM{spec.uuid, QString::fromUtf8(spec.label), spec.orderIndex, Params(order)});
    });
}

// Keeps a new parameter unless the channel has it already, and gives the one that it has then.
ParamVM *keepParam(SpotCheckChannelVM &channel, const std::shared_ptr<ParamVM> &made, int unitCode = 0)
{
    made->isSpotCheckParam = true;
    return channel.dataVMMap.getOrCreate({made->uuid, unitCode}, [&] { return made; });
}
} // namespace

const ParamVM *SpotCheckChannelVM::findParam(int paramId) const
{
    for (const ParamVM &param : dataVMMap) {
        if (param.uuid == paramId)
            return &param;
    }
    return nullptr;
}

const ParamVM *SpotCheckSessionVM::findParam(int channelUUID, int paramId) const
{
    const SpotCheckChannelVM *channel = dataVMMap.find(channelUUID);
    return channel ? channel->findParam(paramId) : nullptr;
}

bool ZorbSpotCheckSessionVM::hasKidneyDisease() const
{
    return contains(demographic, DemographicEnum::KIDNEY_DISEASE);
}

bool ZorbSpotCheckSessionVM::hasPregnancy() const
{
    return contains(demographic, DemographicEnum::PREGNANT);
}

bool CCHDSpotCheckVM::isPassingCriteria() const
{
    return std::ranges::find(screenResult, CCHDScreenResultEnum::PASS, &ScreenResult::result) !=
           screenResult.end();
}

bool PathwaySpotCheckVM::SlopeCalculation::isValid() const
{
    return minTargetStartVal != 0 && minTargetSlope != 0 && maxTargetStartVal != 0 && maxTargetSlope != 0;
}

const ParamVM *PathwaySpotCheckVM::spo2ParamVM() const
{
    return findParam(CHANNEL_TANDEL_UUID, TandelConstants::SPO2_UUID);
}

const ParamVM *PathwaySpotCheckVM::prParamVM() const
{
    return findParam(CHANNEL_TANDEL_UUID, TandelConstants::PR_UUID);
}

int PathwaySpotCheckVM::getCurrMinuteTarget(qint64 timeMS, qint64 startingTimeMS)
{
    return static_cast<int>((timeMS - startingTimeMS) / MINUTE_MS);
}

std::optional<PathwaySpotCheckVM::SlopeCalculation> PathwaySpotCheckVM::getTargetRangeSlopes(int minute) const
{
    const auto from = Spo2MinuteTargets.find(minute);
    const auto to = Spo2MinuteTargets.find(minute + 1);
    if (from == Spo2MinuteTargets.end() || to == Spo2MinuteTargets.end())
        return std::nullopt;
    const ParamTarget &start = from->second;
    const ParamTarget &end = to->second;
    return SlopeCalculation{start.targetMin, (end.targetMin - start.targetMin) / MINUTE_MS, start.targetMax,
                            (end.targetMax - start.targetMax) / MINUTE_MS};
}

std::optional<PathwaySpotCheckVM::FuncTargetLine> PathwaySpotCheckVM::funcSpo2TargetLine(qint64 timeMS) const
{
    // No target leads from the tenth minute to an eleventh, so there is no band in it.
    const int minute = getCurrMinuteTarget(timeMS);
    const std::optional<SlopeCalculation> slopes = getTargetRangeSlopes(minute);
    if (!slopes)
        return std::nullopt;
    const auto sinceTarget = static_cast<double>(timeMS - minute * MINUTE_MS);
    return FuncTargetLine{{timeMS, slopes->minTargetSlope * sinceTarget + slopes->minTargetStartVal},
                          {timeMS, slopes->maxTargetSlope * sinceTarget + slopes->maxTargetStartVal}};
}

std::optional<double> PathwaySpotCheckVM::spo2TargetMin() const
{
    std::optional<double> lowest;
    for (const auto &[minute, target] : Spo2MinuteTargets)
        lowest = std::min(lowest.value_or(target.targetMin), target.targetMin);
    return lowest;
}

std::optional<double> PathwaySpotCheckVM::spo2TargetMax() const
{
    std::optional<double> highest;
    for (const auto &[minute, target] : Spo2MinuteTargets)
        highest = std::max(highest.value_or(target.targetMax), target.targetMax);
    return highest;
}

ParamVM *getOrCreateTandelParam(SpotCheckSessionVM &check, int paramId)
{
    const std::shared_ptr<ParamVM> param = createParam(CHANNEL_TANDEL_UUID, paramId);
    if (!param)
        return nullptr;
    return keepParam(keepChannel(check, *findChannelSpec(CHANNEL_TANDEL_UUID), Params::Order::Insertion),
                     param);
}

ParamVM *getOrCreateZorbParam(ZorbSpotCheckSessionVM &check, const ZorbItem &item)
{
    ParamVM *param = getOrCreateTandelParam(check, item.paramId);
    if (item.unit)
        setUnit(*param, *item.unit, item.range);
    return param;
}

ParamVM *getOrCreateCCHDParam(CCHDSpotCheckVM &check, int paramId)
{
    const ParamSpec *spec = findCCHDSpec(paramId);
    if (!spec)
        return nullptr;
    return keepParam(keepChannel(check, *findCCHDChannelSpec(spec->channelUUID)),
                     std::make_shared<ParamVM>(*spec));
}

ParamVM *getOrCreateVitalSignParam(VitalSignSessionVM &check, const VitalSignPair &pair)
{
    const int channelUUID = *getChannelUUIDForDataUUID(pair.paramId);
    const auto param = std::make_shared<ParamVM>(*findSpec(channelUUID, pair.paramId));
    if (pair.range)
        setUnit(*param, getByValue<ParamDimensionEnum>(pair.unitCode), pair.range);
    return keepParam(keepChannel(check, *findChannelSpec(channelUUID)), param, pair.unitCode);
}

ParamVM *getOrCreateManualParam(VitalSignSessionVM &check, int termCode, int unitCode)
{
    const auto param = std::make_shared<ParamVM>(
        ParamSpec{termCode, CHANNEL_CUSTOM_UUID, "", termCode, COLOR_WHITE, {}, 0, 0, 100, 0, 100, false});
    param->dataLabel = QString::number(termCode);
    return keepParam(keepChannel(check, *findChannelSpec(CHANNEL_CUSTOM_UUID)), param, unitCode);
}

const SpotCheckGroup *TrendSBSessionRecordsVM::find(const SessionRecordKey &key) const
{
    const auto group = std::ranges::find(groups, key, &SpotCheckGroup::key);
    return group == groups.end() ? nullptr : &*group;
}

SpotCheckGroup *TrendSBSessionRecordsVM::getOrCreateGroup(const SessionRecordSlotHeader &record)
{
    if (!spotCheckType(record.key.eventInfoType))
        return nullptr;
    auto group = std::ranges::find(groups, record.key, &SpotCheckGroup::key);
    if (group == groups.end())
        group = groups.insert(group, {record.key, record.timeStamp, record.timeStamp, {}});
    group->minTimeMS = std::min(group->minTimeMS, record.timeStamp);
    group->maxTimeMS = std::max(group->maxTimeMS, record.timeStamp);
    return &*group;
}

void TrendSBSessionRecordsVM::add(const std::shared_ptr<const SpotCheckSessionVM> &check)
{
    if (SpotCheckGroup *group = getOrCreateGroup(check->header))
        group->sessions[check->header.timeStamp] = check;
}
