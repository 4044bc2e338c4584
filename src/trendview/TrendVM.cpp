/*
 * Opens a recording and provides the charts of its channels, one channel being current. open()
 * takes the trend from the model or parses it in the background, and show() then replaces the
 * former recording. Signals tell the views and the event list when recording or channel change.
 * Editing and the event list exclude each other in one direction: opening the editing closes the
 * list.
 */
#include "trendview/TrendVM.h"

#include "trend/catalogue/Channels.h"

TrendVM::TrendVM(MainModel &model, IOverlays &overlays, IPatientDialogs &patients)
    : m_model(model), m_overlays(overlays), m_patients(patients),
      m_editing(m_recording, model.library, overlays, [this] { return charts()->channelUUID(); }),
      m_events(m_recording, model.library, overlays), m_yRanges(m_recording, model.library, overlays),
      m_sensorSettings(m_recording, model.library, overlays)
{
    connect(this, &TrendVM::currentChannelChanged, &m_events, [this] {
        // There are no charts while nothing is open, and then no channel's events are listed.
        m_events.setChannel(charts() ? std::optional(charts()->channelUUID()) : std::nullopt);
    });
    connect(&m_editing, &TrendEditing::changed, &m_events, [this] {
        if (m_editing.isOpen())
            m_events.setListOpen(false);
    });
}

void TrendVM::open(const ContinuousSessionInformation &session)
{
    // The same folder needn't be parsed again; the session may still be another one.
    if (m_model.trend && m_model.trend->fileSystemDirectoryPath == session.filePath) {
        show(m_model.trend, session);
        return;
    }
    m_overlays.showBusyIndicator();
    // The job gets its own copy of the folder and the session, as the caller's reference may be
    // gone when it ends.
    m_loading = std::make_unique<BackgroundJob>(
        [folder = session.filePath](const std::stop_token &) { return parseTrendDBDir(folder); },
        [this, session](const LoadOutcome &outcome) {
            m_overlays.closeBusyIndicator();
            // Without a trend the former recording stays open.
            if (outcome.trend)
                show(outcome.trend, session);
        },
        nullptr, nullptr);
}

void TrendVM::show(std::shared_ptr<const LoadedTrend> trend, const ContinuousSessionInformation &session)
{
    ShownTrend shown;
    DateTimeFormat format;
    // What can fail is done before close(), so that an error leaves the former recording on
    // screen.
    if (!attempt(m_overlays, [&] {
            shown = showTrend(m_model.library, trend, session);
            format = m_model.library.dateTimeFormat();
        }))
        return;
    close();
    // Must follow close(), which resets the model's trend. The parameter is a shared pointer by
    // value and keeps the trend alive even if it came from the model.
    m_model.trend = trend;
    m_recording.open(std::move(shown), format);
    for (const ChannelVM &channel : trend->channelDataMap.channels) {
        // Channels without data in the session's window get no charts, so an index counts the
        // shown channels, not those of the trend.
        if (!channel.isEmptyChannel(session.trendWindow().range))
            m_channels.push_back(std::make_unique<ChannelCharts>(channel, m_recording, m_yRanges));
    }
    m_currentChannel = 0;
    emit recordingChanged();
    emit currentChannelChanged();
    emit opened();
}

void TrendVM::close()
{
    // m_channels is empty while the signals run, so charts() gives null, but the old charts live
    // until this method returns.
    const auto former = std::exchange(m_channels, {}); // views let go of them first
    emit recordingChanged();
    emit currentChannelChanged();
    m_recording.close();
    m_model.trend.reset();
}

QStringList TrendVM::channelList() const
{
    QStringList labels;
    for (const auto &channel : m_channels)
        labels += getChannelLabelForUUID(channel->channelUUID());
    return labels;
}

void TrendVM::setCurrentChannel(int index)
{
    if (index == m_currentChannel || index < 0 || index >= static_cast<int>(m_channels.size()))
        return;
    m_currentChannel = index;
    emit currentChannelChanged();
}

ChannelCharts *TrendVM::charts() const
{
    // Being empty is checked first because close() leaves the index as it was.
    return m_channels.empty() ? nullptr : m_channels[m_currentChannel].get();
}
