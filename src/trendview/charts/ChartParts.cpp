/*
 * Turns the recorded samples and events of a chart's parameters into what the charts show: series
 * to draw, figures, and texts for a point in time. Lines, single values and events are taken from
 * the whole crop, window(), while figureOf takes its statistics from visibleWindow(). Figures and
 * single values both pass through valueText, so they round alike. The reach around a pressed time
 * comes from catchMs and therefore follows the zoom.
 */
#include "trendview/charts/ChartParts.h"

#include "charts/ValueAt.h"
#include "foundation/DurationText.h"
#include "foundation/NumberText.h"
#include "trendview/charts/ChartEvents.h"

#include <cmath>

namespace {

const QString TWO_DASHES = QStringLiteral("--"); // alone; the ends of a range have NO_VALUE_STR
constexpr double CATCH_PIXELS = 3;               // how far from an event or a spot check the user may press

// Makes one run of all the runs and drops NaN samples, which would otherwise break the line where
// it is drawn. The result may be empty.
std::vector<Sample> joined(const SampleRuns &runs)
{
    std::vector<Sample> samples;
    for (const std::span<const Sample> run : runs) {
        std::ranges::copy_if(run, std::back_inserter(samples),
                             [](const Sample &sample) { return !std::isnan(sample.value); });
    }
    return samples;
}

// The reach in pixels as a time at the present zoom: at 1000 ms per pixel it is 3000 ms to either
// side.
qint64 catchMs(const ShownRecording &recording)
{
    return std::llround(CATCH_PIXELS * recording.msPerPixel());
}

} // namespace

// Expects 0xRRGGBB. Zeros fill it up to six digits, but a colour that still has its alpha would
// come out with eight.
QString colorText(quint32 color)
{
    return QStringLiteral("#%1").arg(color, 6, 16, QLatin1Char('0')).toUpper();
}

QString valueText(const Parameter &param, double value)
{
    const int places = param.decimals;
    return formatNumber(value, places > 0 ? std::optional(places) : std::nullopt);
}

ChartSeries lineOf(const Parameter &param, const Chart &chart, const ShownRecording &recording)
{
    ChartSeries line{.color = param.color, .runs = recording.window().samplesOf(param, chart.channelId)};
    // The runs are spans and own no samples. The joined samples exist nowhere else, so the series
    // has to take them over.
    if (param.isSpotCheckParam)
        line.setOwnRuns({joined(line.runs)});
    return line;
}

ChartSeries markersOn(ChartSeries line)
{
    line.mark = ChartMark::Markers;
    // For markers the width is the diameter: ChartLines draws each dot with half of it as the
    // radius.
    line.width = 10;
    return line;
}

namespace {

// Nobody can read "-12-6".
QString rangeText(QString lowest, QString highest)
{
    // "-12" and "-6" become "−12 to −6", while "36.6" and "37.2" become "36.6-37.2". A text such
    // as "--" stays as it is, since no digit follows its first hyphen.
    bool hasNegative = false;
    for (QString *end : {&lowest, &highest}) {
        if (end->startsWith(QLatin1Char('-')) && end->size() > 1 && end->at(1).isDigit()) {
            end->replace(0, 1, QChar(0x2212)); // a minus, longer than a hyphen
            hasNegative = true;
        }
    }
    return lowest + (hasNegative ? QStringLiteral(" to ") : QStringLiteral("-")) + highest;
}

} // namespace

ChartFigure figureOf(const Parameter &param, const Chart &chart, const ShownRecording &recording)
{
    const ValueStats stats = recording.visibleWindow().trim(param, chart.channelId).stats;
    // The count decides, not the values: without a sample, no number of the statistics is
    // formatted.
    const bool isEmpty = !stats.count;
    const auto bound = [&](double value) {
        return isEmpty ? QString::fromUtf8(NO_VALUE_STR) : valueText(param, value);
    };
    ChartFigure figure;
    figure.name = param.dataLabel;
    figure.unit = param.unitLabel;
    figure.color = colorText(param.color);
    figure.lowest = bound(stats.lowest);
    figure.highest = bound(stats.highest);
    figure.range = rangeText(figure.lowest, figure.highest);
    figure.mean = isEmpty ? TWO_DASHES : valueText(param, stats.mean());
    return figure;
}

std::optional<double> sampleOf(const Parameter &param, const Chart &chart, const ShownRecording &recording,
                               qint64 ms)
{
    const SampleRuns runs = recording.window().samplesOf(param, chart.channelId);
    if (!param.isSpotCheckParam && !runs.empty()) { // a crop may begin or end between two samples
        // Within the recording the clamp changes nothing. Outside, a time less than one sample
        // period away moves to the first or last sample: with a period of 2000 ms and a first
        // sample at 10000, 8500 becomes 10000, but 8000 stays. The first and the last run must not
        // be empty.
        const qint64 nearest = std::clamp(ms, runs.front().front().ms, runs.back().back().ms);
        if (std::abs(nearest - ms) < recording.samplePeriodMs())
            ms = nearest;
    }
    const std::optional<Sample> sample = sampleAt(param, runs, ms, catchMs(recording));
    // A NaN sample marks a stretch without a valid value and counts as none.
    return sample && !std::isnan(sample->value) ? std::optional(sample->value) : std::nullopt;
}

QString valueAt(const Parameter &param, const Chart &chart, const ShownRecording &recording, qint64 ms)
{
    const std::optional<double> value = sampleOf(param, chart, recording, ms);
    return value ? valueText(param, *value) : TWO_DASHES;
}

ChartSeries eventLinesOf(const Chart &chart, const ShownRecording &recording)
{
    std::vector<Sample> times;
    for (const DeviceEvent *event : eventsOf(chart, recording.window()))
        times.push_back({placeOf(*event, recording.window()), 0});
    // ChartLines skips an upright if the one just before it fell on the same pixel, which takes
    // samples in order of time.
    std::ranges::sort(times, {}, &Sample::ms);
    ChartSeries lines{.mark = ChartMark::Uprights, .color = 0xFC51D3, .width = 1.5};
    lines.setOwnRuns({std::move(times)});
    return lines;
}

QStringList eventsAt(const Chart &chart, const ShownRecording &recording, qint64 ms)
{
    constexpr int MOST_LINES = 3;
    const qint64 reach = catchMs(recording);
    QStringList lines;
    for (const Parameter *param : chart.members) {
        // Counted anew for each parameter. With five events in reach, three get a line and a last
        // line counts the other 2. Events that are not viewable are left out of the count as well.
        int count = 0;
        for (const auto *event : recording.window().eventsOf(*param, chart.channelId)) {
            if (std::abs(placeOf(*event, recording.window()) - ms) > reach || !event->kind.isViewableOnScreen)
                continue;
            if (++count <= MOST_LINES)
                lines +=
                    QStringLiteral("%1(%2)").arg(event->label(), durationOnClock(event->durationMs() / 1000));
        }
        if (count > MOST_LINES)
            lines += countText(count - MOST_LINES, QStringLiteral("more event"));
    }
    return lines;
}
