#include "reports/computation/SpotCheckReport.h"

#include "foundation/NumberText.h"
#include "model/shared/ShownLabel.h"
#include "trend/SpotCheckFigures.h"

#include <algorithm>
#include <cmath>

using namespace ChannelConstants;

namespace {

QString orDashes(const QString &text)
{
    return text.isEmpty() ? QStringLiteral("--") : text;
}

SpotCheckInfo infoOf(const SpotCheckSessionInformation &check)
{
    const PatientVM patient = check.patient.value_or(PatientVM());
    return {orDashes(patient.full_name.isEmpty() ? shownLabel(patient.label) : patient.full_name),
            orDashes(patient.identification_number), orDashes(patient.physician_name),
            orDashes(check.comment), check.sessionDataVM->header.timeStamp};
}

QString numberOf(const ParamVM &param)
{
    if (param.textValue)
        return *param.textValue;
    const double value = param.getFirstOrNoneDataPointValue().value_or(qQNaN());
    if (std::isnan(value))
        return orDashes({});
    const bool isWhole = param.hasWholeValues || param.numOfDecimalPoints == 0;
    return formatNumber(value, isWhole ? std::nullopt : std::optional(param.numOfDecimalPoints));
}

QString withUnit(const QString &value, const QString &unit)
{
    return unit.isEmpty() ? value : value + QLatin1Char(' ') + unit;
}

SpotCheckValue valueOf(const ParamVM &param)
{
    return {ParamDisplay(param), withUnit(numberOf(param), param.dimensionLabel)};
}

// Vital signs

// An emergency is a risk of its own, whatever the device stored as the risk.
SpotCheckValue scoreOf(const ParamVM &score, const ParamVM *risk)
{
    SpotCheckValue value{ParamDisplay(score), numberOf(score)};
    if (value.value == label(EwsRiskEnum::EMERGENCY))
        value.ewsRisk = EwsRiskEnum::EMERGENCY;
    else if (const auto stored = risk ? risk->getFirstOrNoneDataPointValue() : std::nullopt)
        value.ewsRisk = getByValue<EwsRiskEnum>(static_cast<qint64>(*stored));
    value.param.color = getRiskColorByValue(static_cast<qint64>(value.ewsRisk));
    return value;
}

SpotCheckValue pairOf(const ParamVM &systolic, const ParamVM &diastolic)
{
    SpotCheckValue pair{
        ParamDisplay(systolic),
        withUnit(numberOf(systolic) + QLatin1Char('/') + numberOf(diastolic), systolic.dimensionLabel)};
    pair.param.label += QLatin1Char('/') + diastolic.dataLabel;
    return pair;
}

// A quantity of the hospital's own: its policy names it, and may have words for its values.
SpotCheckValue customValueOf(const ParamVM &param)
{
    SpotCheckValue custom{ParamDisplay(param), measuredText(param)};
    custom.param.color = 0;
    if (!param.customManualParam)
        return custom;
    custom.param.label = param.customManualParam->name;
    custom.param.dimension = param.customManualParam->shownUnit();
    custom.value = withUnit(custom.value, custom.param.dimension);
    return custom;
}

std::vector<SpotCheckValue> valuesOf(const SpotCheckChannelVM &channel)
{
    if (channel.uuid == CHANNEL_EWS_UUID) {
        const ParamVM *score = channel.findParam(EwsConstants::SCORE_UUID);
        if (!score)
            return {};
        return {scoreOf(*score, channel.findParam(EwsConstants::RISK_UUID))};
    }
    const ParamVM *systolic = channel.findParam(NiBPConstants::SYS_UUID);
    const ParamVM *diastolic = channel.findParam(NiBPConstants::DIA_UUID);
    const bool hasPair = channel.uuid == CHANNEL_NIBP_UUID && systolic && diastolic;
    std::vector<SpotCheckValue> values;
    if (hasPair)
        values.push_back(pairOf(*systolic, *diastolic));
    for (const ParamVM &param : channel.dataVMMap) {
        if (!hasPair || (&param != systolic && &param != diastolic))
            values.push_back(channel.uuid == CHANNEL_CUSTOM_UUID ? customValueOf(param) : valueOf(param));
    }
    return values;
}

VitalSignCheck vitalSignCheck(const SpotCheckSessionInformation &check,
                              std::shared_ptr<const VitalSignSessionVM> session)
{
    VitalSignCheck entry{infoOf(check), session->clinicianLabel};
    for (const SpotCheckChannelVM &channel : session->dataVMMap) {
        if (std::vector<SpotCheckValue> values = valuesOf(channel); !values.empty())
            entry.channels.push_back({channel.uuid, channel.dataLabel, std::move(values)});
    }
    return entry;
}

// Total haemoglobin

ZorbCheck zorbCheck(const SpotCheckSessionInformation &check,
                    std::shared_ptr<const ZorbSpotCheckSessionVM> session)
{
    ZorbCheck entry{infoOf(check), std::move(session)};
    for (const SpotCheckChannelVM &channel : entry.session->dataVMMap) {
        for (const ParamVM &param : channel.dataVMMap) {
            if (const auto *slider = dynamic_cast<const SliderParamVM *>(&param))
                entry.sliders.push_back({ParamDisplay(param), slider, param.getFirstOrNoneDataPointValue()});
            else if (param.uuid == TandelConstants::ZORB_UUID)
                entry.zorb = {ParamDisplay(param), numberOf(param)};
            else
                entry.values.push_back(valueOf(param));
        }
    }
    return entry;
}

// Newborn screening

CCHDCheck cchdCheck(const SpotCheckSessionInformation &check, std::shared_ptr<const CCHDSpotCheckVM> session)
{
    using namespace CCHDSpotCheckConstants;
    struct Place {
        int channelUUID;
        int spo2UUID;
        int piUUID = 0;
        int trendUUID = 0;
    };
    constexpr Place PLACES[] = {
        {CHANNEL_RIGHT_HAND_UUID, PREDUCTAL_SPO2_UUID, PREDUCTAL_PI_UUID, TREND_PREDUCTAL_SPO2_UUID},
        {CHANNEL_FOOT_UUID, POSTDUCTAL_SPO2_UUID, POSTDUCTAL_PI_UUID, TREND_POSTDUCTAL_SPO2_UUID},
        {CHANNEL_SPO2_DIFFERENCE_UUID, SPO2_DIFFERENCE_UUID},
    };
    CCHDCheck entry{infoOf(check), std::move(session)};
    entry.babyLabel = orDashes(entry.session->patientLabel);
    entry.motherLabel = orDashes(entry.session->motherLabel);
    for (const Place &place : PLACES) {
        const SpotCheckChannelVM *channel = entry.session->dataVMMap.find(place.channelUUID);
        if (!channel)
            continue;
        const auto measured = [channel](int uuid) -> std::optional<CCHDCheck::Measurement> {
            const ParamVM *param = channel->findParam(uuid);
            if (!param)
                return std::nullopt;
            return {{ParamDisplay(*param), param->getFirstOrNoneDataPointValue().value_or(qQNaN())}};
        };
        entry.locations.push_back({channel->uuid, channel->dataLabel, measured(place.spo2UUID),
                                   measured(place.piUUID), channel->findParam(place.trendUUID)});
    }
    return entry;
}

// Adds an entry for each check of one kind.
template <class Session, class Entry, class Make>
void addChecks(std::vector<Entry> &entries, const SessionRecordInformation &sessions, SpotCheckTypeEnum type,
               Make make)
{
    const auto checks = sessions.sessionDataMap.find(type);
    if (checks == sessions.sessionDataMap.end())
        return;
    for (const SpotCheckSessionInformation &check : checks->second) {
        if (auto session = std::dynamic_pointer_cast<const Session>(check.sessionDataVM))
            entries.push_back(make(check, std::move(session)));
    }
}

} // namespace

std::optional<SpotCheckReport> spotCheckReport(const SessionRecordInformation &sessions)
{
    SpotCheckReport report;
    addChecks<VitalSignSessionVM>(report.vitalSigns, sessions, SpotCheckTypeEnum::VitalSign, vitalSignCheck);
    addChecks<ZorbSpotCheckSessionVM>(report.zorb, sessions, SpotCheckTypeEnum::Zorb, zorbCheck);
    addChecks<CCHDSpotCheckVM>(report.cchd, sessions, SpotCheckTypeEnum::CCHD, cchdCheck);
    if (report.vitalSigns.empty() && report.zorb.empty() && report.cchd.empty())
        return std::nullopt;
    return report;
}
