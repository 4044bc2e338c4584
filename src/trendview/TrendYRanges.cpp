/*
 * Finds the range of each chart's Y axis, looking first at what the user chose for this recording,
 * then at what was already fitted to the data. Failing both, it fits a new range from the stored
 * one, the data in the window and the limits of the scale, and keeps it until the recording's
 * content changes. load() starts all this afresh and has to run before a new recording's charts
 * ask for ranges. Changes by the user go to the chosen ranges and are announced by changed().
 */
#include "trendview/TrendYRanges.h"

#include "trendview/charts/ChartParts.h"

namespace {

constexpr double LEAST_STEPS = 3;

// Says which members count for the range. In the other kinds that is the first alone: the risk
// beside a score, or the deltas beside rSO₂, don't stretch the axis. The first member has to
// exist.
std::span<const Parameter *const> drawnMembers(const Chart &chart)
{
    switch (chart.kind) {
    case ChartKindEnum::GasPair:
    case ChartKindEnum::BloodPressure:
    case ChartKindEnum::HaemoglobinIndices:
        return chart.members;
    default:
        return std::span(chart.members).first(1);
    }
}

// Everything but the limits comes from the main parameter. Limits of 0 to 100 and 20 to 150 unite
// to 0 to 150, so no drawn member is cut off by the scale of another.
ValueScale scaleOf(const Chart &chart)
{
    ValueScale scale = trendViewScale(chart.main());
    for (const Parameter *param : drawnMembers(chart))
        scale.limits = united(scale.limits, trendViewScale(*param).limits);
    return scale;
}

// An emergency stands among the scores as a number far beyond them.
ValueStats scoreStats(const SampleRuns &samples)
{
    ValueStats stats;
    for (const std::span<const Sample> run : samples) {
        for (const Sample &score : run) {
            if (score.value != static_cast<double>(EwsRiskEnum::EMERGENCY))
                stats.add(score.value);
        }
    }
    return stats;
}

// No value means that no counted member has data in the window. Only trimmed data count, which is
// why a fitted range is outdated once the content changes.
std::optional<ValueRange> dataOf(const Chart &chart, const ShownRecording &recording)
{
    std::optional<ValueRange> all;
    for (const Parameter *param : drawnMembers(chart)) {
        const TrimmedData shown = recording.window().trim(*param, chart.channelId);
        const ValueStats stats =
            chart.kind == ChartKindEnum::EarlyWarningScore ? scoreStats(shown.samples) : shown.stats;
        if (const auto data = dataRange(stats, param->decimals))
            all = all ? united(*all, *data) : *data;
    }
    return all;
}

} // namespace

TrendYRanges::TrendYRanges(ShownRecording &recording, DataLibrary &library, IOverlays &overlays)
    : m_recording(recording), m_library(library), m_overlays(overlays)
{
    // Chosen and stored ranges don't depend on the data, so they stay.
    connect(&recording, &ShownRecording::contentChanged, this, [this] { m_fitted.clear(); });
}

void TrendYRanges::load()
{
    m_stored.clear();
    m_chosen.clear();
    m_fitted.clear();
    // If two rows have the same channel and parameter, the first one holds.
    for (const YAxisConfigRow &config : m_library.yAxisConfigRepo.getAllYAxisConfigs())
        m_stored.try_emplace({config.channel_uuid, config.parameter_uuid},
                             ValueRange{config.current_min_value, config.current_max_value});
}

ValueRange TrendYRanges::rangeOf(const Chart &chart) const
{
    const ParamKey key = keyOf(chart);
    if (const auto range = m_chosen.find(key); range != m_chosen.end())
        return range->second;
    if (const auto range = m_fitted.find(key); range != m_fitted.end())
        return range->second;
    const ValueScale scale = scaleOf(chart);
    // Returned before anything is fitted, so neither the data nor a stored range can move this
    // axis.
    if (chart.kind == ChartKindEnum::Position)
        return scale.limits; // a side of the body each
    const auto stored = m_stored.find(key);
    const ValueRange range =
        chartRange(stored == m_stored.end() ? std::nullopt : std::optional(stored->second),
                   dataOf(chart, m_recording), scale, LEAST_STEPS);
    // The map is mutable because this const method fills it on the first request.
    return m_fitted[key] = range;
}

YRangeSetting TrendYRanges::settingOf(const Chart &chart) const
{
    const Parameter &param = chart.main();
    const ValueRange range = rangeOf(chart);
    const ValueScale scale = scaleOf(chart);
    // Data can push the range past the scale. With a scale up to 100 and a range up to 120, the
    // highest value becomes 120; otherwise the first move of that end would throw it back to 100.
    const ValueRange limits = united(scale.limits, range);
    YRangeSetting setting;
    setting.name = param.dataLabel;
    if (chart.sensor)
        setting.name += QStringLiteral(" sensor %1").arg(chart.sensor->number);
    setting.channelId = param.channelId;
    setting.paramId = param.id;
    setting.color = colorText(param.color);
    setting.decimals = scale.decimals;
    setting.low = range.low;
    setting.high = range.high;
    setting.lowest = limits.low;
    setting.highest = limits.high;
    return setting;
}

void TrendYRanges::store(const Chart &chart, ValueRange range)
{
    // Written as a negation so that NaN is turned away along with empty and reversed ranges.
    if (!(range.low < range.high))
        return;
    const ParamKey key = keyOf(chart);
    m_chosen[key] = range;
    // The charts follow before the range is written, so the choice holds for this recording even
    // if storing it fails.
    emit changed();
    attempt(m_overlays, [&] {
        if (!m_library.yAxisConfigRepo.updateYAxisConfig(key.first, key.second, range.low, range.high))
            throw std::runtime_error("The range of the Y axis was not stored.");
    });
}

void TrendYRanges::openDialog(std::vector<ChannelYRanges> channels)
{
    // The form gets a bare pointer and the lambda reads the settings on acceptance, so the member
    // has to keep them alive until then.
    m_dialog = std::make_unique<AllYRangeSettings>(std::move(channels));
    const auto accepted = [this] {
        for (const YRangeList *channel : m_dialog->ranges()) {
            // Rows that the user left alone are taken too. From then on none of the listed ranges
            // is fitted to the data until the next load().
            for (const YRangeSetting &chosen : channel->rows())
                m_chosen[{chosen.channelId, chosen.paramId}] = {chosen.low, chosen.high};
        }
        emit changed();
    };
    m_overlays.showForm(QStringLiteral("TrendView/YRangeDialog.qml"),
                        {{QStringLiteral("settings"), QVariant::fromValue<QObject *>(m_dialog.get())}},
                        accepted, {});
}
