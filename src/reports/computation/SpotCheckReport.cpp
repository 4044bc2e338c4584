#include "reports/computation/SpotCheckReport.h"

#include "foundation/NumberText.h"
#include "model/ShownLabel.h"
#include "trend/SpotCheckFigures.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>

using namespace ChannelConstants;

namespace {

SpotCheckInfo infoOf(const ReportedSpotCheck &check)
{
    const PatientRow patient = check.patient.value_or(PatientRow());
    return {nameOnPaper(patient), patient.identification_number, patient.physician_name, check.comment,
            check.measured->header.timeStamp};
}

QString numberOf(const Parameter &param)
{
    if (param.textValue)
        return *param.textValue;
    const double value = param.firstValue().value_or(qQNaN());
    if (std::isnan(value))
        return orDashes({});
    const bool isWhole = param.hasWholeValues || param.decimals == 0;
    return formatNumber(value, isWhole ? std::nullopt : std::optional(param.decimals));
}

QString withUnit(const QString &value, const QString &unit)
{
    return unit.isEmpty() ? value : value + QLatin1Char(' ') + unit;
}

SpotCheckValue valueOf(const Parameter &param)
{
    return {ParamDisplay(param), withUnit(numberOf(param), param.unitLabel)};
}

// Vital signs

// An emergency is a risk of its own, whatever the device stored as the risk.
SpotCheckValue scoreOf(const Parameter &score, const Parameter *risk)
{
    SpotCheckValue value{ParamDisplay(score), numberOf(score)};
    if (value.value == label(EwsRiskEnum::EMERGENCY))
        value.ewsRisk = EwsRiskEnum::EMERGENCY;
    else if (const auto stored = risk ? risk->firstValue() : std::nullopt)
        value.ewsRisk = getByValue<EwsRiskEnum>(static_cast<qint64>(*stored));
    value.param.color = getRiskColorByValue(static_cast<qint64>(value.ewsRisk));
    return value;
}

SpotCheckValue pairOf(const Parameter &systolic, const Parameter &diastolic)
{
    SpotCheckValue pair{
        ParamDisplay(systolic),
        withUnit(numberOf(systolic) + QLatin1Char('/') + numberOf(diastolic), systolic.unitLabel)};
    pair.param.label += QLatin1Char('/') + diastolic.dataLabel;
    return pair;
}

// A quantity of the hospital's own: its policy names it, and may have words for its values.
SpotCheckValue customValueOf(const Parameter &param)
{
    SpotCheckValue custom{ParamDisplay(param), measuredText(param)};
    custom.param.color = 0;
    if (!param.customManualParam)
        return custom;
    custom.param.label = param.customManualParam->name;
    custom.param.unit = param.customManualParam->shownUnit();
    custom.value = withUnit(custom.value, custom.param.unit);
    return custom;
}

std::vector<SpotCheckValue> valuesOf(const SpotCheckChannel &channel)
{
    if (channel.id == CHANNEL_EWS_ID) {
        const Parameter *score = channel.findParam(EwsConstants::SCORE_ID);
        if (!score)
            return {};
        return {scoreOf(*score, channel.findParam(EwsConstants::RISK_ID))};
    }
    const Parameter *systolic = channel.findParam(NiBPConstants::SYS_ID);
    const Parameter *diastolic = channel.findParam(NiBPConstants::DIA_ID);
    const bool hasPair = channel.id == CHANNEL_NIBP_ID && systolic && diastolic;
    std::vector<SpotCheckValue> values;
    if (hasPair)
        values.push_back(pairOf(*systolic, *diastolic));
    for (const Parameter &param : channel.params) {
        if (!hasPair || (&param != systolic && &param != diastolic))
            values.push_back(channel.id == CHANNEL_CUSTOM_ID ? customValueOf(param) : valueOf(param));
    }
    return values;
}

VitalSignCheck vitalSignCheck(const ReportedSpotCheck &check,
                              const std::shared_ptr<const VitalSignSpotCheck> &session)
{
    VitalSignCheck entry{infoOf(check), session->clinicianLabel};
    for (const SpotCheckChannel &channel : session->channels) {
        if (std::vector<SpotCheckValue> values = valuesOf(channel); !values.empty())
            entry.channels.push_back({channel.id, channel.dataLabel, std::move(values)});
    }
    return entry;
}

// Total haemoglobin

ZorbCheck zorbCheck(const ReportedSpotCheck &check, std::shared_ptr<const ZorbSpotCheck> session)
{
    ZorbCheck entry{infoOf(check), std::move(session)};
    for (const SpotCheckChannel &channel : entry.session->channels) {
        for (const Parameter &param : channel.params) {
            if (const auto *gauge = dynamic_cast<const GaugeParameter *>(&param))
                entry.gauges.push_back(gauge);
            else if (param.id == TandelConstants::ZORB_ID)
                entry.zorb = {ParamDisplay(param), numberOf(param)};
            else
                entry.values.push_back(valueOf(param));
        }
    }
    return entry;
}

CCHDCheck cchdCheck(const ReportedSpotCheck &check, std::shared_ptr<const CCHDSpotCheck> session)
{
    return {infoOf(check), std::move(session)};
}

// Adds an entry for each check of one kind.
template <class Session, class Entry, class Make>
void addChecks(std::vector<Entry> &entries, const SpotChecksByType &sessions, SpotCheckTypeEnum type,
               Make make)
{
    const auto checks = sessions.sessionDataMap.find(type);
    if (checks == sessions.sessionDataMap.end())
        return;
    for (const ReportedSpotCheck &check : checks->second) {
        if (auto session = std::dynamic_pointer_cast<const Session>(check.measured))
            entries.push_back(make(check, std::move(session)));
    }
}

} // namespace

std::optional<SpotCheckReport> spotCheckReport(const SpotChecksByType &sessions)
{
    SpotCheckReport report;
    addChecks<VitalSignSpotCheck>(report.vitalSigns, sessions, SpotCheckTypeEnum::VitalSign, vitalSignCheck);
    addChecks<ZorbSpotCheck>(report.zorb, sessions, SpotCheckTypeEnum::Zorb, zorbCheck);
    addChecks<CCHDSpotCheck>(report.cchd, sessions, SpotCheckTypeEnum::CCHD, cchdCheck);
    if (report.vitalSigns.empty() && report.zorb.empty() && report.cchd.empty())
        return std::nullopt;
    return report;
}
