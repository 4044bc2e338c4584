/*
 * Matches the stored report choices with a recording's channels and makes a panel for each report
 * that the channel can have. The options live in m_reports and the panels change them in place, so
 * whatever is read later, for a preview or for saving, comes from the same objects. The
 * constructor settles which channels and panels exist; afterwards only the options change, and
 * each panel's signal is passed on as this object's own.
 */
#include "reports/preview/ReportChoices.h"

#include "trend/ChannelLabel.h"
#include "trend/catalogue/Channels.h"

#include <algorithm>
#include <numeric>

namespace {

QString tabLabel(const ReportChannel &channel)
{
    switch (channel.id) {
    case ChannelConstants::CHANNEL_TANDEL_ID:
    case ChannelConstants::CHANNEL_NUVEX_ID:
        return channel.label.toUpper();
    case ChannelConstants::CHANNEL_NIBPTEMP_ID:
        return QStringLiteral("NIBP & TEMP");
    default:
        return channel.label;
    }
}

} // namespace

int ReportChannel::count() const
{
    return std::accumulate(panels.begin(), panels.end(), 0,
                           [](int count, const ReportPanel *panel) { return count + panel->count(); });
}

ReportChoices::ReportChoices(const ShownTrend &shown, const ReportConfigurationSet &stored,
                             ThresholdComparator threshold)
    : m_trend(shown.trend), m_reports(toReportOptions(stored, m_trend->declaredEvents))
{
    const TrendWindow window = shown.window();
    for (const Channel &channel : m_trend->channelDataMap.channels) {
        // A channel without data in the shown window gets no entry at all, not even an empty one.
        if (channel.isEmptyIn(window.range))
            continue;
        const ReportOffer offer = offerOf(shown, window, channel);
        ReportChannel reports{channel.id, channelLabel(m_trend->channelDataMap, channel.id), {}};
        // By reference: the panel holds on to this element, so m_reports must not grow, shrink or
        // be reordered afterwards.
        for (ReportOptions &report : m_reports) {
            if (report.channelId != channel.id || !offer.hasRequiredParams(report))
                continue;
            // Comes before the panel, whose constructor builds its option groups from the report
            // as it then is.
            fitToRecording(report, offer, threshold);
            reports.panels.push_back(new ReportPanel(report, offer, threshold, this));
            connect(reports.panels.back(), &ReportPanel::changed, this, &ReportChoices::changed);
        }
        // Also without panels, so that chosen() still names the channel; tabs() and counts() leave
        // it out.
        m_channels.push_back(std::move(reports));
    }
}

std::vector<ChosenChannel> ReportChoices::chosen() const
{
    std::vector<ChosenChannel> chosen;
    for (const ReportChannel &channel : m_channels) {
        ChosenChannel &reports = chosen.emplace_back(ChosenChannel{channel.label, {}});
        for (const ReportPanel *panel : channel.panels) {
            if (panel->reportEnabled())
                reports.reports.push_back({panel->report().toConfig(), panel->title()});
        }
    }
    return chosen;
}

int ReportChoices::count() const
{
    return std::accumulate(m_channels.begin(), m_channels.end(), 0,
                           [](int count, const ReportChannel &channel) { return count + channel.count(); });
}

ReportConfigurationSet ReportChoices::toStored()
{
    return toReportConfigurations(m_reports);
}

QVariantList ReportChoices::tabs() const
{
    QVariantList tabs;
    for (const ReportChannel &channel : m_channels) {
        QVariantList panels;
        for (ReportPanel *panel : channel.panels)
            panels += QVariant::fromValue<QObject *>(panel);
        if (!panels.empty())
            tabs += QVariantMap{{"label", tabLabel(channel)}, {"panels", panels}};
    }
    return tabs;
}

QVariantList ReportChoices::counts() const
{
    QVariantList counts;
    for (const ReportChannel &channel : m_channels) {
        // The same condition as in tabs() keeps the numbers in step with the tabs: three channels
        // with 2, 0 and 3 panels give two tabs and two numbers.
        if (!channel.panels.empty())
            counts += channel.count();
    }
    return counts;
}
