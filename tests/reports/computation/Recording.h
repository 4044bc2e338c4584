// A recording of a few lines, and what its reports must say: texts in golden/ that a clinician could read.
#pragma once

#include "foundation/NumberText.h"
#include "reports/computation/ReportInput.h"
#include "support/Golden.h"

// Begins at 12:00:00, and its report spans all of it.
class Recording {
public:
    static constexpr qint64 START = 1'709'640'000'000; // 2024-03-05 12:00:00 UTC

    explicit Recording(int periodSec = 2) { m_trend->samplePeriodSec = periodSec; }

    struct Stretch {
        int samples;
        double value; // NaN: a sample without a valid value
    };
    // One sample after the other. More may follow after a pause.
    Recording &add(int channelId, int paramId, const std::vector<Stretch> &stretches, int fromSec = 0)
    {
        Parameter &param = paramOf(channelId, paramId);
        qint64 ms = START + fromSec * qint64(1000);
        for (const auto &[samples, value] : stretches) {
            for (int i = 0; i < samples; ++i, ms += periodMs())
                param.samples.push_back({ms, value});
        }
        param.gaps.clear();
        param.findGaps(periodMs());
        m_endMs = std::max(m_endMs, ms);
        return *this;
    }
    // A kind as the parameter reports it. Only what a report asks for needs more: use param().
    Recording &addEvent(int channelId, int paramId, const EventKind &kind, int fromSec, int toSec)
    {
        paramOf(channelId, paramId)
            .events.push_back({.timeMs = START + fromSec * qint64(1000),
                               .endDateMs = START + toSec * qint64(1000),
                               .kind = kind,
                               .stateEnum = EventStateEnum::ACTIVE,
                               .paramId = paramId});
        return *this;
    }
    Parameter &param(int channelId, int paramId) { return paramOf(channelId, paramId); }
    LoadedTrend &trend() { return *m_trend; }

    ReportInput input() const
    {
        ReportInput input;
        input.trend = m_trend;
        input.header.span = {START, m_endMs};
        input.window.range = {START, m_endMs - 1};
        return input;
    }

private:
    qint64 periodMs() const { return m_trend->samplePeriodSec * qint64(1000); }
    Parameter &paramOf(int channelId, int paramId)
    {
        return *m_trend->channelDataMap.getOrCreateChannel(channelId)->getOrCreateParam(paramId);
    }

    std::shared_ptr<LoadedTrend> m_trend = std::make_shared<LoadedTrend>();
    qint64 m_endMs = START;
};

// "12:02:00", in the zone of the test.
inline QString timeText(qint64 ms)
{
    return QDateTime::fromMSecsSinceEpoch(ms).toString(QStringLiteral("HH:mm:ss"));
}
// "0:04:30"
inline QString lengthText(qint64 ms)
{
    const qint64 seconds = ms / 1000;
    return QStringLiteral("%1:%2:%3")
        .arg(seconds / 3600)
        .arg(seconds / 60 % 60, 2, 10, QLatin1Char('0'))
        .arg(seconds % 60, 2, 10, QLatin1Char('0'));
}
// With three decimals at most.
inline QString figure(double value)
{
    return std::isnan(value) ? QStringLiteral("-")
                             : QString::number(std::round(value * 1000) / 1000, 'g', 12);
}
