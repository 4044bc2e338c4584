/*
 * Turns one Zorb check into a spot check box: the patient part, then a column of values, one of
 * gauges and one of facts about the person. boxOf builds the columns and leaves the haemoglobin
 * figure with its badge to haemoglobinOf. Both read the session, so check.session must be set,
 * while the measured zorb itself may be absent.
 */
#include "reports/layout/SpotCheckLayouts.h"

namespace {

CheckedPatient::Haemoglobin haemoglobinOf(const ZorbCheck &check)
{
    CheckedPatient::Haemoglobin zorb;
    if (check.zorb)
        zorb = {check.zorb->param.label, check.zorb->value, check.zorb->param.unit,
                QColor::fromRgb(check.zorb->param.color)};
    // The first exception with a badge wins, and NONE ends the search even if others follow it.
    // Other exceptions are passed over. A badge can be set without a measured zorb.
    for (const ZorbScoreCardExceptionEnum exception : check.session->scoreCardExceptions) {
        if (exception == ZorbScoreCardExceptionEnum::NONE)
            break;
        if (exception == ZorbScoreCardExceptionEnum::OUT_OF_VALID_RANGE) {
            zorb.badge = Picture::OutOfValidRange;
            zorb.badgeLabel = label(exception);
            break;
        }
        if (exception == ZorbScoreCardExceptionEnum::INVALID_ZORB) {
            zorb.badge = Picture::LowSignalQuality;
            zorb.badgeLabel = QStringLiteral("Low Zorb VQS");
            break;
        }
    }
    return zorb;
}

} // namespace

SpotCheckBox boxOf(const ZorbCheck &check, const DateTimeFormatter &formatter)
{
    CheckColumn values;
    for (const SpotCheckValue &value : sorted(check.values))
        values.emplace_back(CheckCells{{value.param.label, value.value},
                                       QColor::fromRgb(value.param.color),
                                       {{15, 5.4, 9, false}, {17, 5.4, 9, false}}});
    const ZorbSpotCheck &session = *check.session;
    // A copy of the pointers is sorted, so the check keeps its own order; gauges with the same
    // orderIndex stay in theirs.
    std::vector<const GaugeParameter *> measured = check.gauges;
    std::ranges::stable_sort(measured, {}, &GaugeParameter::orderIndex);
    CheckColumn gauges;
    for (const GaugeParameter *gauge : measured)
        gauges.emplace_back(CheckGauge{gauge, gauge->dataLabel, session.showLoaToggle, session.showLoaTicks});

    const auto fact = [](const QString &label, const QString &value) {
        return LabelledValue{.label = label, .value = value, .valueStyle = {49, 4.5, 9, true}};
    };
    // A missing answer shows dashes rather than "no".
    const auto yesOrNo = [](std::optional<bool> isSo) {
        return !isSo ? DASHES : *isSo ? QStringLiteral("yes") : QStringLiteral("no");
    };
    CheckColumn person{
        fact(QStringLiteral("GENDER"), session.gender ? label(*session.gender) : DASHES),
        fact(QStringLiteral("PREGNANCY"), yesOrNo(session.has(DemographicEnum::PREGNANT))),
        fact(QStringLiteral("KIDNEY DISEASE"), yesOrNo(session.has(DemographicEnum::KIDNEY_DISEASE)))};
    removeLastLine(person);
    return {patientOf(check.spotCheckInfo, haemoglobinOf(check), formatter), {values, gauges, person}};
}
