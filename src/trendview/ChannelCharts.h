// The charts of one channel, as the rows of its tab.
#pragma once

#include "foundation/RoleListModel.h"
#include "trendview/Chart.h"
#include "ui/ChartLines.h"

struct ChartRow {
    Chart chart;
    ValueRange range{};
    ChartSeriesList series{};
    std::vector<ChartFigure> figures{};
};

class ChannelCharts : public RoleListModel<ChartRow> {
    Q_OBJECT

public:
    ChannelCharts(const ChannelVM &channel, const ShownRecording &recording);

    int channelUUID() const { return m_channelUUID; }

public slots:
    // What the chart says at a time, one line for each member.
    QString valuesAt(int row, double ms) const;

private:
    void update();

    static const ListRole<ChartRow> ROLES[];

    const int m_channelUUID;
    const ShownRecording &m_recording;
};
