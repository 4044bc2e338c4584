/*
 * Turns a measured spot check into the value type that its QML view reads, with texts and colours
 * ready to show. contentOf picks the kind; make casts the check to its class and calls that kind's
 * builder. Three builders walk the check's channels and turn parameters into MeasuredValue through
 * valueOf, or into gauges through gaugeOf; the one for the target band puts its texts together
 * directly. Nothing is kept between calls.
 */
#include "spotchecks/SpotCheckContent.h"

#include "foundation/NumberText.h"
#include "model/ShownLabel.h"
#include "trend/SpotCheckFigures.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>

using namespace ChannelConstants;

namespace {

QString labelOf(const Parameter &param)
{
    const auto &own = param.customManualParam;
    // An own name that is not empty wins over param.label(). The trim drops the space that is left
    // over when the unit is empty.
    return own && !own->name.isEmpty() ? (own->name + QLatin1Char(' ') + own->shownUnit()).trimmed()
                                       : param.label();
}

MeasuredValue valueOf(const Parameter &param)
{
    return {labelOf(param), measuredText(param), readableColor(param.color)};
}

// A parameter that the check lacks is shown, too: without a value, and named as in the catalogue.
MeasuredValue valueOf(const SpotCheck &check, int channelId, int paramId)
{
    const Parameter *param = check.findParam(channelId, paramId);
    return valueOf(param ? *param : *createParam(channelId, paramId));
}

// Vital signs

QColor riskColor(const MeasuredValue &score, const Parameter *risk)
{
    const auto stored = risk ? risk->firstValue() : std::nullopt;
    // The invalid colour stands for an unknown risk, and a score that shows only dashes counts as
    // one. NaN has to be caught before the cast below, since converting it to an integer is
    // undefined.
    if (!stored || std::isnan(*stored) || score.value == orDashes({}))
        return {};
    constexpr qint64 EMERGENCY_RISK = 3; // as checks number it
    auto value = static_cast<qint64>(*stored);
    // Either sign is enough: the score reads as the emergency label, or the stored risk is 3. The
    // number then becomes the enum's own, because the switch goes by EwsRiskEnum.
    if (score.value == label(EwsRiskEnum::EMERGENCY) || value == EMERGENCY_RISK)
        value = static_cast<qint64>(EwsRiskEnum::EMERGENCY);
    switch (getByValue<EwsRiskEnum>(value)) {
    case EwsRiskEnum::UNKNOWN:
        return {};
    case EwsRiskEnum::LOW:
        return QStringLiteral("#2EB84B"); // that of paper is too dark here
    default:
        return getRiskColorByValue(value);
    }
}

QVariantList bloodPressure(const VitalSignSpotCheck &check)
{
    using namespace NiBPConstants;
    MeasuredValue systolic = valueOf(check, CHANNEL_NIBP_ID, SYS_ID);
    systolic.label = QString::fromUtf8(findSpec(CHANNEL_NIBP_ID, SYS_ID)->label); // the unit comes once
    return {QVariant::fromValue(systolic), QVariant::fromValue(valueOf(check, CHANNEL_NIBP_ID, DIA_ID))};
}

MeasuredChannel vitalSignChannel(const VitalSignSpotCheck &check, const SpotCheckChannel &channel)
{
    MeasuredChannel shown{channel.dataLabel};
    shown.isManual = channel.id == CHANNEL_CUSTOM_ID;
    const bool hasPressure = channel.id == CHANNEL_NIBP_ID;
    for (const Parameter &param : channel.params) {
        // Either pressure parameter fills in the whole pair, and a second one merely assigns the
        // same pair again. With systolic alone, diastolic is still listed, without a value.
        if (hasPressure && (param.id == NiBPConstants::SYS_ID || param.id == NiBPConstants::DIA_ID))
            shown.pressure = bloodPressure(check);
        else
            shown.values += QVariant::fromValue(valueOf(param));
    }
    return shown;
}

VitalSignContent vitalSignContent(const VitalSignSpotCheck &check)
{
    VitalSignContent content;
    for (const SpotCheckChannel &channel : check.channels) {
        // The EWS channel does not join the list: its score and risk have fields of their own.
        // Without a score parameter it adds nothing, and its risk is not shown either.
        if (channel.id != CHANNEL_EWS_ID) {
            content.channels += QVariant::fromValue(vitalSignChannel(check, channel));
        } else if (const Parameter *score = channel.findParam(EwsConstants::SCORE_ID)) {
            const MeasuredValue shown = valueOf(*score);
            content.score = QVariant::fromValue(shown);
            content.riskColor = riskColor(shown, channel.findParam(EwsConstants::RISK_ID));
        }
    }
    return content;
}

// Total haemoglobin

GaugeContent gaugeOf(const GaugeParameter &gauge, const ZorbSpotCheck &check)
{
    GaugeContent shown{gauge.dataLabel, measuredText(gauge)};
    shown.head = placeOnGauge(gauge, gaugeValue(gauge));
    // A range needs both ticks, which are dereferenced further down, so a single missing one
    // already leads to the plain gauge with a coloured head.
    if (!gauge.lowerTick || !gauge.upperTick) {
        constexpr const char *COLORS[] = {"#FF3F3F", "#F6BC45", "#2EB84B"}; // by GaugeLevel
        // The level is used as an index, so COLORS has to follow the values and order of
        // GaugeLevel.
        shown.headColor = COLORS[static_cast<int>(gaugeLevel(gauge))];
        return shown;
    }
    shown.headColor = Qt::white;
    shown.hasHead = check.showLoaToggle;
    shown.isRange = true;
    shown.lowest = formatNumber(gauge.scaleMin.value_or(0), std::nullopt);
    shown.highest = formatNumber(gauge.scaleMax.value_or(0), std::nullopt);
    shown.hasMarks = check.showLoaTicks;
    shown.lowerMark = placeOnGauge(gauge, *gauge.lowerTick);
    shown.upperMark = placeOnGauge(gauge, *gauge.upperTick);
    shown.lowerMarkLabel = gauge.lowerTickLabel;
    shown.upperMarkLabel = gauge.upperTickLabel;
    return shown;
}

ZorbContent zorbContent(const ZorbSpotCheck &check)
{
    const auto yesOrNo = [](std::optional<bool> isSo) {
        return orDashes(!isSo ? QString() : *isSo ? QStringLiteral("Yes") : QStringLiteral("No"));
    };
    ZorbContent content{orDashes(check.gender ? label(*check.gender) : QString()),
                        yesOrNo(check.has(DemographicEnum::PREGNANT)),
                        yesOrNo(check.has(DemographicEnum::KIDNEY_DISEASE)),
                        valueOf(check, CHANNEL_TANDEL_ID, TandelConstants::ZORB_ID)};
    const auto exception =
        check.scoreCardExceptions.empty() ? ZorbScoreCardExceptionEnum::NONE : check.scoreCardExceptions[0];
    if (exception != ZorbScoreCardExceptionEnum::NONE)
        content.exception = label(exception);
    content.isOutOfRange = exception == ZorbScoreCardExceptionEnum::OUT_OF_VALID_RANGE;

    std::vector<const GaugeParameter *> gauges;
    for (const SpotCheckChannel &channel : check.channels) {
        for (const Parameter &param : channel.params) {
            // Gauges are only gathered here, because they are shown by orderIndex and not in
            // channel order. The Zorb value is passed over, as it already has a field of its own.
            if (const auto *gauge = dynamic_cast<const GaugeParameter *>(&param))
                gauges.push_back(gauge);
            else if (param.id != TandelConstants::ZORB_ID)
                content.values += QVariant::fromValue(valueOf(param));
        }
    }
    // Stable, so that equal indexes keep their channel order: 2, 1, 2 becomes 1, then the first 2,
    // then the second.
    std::ranges::stable_sort(gauges, {}, &GaugeParameter::orderIndex);
    for (const GaugeParameter *gauge : gauges)
        content.gauges += QVariant::fromValue(gaugeOf(*gauge, check));
    return content;
}

// Newborn screening

CCHDContent cchdContent(const CCHDSpotCheck &check)
{
    CCHDContent content{.resultColor = Qt::white,
                        .motherLabel = orDashes(check.motherLabel),
                        .childLabel = orDashes(check.patientLabel)};
    QStringList results;
    for (const auto &[result, label] : check.screenResult) {
        results += label;
        // Each round overwrites the colour, so with several results the last one decides; without
        // any it stays white.
        content.resultColor = readableColor(textColor(result));
    }
    content.result = results.join(QLatin1Char('\n'));
    if (!results.isEmpty() && !check.isPassingCriteria())
        content.warning = check.verdict();
    for (const SpotCheckChannel &channel : check.channels) {
        MeasuredChannel site{channel.dataLabel, siteIcon(channel.id)};
        for (const Parameter &param : channel.params) {
            if (param.isViewableOnScreen || !param.canBeTrended)
                site.values += QVariant::fromValue(valueOf(param));
        }
        // A site whose parameters were all filtered out would be a heading with nothing under it.
        if (!site.values.isEmpty())
            content.sites += QVariant::fromValue(site);
    }
    return content;
}

// Saturation against a target band

ZazudavContent zazudavContent(const ZazudavSpotCheck &check)
{
    ZazudavContent content;
    const auto add = [](QVariantList &list, const QString &label, const QString &value) {
        list += QVariant::fromValue(MeasuredValue{label, value, Qt::white});
    };
    for (const auto &[minute, target] : check.Spo2MinuteTargets) {
        if (minute < ZazudavSpotCheckConstants::SPO2_NUM_TARGETS) // no band leads on from the last target
            add(content.minutes, QStringLiteral("%1 - %2 min").arg(minute).arg(minute + 1),
                QString::number(target.timeOutOfRangeSec));
    }
    const auto [lowest, highest, mean] = textsOf(check.prStats, 0, true);
    add(content.pulse, QStringLiteral("RANGE"), lowest + QStringLiteral(" - ") + highest);
    add(content.pulse, QStringLiteral("AVG"), mean);
    return content;
}

// Both types are deduced from the builder that is passed. The reference cast throws std::bad_cast
// when the check's class does not fit its event type, so a builder gets no object of another kind.
template <class Check, class Content>
QVariant make(Content (*contentOfKind)(const Check &), const SpotCheck &check)
{
    return QVariant::fromValue(contentOfKind(dynamic_cast<const Check &>(check)));
}

} // namespace

QColor readableColor(quint32 rgb)
{
    constexpr int DARKEST = 120;
    const int gray = qGray(rgb);
    // The share of white that lifts the grey value to DARKEST. Pure blue, #0000FF, has a qGray of
    // 39: white is 81 / 216 = 0.375, and the result (96, 96, 255) has a grey of 120. From 120 up
    // the share is 0 and the colour stays as it is. Below that the divisor is at least 136, so it
    // cannot be zero.
    const double white = gray < DARKEST ? static_cast<double>(DARKEST - gray) / (255 - gray) : 0;
    const auto mixed = [white](int part) { return qRound(part + white * (255 - part)); };
    return {mixed(qRed(rgb)), mixed(qGreen(rgb)), mixed(qBlue(rgb))};
}

QString siteIcon(int channelId)
{
    const QString path = QStringLiteral("qrc:/Images/Icons/icon_CCHD_%1_card.svg");
    switch (channelId) {
    case CCHDSpotCheckConstants::CHANNEL_RIGHT_HAND_ID:
        return path.arg(QLatin1String("Hand_r"));
    case CCHDSpotCheckConstants::CHANNEL_FOOT_ID:
        return path.arg(QLatin1String("foot_r"));
    default:
        return path.arg(QLatin1String("delta"));
    }
}

QVariant contentOf(const SpotCheck &check)
{
    // Without a default, compilers can warn of a kind that has no case. A new kind needs a content
    // type, a builder and a case here.
    switch (*spotCheckType(check.header.key.eventInfoType)) {
    case SpotCheckTypeEnum::VitalSign:
        return make(vitalSignContent, check);
    case SpotCheckTypeEnum::Zorb:
        return make(zorbContent, check);
    case SpotCheckTypeEnum::CCHD:
        return make(cchdContent, check);
    case SpotCheckTypeEnum::Zazudav:
        return make(zazudavContent, check);
    }
    return {};
}
