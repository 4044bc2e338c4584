/*
 * Decides from the declared events whether a channel can be shown or reported. Both validators
 * gather the channel's kinds into a set and test required kinds against it. The Orvane channel has
 * its own rule with two alternative sets, while other channels pass for a trend and are held to
 * the report's requirement only if they are listed here.
 */
#include "model/ChannelValidators.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/OrvaneEventSets.h"

#include <QLoggingCategory>
#include <algorithm>
#include <set>
#include <span>

using namespace ChannelConstants;
using namespace OrvaneEventSets;

namespace {

Q_LOGGING_CATEGORY(logger, "model.validators")

constexpr int CHANNELS_WITH_REQUIREMENTS[] = {CHANNEL_TANDEL_ID, CHANNEL_CAPNOGRAPHY_ID, CHANNEL_NUVEX_ID,
                                              CHANNEL_REGOX_ID, CHANNEL_ECG_ID};

using Kinds = std::set<qint64>;

// The set drops the duplicates that kindsOfChannel may return.
Kinds declaredKinds(int channelId, const DeclaredEvents &events)
{
    Kinds kinds;
    for (const EventKind &kind : events.kindsOfChannel(channelId))
        kinds.insert(kind.value);
    return kinds;
}

// All kinds of one of the two models.
bool hasPositionEvents(const Kinds &kinds, std::span<const int> legacy, std::span<const int> revision2)
{
    // Checked first, so that even a complete set does not help zones that lack their settings.
    if (kinds.contains(RESTRICTED_ZONES_ID) && !kinds.contains(ORVANE_SETTINGS_ID)) {
        qCWarning(logger, "Restricted zones without the settings that say where they lie");
        return false;
    }
    const auto isDeclared = [&kinds](int kind) { return kinds.contains(kind); };
    // One set must be complete by itself; half of each is not enough.
    return std::ranges::all_of(legacy, isDeclared) || std::ranges::all_of(revision2, isDeclared);
}

} // namespace

bool validateChannelForTrend(int channelId, const DeclaredEvents &events)
{
    return channelId != CHANNEL_ORVANE_ID ||
           hasPositionEvents(declaredKinds(channelId, events), LEGACY_ORVANE_REQUIRED_SET,
                             REV_2_ORVANE_REQUIRED_SET);
}

bool validateChannelForReport(int channelId, const DeclaredEvents &events, const ReportRequirement &report)
{
    // Must precede the checks below, which would find an empty set and refuse.
    if (events.trendProtocol == TrendProtocol::QZ) // declares no events
        return true;
    const Kinds kinds = declaredKinds(channelId, events);
    // For this channel the report's own requirement is not consulted.
    if (channelId == CHANNEL_ORVANE_ID)
        return hasPositionEvents(kinds, LEGACY_ORVANE_REPORT_REQUIRED_SET, REV_2_ORVANE_REPORT_REQUIRED_SET);

    const std::vector<EventKind> &required = report.requiredEventTypes;
    // Without this, any_of over an empty list would be false and refuse a report that asks for
    // nothing.
    if (required.empty() || std::ranges::count(CHANNELS_WITH_REQUIREMENTS, channelId) == 0)
        return true;
    const auto isDeclared = [&kinds](const EventKind &kind) { return kinds.contains(kind.value); };
    // With A and B required and only A declared, requiresAll refuses and its absence accepts.
    return report.requiresAll ? std::ranges::all_of(required, isDeclared)
                              : std::ranges::any_of(required, isDeclared);
}
