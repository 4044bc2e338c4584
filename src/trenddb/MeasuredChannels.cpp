/*
 * Records in each session which channels have samples in it. The counts from countSamples() mark
 * where each parameter's new samples begin, and noteMeasuredChannels() looks only at those after
 * them.
 */
#include "trenddb/MeasuredChannels.h"

#include <algorithm>

namespace {

void noteChannel(std::vector<DeviceSession> &sessions, int channelId, std::span<const Sample> samples)
{
    // Starts after its end, so no time lies in it and the first sample is searched for.
    TimeRange noted{0, -1};
    for (const auto &[timeMs, value] : samples) {
        if (noted.startMs <= timeMs && timeMs <= noted.endMs)
            continue;
        // Needs sessions sorted by start. With starts 100 and 200, time 150 finds 200, and the
        // session before it is the candidate.
        const auto next = std::ranges::upper_bound(sessions, timeMs, {}, &DeviceSession::startTimeMs);
        if (next == sessions.begin() || std::prev(next)->range().endMs < timeMs)
            continue; // in a pause, or before a lost session
        noted = std::prev(next)->range();
        std::prev(next)->measuredChannels.insert(channelId);
    }
}

} // namespace

SampleCounts countSamples(const ChannelDataMap &trend)
{
    SampleCounts counts;
    for (const Channel &channel : trend.channels) {
        for (const Parameter *param : channel.allParams())
            counts.emplace(param, param->samples.size());
    }
    return counts;
}

void noteMeasuredChannels(std::vector<DeviceSession> &sessions, const ChannelDataMap &trend,
                          SampleCounts before)
{
    for (const Channel &channel : trend.channels) {
        const auto isNoted = [&channel](const DeviceSession &session) {
            return session.measuredChannels.contains(channel.id);
        };
        for (const Parameter *param : channel.allParams()) {
            // Samples may only have been added since the count: subspan() must not start beyond
            // the end.
            if (!std::ranges::all_of(sessions, isNoted)) // mostly the first parameter was always measured
                noteChannel(sessions, channel.id, std::span(param->samples).subspan(before[param]));
        }
    }
}
