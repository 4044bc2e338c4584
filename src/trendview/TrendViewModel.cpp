/*
 * Opens one recording for the trend screen, gives each channel that has something to draw a set of
 * charts, and keeps one of these sets current. open() takes the trend from the model or has a job
 * read it, and both ways end in show(), which closes the former recording before it puts the new
 * one in place. The parts share m_recording: it is opened before charts are made and closed only
 * after the views have been told to drop theirs. Views follow through the signals, so state is
 * changed before each emit.
 */
#include "trendview/TrendViewModel.h"

#include "foundation/DurationText.h"
#include "trend/ChannelLabel.h"
#include "trend/catalogue/Channels.h"
#include "ui/ShowSessions.h"
#include "ui/UserInterface.h"

namespace {

struct ChannelLogo {
    int channelId;
    const char *name;
};
// The name completes the file name in channelLogoPath(), so it has to match the resource letter
// for letter. A channel without a row here gets an empty path.
constexpr ChannelLogo LOGOS[] = {
    {ChannelConstants::CHANNEL_TANDEL_ID, "tandel"},
    {ChannelConstants::CHANNEL_NUVEX_ID, "nuvex"},
    {ChannelConstants::CHANNEL_REGOX_ID, "Kx"},
    {ChannelConstants::CHANNEL_CAPNOGRAPHY_ID, "capnography"},
    {ChannelConstants::CHANNEL_NIBPTEMP_ID, "NIBP_temp"},
    {ChannelConstants::CHANNEL_TEMP_ID, "temp"},
    {ChannelConstants::CHANNEL_NIBP_ID, "NIBP"},
    {ChannelConstants::CHANNEL_EWS_ID, "EWS"},
    {ChannelConstants::CHANNEL_CUSTOM_ID, "Manual"},
    {ChannelConstants::CHANNEL_ECG_ID, "ECG"},
    {ChannelConstants::CHANNEL_ORVANE_ID, "position"},
};

} // namespace

TrendViewModel::TrendViewModel(MainModel &model, IOverlays &overlays, IPatientDialogs &patients)
    : m_model(model), m_overlays(overlays), m_heading(m_recording, model.library, overlays, patients),
      m_dataExport(m_recording, m_heading, model.library, overlays),
      m_editing(m_recording, model.library, overlays,
                [this] { return charts() ? charts()->channelId() : 0; }),
      m_events(m_recording, model.library, overlays), m_yRanges(m_recording, model.library, overlays),
      m_sensorSettings(m_recording, model.library, overlays)
{
    // No value stands for no channel. That is the case after close() has emptied the list, and for
    // a recording without charts.
    connect(this, &TrendViewModel::currentChannelChanged, &m_events,
            [this] { m_events.setChannel(charts() ? std::optional(charts()->channelId()) : std::nullopt); });
    // Only opening the editing closes the event list. When the editing ends, the list stays as it
    // is.
    connect(&m_editing, &TrendEditing::changed, &m_events, [this] {
        if (m_editing.isOpen())
            m_events.setListOpen(false);
    });
}

void TrendViewModel::open(const SelectedContinuousSessions &sessions)
{
    // While a job runs, a request for other sessions is dropped as well.
    if (m_loading && m_loading->isRunning())
        return; // a second double click
    if (m_model.trend && m_model.trend->folder == sessions.folder &&
        m_model.trend->serves(sessions.recording)) {
        show(m_model.trend, sessions);
        return;
    }
    // Both lambdas copy the sessions, because the caller's reference may be gone when the job
    // ends.
    m_loading = readAndShow(
        m_overlays, [sessions] { return loadTrend(sessions.folder, sessions.recording); },
        [this, sessions](const LoadOutcome &outcome) { show(outcome.trend, sessions); });
}

void TrendViewModel::show(std::shared_ptr<const LoadedTrend> trend,
                          const SelectedContinuousSessions &sessions)
{
    ShownTrend shown;
    DateTimeFormat format;
    // These reads come before close(), so when one fails the former recording is still open and
    // the model keeps its trend.
    if (!attempt(m_overlays, [&] {
            shown = readShownTrend(m_model.library, trend, sessions);
            format = m_model.library.dateTimeFormat();
            m_yRanges.load();
        }))
        return;
    close();
    // Charts point into the loaded trend, so the old ones have to go before the model lets go of
    // it.
    m_model.trend = trend;
    m_recording.open(std::move(shown), format);
    for (const Channel &channel : trend->channelDataMap.channels) {
        if (channel.isEmptyIn(sessions.recordedRange()))
            continue;
        // A channel can have data in the range and still no chart, for instance when its
        // parameters can't be trended. It gets no tab.
        auto charts = std::make_unique<ChannelCharts>(channel, m_recording, m_yRanges);
        if (charts->rowCount() > 0)
            m_channels.push_back(std::move(charts));
    }
    // charts() uses this as an index without a check. Left at 3 from the former recording, it
    // would reach past a list of two channels.
    m_currentChannel = 0;
    if (!m_channels.empty())
        charts()->setShown(true);
    emit channelListChanged();
    emit currentChannelChanged();
    setOpen(true);
    emit opened();
    tellOfExcludedChannels();
}

void TrendViewModel::setOpen(bool isOpen)
{
    m_isOpen = isOpen;
    emit isOpenChanged();
}

void TrendViewModel::tellOfExcludedChannels()
{
    QStringList labels;
    for (const int channelId : m_recording.shown().trend->excludedChannels)
        labels += getChannelLabelForId(channelId);
    if (labels.isEmpty())
        return;
    m_overlays.showMessageOverlay(
        MessageOverlayType::Caution, QStringLiteral("Trend data incompatibility"),
        QStringLiteral("%1 %2 has been excluded\ndue to device version incompatibility")
            .arg(labels.join(QStringLiteral(", ")), plural(QStringLiteral("channel"), labels.size())),
        {});
}

void TrendViewModel::close()
{
    // show() calls this for the first recording too, when there is nothing to close.
    if (!m_isOpen)
        return;
    // The comment belongs to the recording, so it is left while that is still open.
    m_heading.leaveComment();
    // Views let go of the charts first. A list that goes with its page may still be making rows of them.
    const auto former = std::exchange(m_channels, {});
    // charts() now returns null, so views drop their pointers here. The objects themselves live on
    // in the local list until this method returns.
    emit currentChannelChanged();
    setOpen(false);
    emit channelListChanged();
    m_recording.close();
}

QStringList TrendViewModel::channelList() const
{
    // After close() the loop has no rounds, so the trend of a closed recording isn't touched.
    QStringList labels;
    for (const auto &channel : m_channels)
        labels += channelLabel(m_recording.shown().trend->channelDataMap, channel->channelId());
    return labels;
}

QString TrendViewModel::channelLogoPath(int index) const
{
    if (index < 0 || index >= static_cast<int>(m_channels.size()))
        return {};
    const auto *logo = std::ranges::find(LOGOS, m_channels[index]->channelId(), &ChannelLogo::channelId);
    return logo == std::end(LOGOS)
               ? QString()
               : QStringLiteral("qrc:/Images/Logos/logo_%1.svg").arg(QLatin1String(logo->name));
}

void TrendViewModel::setCurrentChannel(int index)
{
    // An index that passes proves that the list isn't empty, so charts() can't be null below.
    if (index == m_currentChannel || index < 0 || index >= static_cast<int>(m_channels.size()))
        return;
    charts()->setShown(false);
    m_currentChannel = index;
    charts()->setShown(true);
    emit currentChannelChanged();
}

ChannelCharts *TrendViewModel::charts() const
{
    return m_channels.empty() ? nullptr : m_channels[m_currentChannel].get();
}

void TrendViewModel::editYRanges()
{
    std::vector<ChannelYRanges> channels;
    const QStringList labels = channelList();
    for (size_t i = 0; i < m_channels.size(); ++i) {
        // Channels without ranges are left out, so an index in the dialog is not that of the tab:
        // of A, B and C with none for B, C is 1 in the dialog and 2 in the tabs. The label is
        // therefore taken by the tab's index.
        if (auto ranges = m_channels[i]->yRanges(); !ranges.empty())
            channels.push_back({labels[static_cast<int>(i)], std::move(ranges)});
    }
    m_yRanges.openDialog(std::move(channels));
}

void registerTrendTypes()
{
    registerEnumerations(
        {&ChartKind::staticMetaObject, &PartOfTime::staticMetaObject, &ManualEventSource::staticMetaObject});
    qRegisterMetaType<ClockTime>();
    qRegisterMetaType<YRangeSetting>();
}
