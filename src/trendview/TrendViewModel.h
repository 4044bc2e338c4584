// The trend screen: one recording, opened from the lists of sessions and closed on every way out. Its
// parts are the properties below.
#pragma once

#include "foundation/BackgroundJob.h"
#include "model/MainModel.h"
#include "model/TrendLoader.h"
#include "trendview/ChannelCharts.h"
#include "trendview/DataExport.h"
#include "trendview/ReadOut.h"
#include "trendview/RecordingHeading.h"
#include "trendview/SensorSettings.h"
#include "trendview/TrendEditing.h"
#include "trendview/TrendEvents.h"
#include "trendview/TrendYRanges.h"

class TrendViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY isOpenChanged)
    Q_PROPERTY(RecordingHeading *heading READ heading CONSTANT)
    Q_PROPERTY(DataExport *dataExport READ dataExport CONSTANT)
    Q_PROPERTY(TimeAxis *timeAxis READ timeAxis CONSTANT)
    Q_PROPERTY(ReadOut *readOut READ readOut CONSTANT)
    Q_PROPERTY(TrendEditing *editing READ editing CONSTANT)
    Q_PROPERTY(TrendEvents *events READ events CONSTANT)
    Q_PROPERTY(TrendYRanges *yRanges READ yRanges CONSTANT)
    Q_PROPERTY(SensorSettings *sensorSettings READ sensorSettings CONSTANT)
    Q_PROPERTY(double plotWidth READ plotWidth WRITE setPlotWidth) // of all that lies along the time axis

    // The tabs: channels that recorded something in the sessions, cropped away or not. `charts` are those of
    // the current one.
    Q_PROPERTY(QStringList channelList READ channelList NOTIFY channelListChanged)
    Q_PROPERTY(int currentChannel READ currentChannel WRITE setCurrentChannel NOTIFY currentChannelChanged)
    Q_PROPERTY(ChannelCharts *charts READ charts NOTIFY currentChannelChanged)

public:
    TrendViewModel(MainModel &model, IOverlays &overlays, IPatientDialogs &patients);

    // Reads the download, unless it is loaded; then the page can be shown. The user is told when it cannot.
    void open(const SelectedContinuousSessions &sessions);
    bool isOpen() const { return m_isOpen; }
    const ShownTrend &shown() const { return m_recording.shown(); }

    RecordingHeading *heading() { return &m_heading; }
    DataExport *dataExport() { return &m_dataExport; }
    TimeAxis *timeAxis() { return &m_recording.axis(); }
    ReadOut *readOut() { return &m_readOut; }
    TrendEditing *editing() { return &m_editing; }
    TrendEvents *events() { return &m_events; }
    TrendYRanges *yRanges() { return &m_yRanges; }
    SensorSettings *sensorSettings() { return &m_sensorSettings; }
    double plotWidth() const { return m_recording.plotWidth(); }
    void setPlotWidth(double pixels) { m_recording.setPlotWidth(pixels); }

    QStringList channelList() const;
    int currentChannel() const { return m_currentChannel; }
    void setCurrentChannel(int index);
    ChannelCharts *charts() const;

public slots:
    // On every way out. Stores the comment; the download stays loaded, for the next session of it.
    void close();
    QString channelLogoPath(int index) const; // empty: its name stands in the tab
    void editYRanges();                       // asks for the Y ranges of all charts

signals:
    void opened();        // the page follows
    void isOpenChanged(); // when it closes: the page goes after the charts and before the recording
    void channelListChanged();
    void currentChannelChanged();

private:
    void show(std::shared_ptr<const LoadedTrend> trend, const SelectedContinuousSessions &sessions);
    void setOpen(bool isOpen);
    void tellOfExcludedChannels();

    MainModel &m_model;
    IOverlays &m_overlays;
    ShownRecording m_recording;
    RecordingHeading m_heading;
    DataExport m_dataExport;
    ReadOut m_readOut{m_recording};
    TrendEditing m_editing;
    TrendEvents m_events;
    TrendYRanges m_yRanges;
    SensorSettings m_sensorSettings;
    std::vector<std::unique_ptr<ChannelCharts>> m_channels;
    int m_currentChannel = 0;
    bool m_isOpen = false;
    std::unique_ptr<BackgroundJob> m_loading;
};

// Makes this room's types known to QML.
void registerTrendTypes();
