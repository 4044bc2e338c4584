// What a chart draws: a list of these. Screens and paper take it as it is.
#pragma once

#include "trend/Samples.h"

#include <memory>

enum class ChartMark {
    Line,    // broken between two runs, and where a value is no number
    Dashes,  // such a line, dashed
    Markers, // dots
    Band,    // between `runs` and `lowerEdge`
    Uprights // lines over the whole height, at the times of the samples
};

struct ChartSeries {
    ChartMark mark = ChartMark::Line;
    quint32 color = 0xFFFFFF;
    double width = 1; // in pixels: of a line, or across a dot
    double opacity = 1;
    SampleRuns runs{};      // they point into the recording, or into `storage`
    SampleRuns lowerEdge{}; // of a band, run for run
    std::shared_ptr<const void> storage{};

    // Takes over runs that were worked out for the chart. Empty ones are left out.
    void setOwnRuns(std::vector<std::vector<Sample>> own);
};
using ChartSeriesList = std::vector<ChartSeries>;

ChartSeries seriesOf(ChartMark mark, quint32 color, double width, std::vector<std::vector<Sample>> ownRuns);
// A band between two edges, run for run.
ChartSeries bandOf(std::vector<std::vector<Sample>> upper, std::vector<std::vector<Sample>> lower,
                   quint32 color = 0xFFFFFF);

// Downsampling: of a run what its line needs to look whole between two times on a plot of that many pixels.
// Where one pixel holds more samples, those are the first, the lowest, the highest and the last of them. A
// sample beyond each edge comes along, so that the line reaches it.
std::vector<Sample> thinnedRun(std::span<const Sample> run, TimeRange span, double pixels);
