/*
 * Builds the box of one newborn heart screening: the patient, then three columns with the result,
 * the places measured and the trends. boxOf puts it together from the session, and the helpers
 * above it turn verdict, channels and samples into cells. Red marks what failed, both in the
 * result and among the figures.
 */
#include "reports/layout/SpotCheckLayouts.h"

using namespace CCHDSpotCheckConstants;
using enum CCHDScreenResultEnum;

namespace {

CheckCells verdictOn(const CCHDSpotCheck &screening)
{
    // A screening without any result is neither passed nor failed: it stays black, and the
    // criteria are not consulted.
    const bool isFailed = !screening.screenResult.empty() && !screening.isPassingCriteria();
    const QColor color = screening.screenResult.empty() ? Qt::black
                         : isFailed                     ? Qt::red
                                                        : QColor::fromRgb(textColor(PASS));
    return {{screening.verdict()}, color, {{36, 5.4, isFailed ? 8.0 : 10.0, false}}, true};
}

CheckColumn resultOf(const CCHDSpotCheck &screening)
{
    CheckColumn column{verdictOn(screening)};
    const TableColumnSpec small{36, 3.6, 6, false, Qt::red};
    for (const auto &[failure, text] : screening.screenResult) {
        // These are not failures and get no line of their own below the verdict.
        if (failure == PASS || failure == RESERVED || failure == UNKNOWN)
            continue;
        const QString both = QStringLiteral("Preductal and Postductal ");
        // The prefix includes its trailing space, so the rest begins with the next word. The label
        // is trimmed of that space, and a text without the prefix goes into a single cell.
        if (failure == PRE_AND_POST_DUCTAL_SPO2_FAIL && text.startsWith(both))
            column.emplace_back(LabelledValue{both.trimmed(), text.mid(both.size()), small, small, false});
        else
            column.emplace_back(CheckCells{{text.trimmed()}, Qt::red, {small}});
    }
    return column;
}

// On the newborn's body, or the difference between two of them.
CheckedPlace placeOf(const SpotCheckChannel &channel)
{
    const Picture icon = channel.id == CHANNEL_RIGHT_HAND_ID ? Picture::RightHand
                         : channel.id == CHANNEL_FOOT_ID     ? Picture::RightFoot
                                                             : Picture::Delta;
    // Works on a copy, as replace changes the string in place. Each word gets its own line.
    CheckedPlace place{icon, QString(channel.dataLabel).replace(QLatin1Char(' '), QLatin1Char('\n'))};
    for (const Parameter &param : channel.params) {
        if (param.isViewableOnScreen)
            place.figures.push_back(
                {measuredText(param), param.label(), hasFailed(param) ? Qt::red : Qt::black});
    }
    return place;
}

CheckedTrend trendOf(const CCHDSpotCheck &screening, Picture icon, int channelId, int paramId)
{
    const Parameter *trend = screening.findParam(channelId, paramId);
    // The icon keeps its place even if the parameter is missing or has no samples.
    if (!trend || trend->samples.empty())
        return {icon, {}};
    return {icon, {trend->samples}, comparedStretch(screening, *trend)};
}

} // namespace

SpotCheckBox boxOf(const CCHDCheck &check, const DateTimeFormatter &formatter)
{
    // The session is dereferenced unchecked and must be set. Both trends get the same lower end of
    // the axis, so that they can be compared.
    const CCHDSpotCheck &screening = *check.session;
    CheckColumn places;
    for (const SpotCheckChannel &channel : screening.channels)
        places.emplace_back(placeOf(channel));
    const CheckedTrends trends{
        trendOf(screening, Picture::RightHand, CHANNEL_RIGHT_HAND_ID, TREND_PREDUCTAL_SPO2_ID),
        trendOf(screening, Picture::RightFoot, CHANNEL_FOOT_ID, TREND_POSTDUCTAL_SPO2_ID),
        lowestOnAxis(screening)};
    return {patientOf(check.spotCheckInfo,
                      CheckedPatient::Newborn{screening.patientLabel, screening.motherLabel}, formatter),
            {resultOf(screening), places, {trends}}};
}
