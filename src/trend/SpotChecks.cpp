/*
 * Fills and searches the spot checks of a device and works out what follows from their values,
 * such as the verdict of a newborn screening and the target band of a Zazudav check. The
 * getOrCreate functions for parameters build one from a catalogue, find or create its channel in
 * the check and return the parameter that the channel then holds, which can be an older one.
 * Finished checks go through DeviceSpotChecks::add into the group of their key, where they are
 * kept by time, and findStored looks them up by type and time.
 */
#include "trend/SpotChecks.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

using namespace ChannelConstants;

namespace {
constexpr qint64 MINUTE_MS = 60'000;

// Without a range the limits and decimals are left alone here. With one, the possible range and
// that of the trend view both become it.
void setUnit(Parameter &param, ParamUnit unit, const std::optional<UnitRange> &range)
{
    param.setUnit(unit);
    if (!range)
        return;
    param.smallestPossibleValue = param.trendViewMin = range->lowest;
    param.largestPossibleValue = param.trendViewMax = range->highest;
    param.decimals = range->decimals;
}

using Params = decltype(SpotCheckChannel::params);

// The order counts only when the channel is created here; one that the check has already keeps its
// own.
SpotCheckChannel &keepChannel(SpotCheck &check, const ChannelSpec &spec,
                              Params::Order order = Params::Order::ByOrderIndex)
{
    return *check.channels.getOrCreate(spec.id, [&] {
        return std::make_shared<SpotCheckChannel>(
            SpotCheckChannel{spec.id, QString::fromUtf8(spec.label), spec.orderIndex, Params(order)});
    });
}

// Keeps a new parameter unless the channel has it already, and gives the one that it has then.
Parameter *keepParam(SpotCheckChannel &channel, const std::shared_ptr<Parameter> &made, int unitCode = 0)
{
    // Trimming reads this flag: a cut in a spot-check parameter does not spread over the gaps that
    // it touches.
    made->isSpotCheckParam = true;
    return channel.params.getOrCreate({made->id, unitCode}, [&] { return made; });
}
} // namespace

const Parameter *SpotCheckChannel::findParam(int paramId) const
{
    for (const Parameter &param : params) {
        if (param.id == paramId)
            return &param;
    }
    return nullptr;
}

const Parameter *SpotCheck::findParam(int channelId, int paramId) const
{
    const SpotCheckChannel *channel = channels.find(channelId);
    return channel ? channel->findParam(paramId) : nullptr;
}

std::optional<bool> ZorbSpotCheck::has(DemographicEnum fact) const
{
    // There are three answers: absent when no list was sent, false when the list lacks the fact,
    // true when it has it. An empty list gives false.
    if (!demographic)
        return std::nullopt;
    return std::ranges::find(*demographic, fact) != demographic->end();
}

bool CCHDSpotCheck::isPassingCriteria() const
{
    // One PASS among the results is enough, whatever the others are. Without results this is
    // false, but verdict() then shows dashes instead of a failure.
    return std::ranges::find(screenResult, CCHDScreenResultEnum::PASS, &ScreenResult::result) !=
           screenResult.end();
}

QString CCHDSpotCheck::verdict() const
{
    if (screenResult.empty())
        return QStringLiteral("--");
    return isPassingCriteria() ? QStringLiteral("protocol criteria met.")
                               : QStringLiteral("protocol criteria not met.");
}

bool ZazudavSpotCheck::SlopeCalculation::isValid() const
{
    return minTargetStartVal != 0 && maxTargetStartVal != 0;
}

const Parameter *ZazudavSpotCheck::spo2() const
{
    return findParam(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID);
}

const Parameter *ZazudavSpotCheck::pulse() const
{
    return findParam(CHANNEL_TANDEL_ID, TandelConstants::PR_ID);
}

int ZazudavSpotCheck::getCurrMinuteTarget(qint64 timeMs, qint64 startingTimeMs)
{
    // The division drops the fraction: 59,999 ms after the start is minute 0, 60,000 ms is minute
    // 1.
    return static_cast<int>((timeMs - startingTimeMs) / MINUTE_MS);
}

std::optional<ZazudavSpotCheck::SlopeCalculation> ZazudavSpotCheck::getTargetRangeSlopes(int minute) const
{
    // A slope needs the targets at both ends of the minute. With targets for 1 to 10, minutes 1 to
    // 9 have slopes, minutes 0 and 10 have none.
    const auto from = Spo2MinuteTargets.find(minute);
    const auto to = Spo2MinuteTargets.find(minute + 1);
    if (from == Spo2MinuteTargets.end() || to == Spo2MinuteTargets.end())
        return std::nullopt;
    const ParamTarget &start = from->second;
    const ParamTarget &end = to->second;
    // The targets are doubles, so the fraction survives: from 60 to 66 the slope is 6 / 60,000 =
    // 0.0001 per ms.
    return SlopeCalculation{start.targetMin, (end.targetMin - start.targetMin) / MINUTE_MS, start.targetMax,
                            (end.targetMax - start.targetMax) / MINUTE_MS};
}

std::optional<ZazudavSpotCheck::FuncTargetLine> ZazudavSpotCheck::funcSpo2TargetLine(qint64 timeMs) const
{
    // No target leads from the tenth minute to an eleventh, so there is no band in it.
    const int minute = getCurrMinuteTarget(timeMs);
    const std::optional<SlopeCalculation> slopes = getTargetRangeSlopes(minute);
    if (!slopes)
        return std::nullopt;
    // At 90,000 ms the minute is 1, and 30,000 ms have passed since its target. With lower targets
    // of 60 and 66 the edge is then 0.0001 * 30,000 + 60 = 63.
    const auto sinceTarget = static_cast<double>(timeMs - minute * MINUTE_MS);
    return FuncTargetLine{{timeMs, slopes->minTargetSlope * sinceTarget + slopes->minTargetStartVal},
                          {timeMs, slopes->maxTargetSlope * sinceTarget + slopes->maxTargetStartVal}};
}

std::optional<double> ZazudavSpotCheck::spo2TargetMin() const
{
    // Starts absent, so that the first target is compared with itself and an empty map gives no
    // value.
    std::optional<double> lowest;
    for (const auto &[minute, target] : Spo2MinuteTargets)
        lowest = std::min(lowest.value_or(target.targetMin), target.targetMin);
    return lowest;
}

std::optional<double> ZazudavSpotCheck::spo2TargetMax() const
{
    std::optional<double> highest;
    for (const auto &[minute, target] : Spo2MinuteTargets)
        highest = std::max(highest.value_or(target.targetMax), target.targetMax);
    return highest;
}

Parameter *getOrCreateTandelParam(SpotCheck &check, int paramId)
{
    // Made before the channel is looked up, so that an unknown id leaves no empty channel in the
    // check.
    const std::shared_ptr<Parameter> param = createParam(CHANNEL_TANDEL_ID, paramId);
    if (!param)
        return nullptr;
    return keepParam(keepChannel(check, *findChannelSpec(CHANNEL_TANDEL_ID), Params::Order::Insertion),
                     param);
}

Parameter *getOrCreateZorbParam(ZorbSpotCheck &check, const ZorbItem &item)
{
    Parameter *param = getOrCreateTandelParam(check, item.paramId);
    // An item with a unit sets it at every call, even on a parameter that the check had already.
    if (item.unit)
        setUnit(*param, *item.unit, item.range);
    return param;
}

Parameter *getOrCreateCCHDParam(CCHDSpotCheck &check, int paramId)
{
    // Screenings have a catalogue of their own, for the channels as well as the parameters.
    const ParamSpec *spec = findCCHDSpec(paramId);
    if (!spec)
        return nullptr;
    return keepParam(keepChannel(check, *findCCHDChannelSpec(spec->channelId)),
                     std::make_shared<Parameter>(*spec));
}

Parameter *getOrCreateVitalSignParam(VitalSignSpotCheck &check, const VitalSignPair &pair)
{
    const int channelId = *getChannelIdForParamId(pair.paramId);
    const auto param = std::make_shared<Parameter>(*findSpec(channelId, pair.paramId));
    // The unit goes on the new parameter before it is kept. If the channel already has this id
    // with this unit code, the new one is dropped and the old one stays as it was.
    if (pair.range)
        setUnit(*param, getByValue<ParamUnit>(pair.unitCode), pair.range);
    return keepParam(keepChannel(check, *findChannelSpec(channelId)), param, pair.unitCode);
}

Parameter *getOrCreateManualParam(VitalSignSpotCheck &check, int termCode, int unitCode)
{
    const auto param = std::make_shared<Parameter>(
        ParamSpec{termCode, CHANNEL_CUSTOM_ID, "", termCode, COLOR_WHITE, {}, 0, 0, 100, 0, 100, false});
    param->dataLabel = QString::number(termCode);
    return keepParam(keepChannel(check, *findChannelSpec(CHANNEL_CUSTOM_ID)), param, unitCode);
}

std::shared_ptr<const SpotCheck> DeviceSpotChecks::findStored(std::optional<int> type, qint64 timeMs) const
{
    for (const SpotCheckGroup &group : groups) {
        const auto check = group.sessions.find(timeMs);
        // Groups of different types can hold the same time, so both must match. An absent type
        // equals none and finds nothing.
        if (check != group.sessions.end() &&
            type == static_cast<int>(*spotCheckType(group.key.eventInfoType)))
            return check->second;
    }
    return nullptr;
}

SpotCheckGroup *DeviceSpotChecks::getOrCreateGroup(const SpotCheckHeader &record)
{
    if (!spotCheckType(record.key.eventInfoType))
        return nullptr;
    auto group = std::ranges::find(groups, record.key, &SpotCheckGroup::key);
    if (group == groups.end())
        group = groups.insert(group, {record.key, record.timeStamp, record.timeStamp, {}});
    // Records may come in any order, so either end can move.
    group->minTimeMs = std::min(group->minTimeMs, record.timeStamp);
    group->maxTimeMs = std::max(group->maxTimeMs, record.timeStamp);
    // Points into the vector, so it can become invalid as soon as another group is added.
    return &*group;
}

void DeviceSpotChecks::add(const std::shared_ptr<const SpotCheck> &check)
{
    if (SpotCheckGroup *group = getOrCreateGroup(check->header))
        group->sessions[check->header.timeStamp] = check;
}
