/*
 * Sorts the parameters of a channel into charts and names the functions that draw each kind. A
 * capnography channel is divided by gas groups alone; any other gets the charts of its sensors
 * first and then those of its own parameters in their order. The charts hold pointers into the
 * channel, which therefore has to outlive them.
 */
#include "trendview/charts/Chart.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

namespace {

using enum ChartKind::Enum;

bool isShown(const Parameter &param)
{
    return param.canBeTrended && !param.samples.empty();
}

void addGases(const Channel &channel, std::vector<Chart> &charts)
{
    for (const CapnographyGroup &group : capnographyGroups(channel)) {
        std::vector<const Parameter *> members;
        // The higher value comes first and so gives the chart its unit, colour and range.
        for (const Parameter *param : {group.higher, group.lower}) {
            if (param)
                members.push_back(param);
        }
        // One member with samples is enough to keep both, so a pair may hold a parameter without
        // any. A group with no members is skipped here too, which keeps charts from being empty.
        if (std::ranges::none_of(members, [](const Parameter *param) { return isShown(*param); }))
            continue;
        charts.push_back({members.size() == 2 ? GasPair : Single, channel.id, members});
    }
}

void addSensors(const Channel &channel, std::vector<Chart> &charts)
{
    for (const RegOxPod &pod : channel.pods) {
        for (const RegOxSensor &sensor : pod.sensors) {
            const auto add = [&](ChartKindEnum kind, std::initializer_list<RegOxKind> kinds) {
                std::vector<const Parameter *> members;
                for (const RegOxKind member : kinds) {
                    const Parameter *param = sensor.params.find(regOxParamId(member, sensor.number));
                    // From rSO₂ and a baseline of the user's it can be worked out.
                    const bool isDerived = member == RegOxKind::RSO2_BASELINE_DELTA && !members.empty();
                    // The baseline delta may join without samples, but only after rSO₂, which
                    // stands before it in the list. On its own it would have nothing to be worked
                    // out from and opens no chart.
                    if (param && (isDerived || !param->samples.empty()))
                        members.push_back(param);
                }
                if (!members.empty())
                    charts.push_back({kind, channel.id, members, &sensor});
            };
            add(RegionalOximetry,
                {RegOxKind::RSO2, RegOxKind::RSO2_BASELINE_DELTA, RegOxKind::SPO2_RSO2_DELTA});
            add(HaemoglobinIndices, {RegOxKind::DELTA_CHB, RegOxKind::DELTA_O2HB, RegOxKind::DELTA_HHB});
        }
    }
}

// Parameters that are read together join the chart of the first of them.
ChartKindEnum kindOf(const Parameter &param)
{
    // A parameter that is to share a chart needs a case here, or it gets one of its own.
    switch (param.id) {
    case NiBPConstants::SYS_ID:
    case NiBPConstants::DIA_ID:
    case NiBPConstants::MAP_ID:
        return BloodPressure;
    case EwsConstants::SCORE_ID:
    case EwsConstants::RISK_ID:
        return EarlyWarningScore;
    case OrvaneConstants::ARF_ID:
        return Position;
    default:
        return Single;
    }
}

} // namespace

QString Chart::name() const
{
    QStringList labels;
    for (const Parameter *param : members)
        labels += param->dataLabel;
    switch (kind) {
    case GasPair:
        // Both labels exist, because addGases() gives this kind only to groups of two. The lower
        // value is named first.
        return labels[1] + QLatin1Char(' ') + labels[0];
    case BloodPressure:
        // The slash appears only where the two labels are neighbours in this order: "SYS DIA MAP"
        // becomes "SYS/DIA MAP", while "SYS MAP" stays.
        return labels.join(QLatin1Char(' ')).replace(QLatin1String("SYS DIA"), QLatin1String("SYS/DIA"));
    case EarlyWarningScore:
        return labels.front(); // the risk is only the colour of the score
    case Position:
        return QStringLiteral("Position");
    default:
        return labels.join(QLatin1Char(' '));
    }
}

std::vector<Chart> chartsOf(const Channel &channel)
{
    std::vector<Chart> charts;
    // Parameters outside the gas groups get no chart.
    if (channel.id == ChannelConstants::CHANNEL_CAPNOGRAPHY_ID) {
        addGases(channel, charts);
        return charts;
    }
    addSensors(channel, charts);
    for (const Parameter &param : channel.params) {
        const ChartKindEnum kind = kindOf(param);
        // The risk passes even without samples, since it only accompanies the score.
        if (!isShown(param) && param.id != EwsConstants::RISK_ID)
            continue;
        // SYS, DIA and MAP end up in one chart, led by the first that has samples. Single charts
        // are never joined. The risk joins only if the score came before it; otherwise it is left
        // out.
        const auto joined = std::ranges::find(charts, kind, &Chart::kind);
        if (kind != Single && joined != charts.end())
            joined->members.push_back(&param);
        else if (param.id != EwsConstants::RISK_ID)
            charts.push_back({kind, channel.id, {&param}});
    }
    return charts;
}

const ChartFunctions &functionsOf(ChartKindEnum kind)
{
    switch (kind) {
    case GasPair:
        return GasPairChart::FUNCTIONS;
    case BloodPressure:
        return BloodPressureChart::FUNCTIONS;
    case EarlyWarningScore:
        return ScoreChart::FUNCTIONS;
    case RegionalOximetry:
        return RegionalOximetryChart::FUNCTIONS;
    case HaemoglobinIndices:
        return HaemoglobinChart::FUNCTIONS;
    case Position:
        return PositionChart::FUNCTIONS;
    // A new kind without a case above would be drawn as a single one.
    default:
        return SingleChart::FUNCTIONS;
    }
}
