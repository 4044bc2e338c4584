// All that the reports of one recording are worked out from. It never changes, so any thread may read it.
#pragma once

#include "model/LoadedTrend.h"
#include "model/TrendWindow.h"
#include "persistence/Rows.h"

// The label that the monitor recorded stands for a name that nobody entered.
QString nameOnPaper(const PatientRow &patient);

// What stands on top of every page.
struct ReportHeader {
    std::optional<PatientRow> patientInfo{};
    TimeRange span{}; // of the report; it ends one sampling period after the last sample, or with the crop
    QString reportComments{};
    QString hospitalInfo{};

    qint64 durationMs() const { return span.endMs - span.startMs; }
};

struct ReportInput {
    ReportHeader header;
    std::shared_ptr<const LoadedTrend> trend;
    TrendWindow window;                           // where samples and events are taken from
    std::vector<PlacedEvent> manualEvents{};      // the device's and the user's, by time
    std::vector<RegOxConfigRow> sensorSettings{}; // baselines and limits of regional oximetry
    std::vector<YAxisConfigRow> yRanges{};        // of charts, where the user stored one

    qint64 periodMs() const { return trend->samplePeriodSec * qint64(1000); }

    // Null: the trend has no such channel, or the channel no such parameter.
    const Channel *findChannel(int channelId) const;
    const Parameter *findParam(int channelId, int paramId) const;
};
