/*
 * Times the trend screen with 15 charts of four days. fullTrend() makes the recording, a test
 * model hands it to the screen, and one view stays open for all the figures. The order matters:
 * the slider is dragged first, and panning then uses the time range which that has left.
 */
#include "ViewBench.h"
#include "support/RememberedOverlays.h"
#include "support/RememberedPatientDialogs.h"
#include "support/TestModel.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trendview/TrendViewModel.h"

#include <cmath>

namespace {

constexpr int CHARTS = 15;

std::shared_ptr<const LoadedTrend> fullTrend()
{
    auto trend = std::make_shared<LoadedTrend>();
    Channel *channel = trend->channelDataMap.getOrCreateChannel(ChannelConstants::CHANNEL_TANDEL_ID);
    Noise noise;
    // Both calls fill the same channel, so its length counts the charts of both. The second call
    // only adds what the first has left free of the 15.
    const auto addCharts = [&](int channelId, int first, int last) {
        for (int paramId = first; paramId <= last && channel->params.length() < CHARTS; ++paramId) {
            const std::shared_ptr<Parameter> param = createParam(channelId, paramId);
            // Such an id takes no place among the 15 charts.
            if (!param || !param->canBeTrended)
                continue;
            const double middle = (param->trendViewMin + param->trendViewMax) / 2;
            for (int i = 0; i < FOUR_DAYS; ++i) {
                // A slow wave with noise on it. One wave takes about 18,850 samples. The swing is
                // a share of half the chart's height: for a chart from 50 to 150, a swing of 0.6
                // gives 130.
                const double swing = std::sin(i / 3000.) * 0.6 + noise.next() / 4;
                param->samples.push_back(
                    {START_MS + i * SAMPLE_PERIOD_MS, middle + swing * (param->trendViewMax - middle)});
            }
            channel->params.put(paramId, param);
        }
    };
    addCharts(ChannelConstants::CHANNEL_TANDEL_ID, TandelConstants::SORRIT_ID, TandelConstants::WIXO_ID);
    addCharts(ChannelConstants::CHANNEL_NUVEX_ID, NuvexConstants::QEI_ID, NuvexConstants::ARTF_ID);
    return trend;
}

} // namespace

void benchTrendView()
{
    TestModel model;
    RememberedOverlays overlays;
    RememberedPatientDialogs patients;
    TrendViewModel screen(model, overlays, patients);
    // Set before open(), since the session holds only ids, times and edits and no samples.
    model.trend = fullTrend();
    const qint64 end = START_MS + FOUR_DAYS * SAMPLE_PERIOD_MS;
    SelectedContinuousSessions session;
    session.sessionIds = {1};
    session.startDateTimeMs = START_MS;
    session.endDateTimeMs = end;

    registerTrendTypes();
    screen.open(session);
    BenchView view("TrendView/TrendDisplayView.qml", "trendViewModel", screen);
    // This time is not printed. The first showing also pays for making the view, which would
    // distort the figures that follow.
    timeToShow(view, [&] { view.show(); });

    // Cutting out the second hour makes the session differ from the one on screen.
    session.edits.cuts = {
        {ChannelConstants::CHANNEL_TANDEL_ID, {{START_MS + HOUR_MS, START_MS + 2 * HOUR_MS}}}};
    print("Show another session of the recording",
          {{timeToShow(view, [&] { screen.open(session); }), "ms", 1000}});

    TimeAxis &axis = *screen.timeAxis();
    std::vector<double> steps;
    for (int i = 0; i < 60; ++i)
        steps.push_back(timeToShow(view, [&] { axis.show(axis.from() + HOUR_MS / 2, axis.to()); }));
    printSteps("Drag a handle of the slider", steps);
    steps.clear();
    for (int i = 0; i < 60; ++i)
        steps.push_back(timeToShow(view, [&] { axis.move(HOUR_MS / -4.); }));
    printSteps("Pan by a step", steps);
}
