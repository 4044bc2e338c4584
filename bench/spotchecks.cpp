/*
 * Times the screen of spot checks: opening it, going from check to check and dragging its charts.
 * rounds() makes up the checks, which the fixture stores before the clock starts. The later steps
 * all work on the one view that stays open.
 */
#include "ViewBench.h"
#include "spotchecks/SpotCheckFixture.h"

namespace {

constexpr int CHECKS = 200;

std::vector<StoredSpotCheck> rounds()
{
    std::vector<StoredSpotCheck> checks;
    // The checks lie 400 seconds apart, so the last one comes at 79,600 seconds, about 22 hours
    // after the first.
    for (int i = 0; i < CHECKS; ++i) {
        // Runs from 0 to 6 and starts over. As a double it keeps the division for the temperature
        // exact to tenths: a step of 6 gives 37.1.
        const double step = i % 7;
        checks.push_back(
            {.infoType = SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
             .payload = vitalSignsPayload(
                 {{"EWS", {warningScore(step), warningRisk(i % 3)}},
                  {"NIBP", {systolic(120 + step), diastolic(80 + step), meanPressure(93 + step)}},
                  {"Tandel",
                   {spO2(92 + step),
                    pulse(70 + step),
                    respiration(12 + step),
                    perfusionIndex(2 + step),
                    {29220, 2112, 12 + step}}}, // Zorb in g/dL
                  {"Temp", {temperature(36.5 + step / 10)}},
                  {"Capnography", {{20656, 3872, 35 + step}, {20522, 2784, 12 + step}}}}),
             .counterSec = i * 400});
    }
    return checks;
}

} // namespace

void benchSpotChecks()
{
    SpotCheckFixture fixture;
    fixture.record(rounds());

    QElapsedTimer timer;
    // Started before open(), so that the figure covers reading the checks, making the view and its
    // first showing.
    timer.start();
    fixture.open();
    BenchView view("SpotChecksView/SpotChecksPage.qml", "spotChecksViewModel", fixture.screen);
    timeToShow(view, [&] { view.show(); });
    print("Open 200 spot checks", {{static_cast<double>(timer.nsecsElapsed()) / 1e6, "ms", 500}});

    std::vector<double> steps;
    for (int i = 1; i < 60; ++i)
        steps.push_back(timeToShow(view, [&] { fixture.screen.setCurrentCheck(i); }));
    printSteps("Go to the next spot check", steps);
    TimeAxis &axis = *fixture.screen.timeAxis();
    axis.zoomIn();
    // Keeps the width that zooming has left but moves it to the start of the axis. The 60 moves
    // below go forward by a minute each and need an hour of room.
    axis.show(axis.start(), axis.start() + axis.to() - axis.from());
    steps.clear();
    for (int i = 0; i < 60; ++i)
        steps.push_back(timeToShow(view, [&] { axis.move(60'000); }));
    printSteps("Drag their charts by a step", steps);
}
