// The charts of one channel, as the rows of its tab, and those that the user put aside.
#pragma once

#include "foundation/RoleListModel.h"
#include "trendview/TrendYRanges.h"
#include "ui/ChartLines.h"

struct ChartRow {
    Chart chart;
    int place; // among all charts of the channel
    ValueRange range{};
    ChartSeriesList series{};
    ChartSeriesList overview{};
    ChartSeriesList eventLines{};
    std::vector<ChartFigure> figures{};
    QVariant details{};
};

// Charts that were put aside together: one, or all of a sensor.
struct ChartsAside {
    QString name;
    QString color;
    std::vector<ChartRow> charts{}; // never empty
};

class ChannelCharts : public RoleListModel<ChartRow> {
    Q_OBJECT
    Q_PROPERTY(QAbstractItemModel *aside READ aside CONSTANT)

public:
    ChannelCharts(const Channel &channel, const ShownRecording &recording, TrendYRanges &yRanges);

    // Only charts that somebody sees follow the recording. They catch up when their turn comes.
    void setShown(bool isShown);

    int channelId() const { return m_channelId; }
    QAbstractItemModel *aside() { return &m_aside; }
    std::vector<YRangeSetting> yRanges() const; // those that the user may set

public slots:
    // What the chart says at a time, one line for each member, then its events if they are shown.
    QString valuesAt(int row, double ms, bool withEvents) const;
    bool shows(int row, int paramId) const;

    // Puts a chart aside, with the others of its sensor. The last one stays.
    bool canPutAside(int row) const;
    void putAside(int row);
    // Brings back what was put aside together, each chart to its own place.
    void bringBack(int index);

    // What the user may set at a chart's Y axis.
    YRangeSetting yRangeOf(int row) const;
    void setYRange(int row, double low, double high);

private:
    void update();
    ChartRow filled(ChartRow row) const;
    std::vector<int> rowsWith(int row) const; // those that go together

    static const ListRole<ChartRow> ROLES[];
    static const ListRole<ChartsAside> ASIDE_ROLES[];

    const int m_channelId;
    const ShownRecording &m_recording;
    TrendYRanges &m_yRanges;
    RoleListModel<ChartsAside> m_aside;
    bool m_isShown = false;
    bool m_isOutdated = true;
};
