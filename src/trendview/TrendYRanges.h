// The Y ranges of the charts, and the ways to change them.
#pragma once

#include "trendview/YRangeSettings.h"
#include "trendview/charts/Chart.h"
#include "ui/Overlays.h"

class TrendYRanges : public QObject {
    Q_OBJECT

public:
    TrendYRanges(ShownRecording &recording, DataLibrary &library, IOverlays &overlays);

    // Reads what the user stored. For each recording once, before it has charts.
    void load();

    // The stored range, or more where the data leave it; what the user chose since then holds as it is.
    ValueRange rangeOf(const Chart &chart) const;
    YRangeSetting settingOf(const Chart &chart) const;

    // Holds for this recording, and is stored for all others.
    void store(const Chart &chart, ValueRange range);

    // The dialog for all charts. What is chosen there holds for this recording alone.
    void openDialog(std::vector<ChannelYRanges> channels);

signals:
    void changed();

private:
    // Parameters of several channels may have one number.
    using ParamKey = std::pair<int, int>;
    static ParamKey keyOf(const Chart &chart) { return {chart.main().channelId, chart.main().id}; }

    const ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
    std::map<ParamKey, ValueRange> m_stored;
    std::map<ParamKey, ValueRange> m_chosen;
    mutable std::map<ParamKey, ValueRange> m_fitted; // to the data, until these change
    std::unique_ptr<AllYRangeSettings> m_dialog;
};
