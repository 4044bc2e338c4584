/*
 * Turns the angles and events of the position sensor into one report for each slice of the
 * recording that has angle samples. positionReports gathers once, in a SensorCourse, what the
 * slices share: samples, events, and flags for the rows where a turn was due or the patient was
 * out of compliance. For each slice reportOf fills the summary times first, because addEvents
 * needs the valid time for its hourly rate, and then leaves stays and turns to addPositions. The
 * course refers to the input and the sensor, so it must not outlive them.
 */
#include "reports/computation/PositionReport.h"

#include "charts/PositionLine.h"
#include "charts/PositionSide.h"
#include "reports/computation/ReportSeries.h"
#include "reports/computation/RuleFindings.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/OrvaneEventSets.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

using namespace ChannelConstants;
using namespace ExceptionConstants;
using Orvane::Position;

namespace {

using Event = DeviceEvent;

constexpr qint64 MS_PER_MINUTE = 60'000;

// What all reports of one recording share.
struct SensorCourse {
    const ReportInput &input;
    const PositionParameter &sensor;
    SampleRuns samples{};        // valid angles
    std::vector<Event> events{}; // by time; a turn that is due includes its acknowledgement
    FlaggedRows outOfCompliance{};
    FlaggedRows turnDue{};
    std::vector<TimeRange> hidden = hiddenTimes(input, CHANNEL_ORVANE_ID);

    bool shows(const Event &event, TimeRange times) const
    {
        return isShown(event.time(), times, input.window.cutsOf(CHANNEL_ORVANE_ID));
    }
};

// The two models of position events differ in what calls a patient out of compliance.
bool hasRevision2Events(const LoadedTrend &trend)
{
    // The declared kinds decide, not the events that happened, so a recording without a single
    // violation still gets the right model. One missing kind is enough for the other model.
    const std::vector<EventKind> declared = trend.declaredEvents.kindsOfChannel(CHANNEL_ORVANE_ID);
    return std::ranges::all_of(OrvaneEventSets::REV_2_ORVANE_REPORT_REQUIRED_SET, [&declared](int kind) {
        return std::ranges::count(declared, kind, &EventKind::value) > 0;
    });
}

// A turn that was acknowledged is due for longer, perhaps until the span has begun. Other acknowledgements
// after it say nothing new, unless it was over before the span.
std::vector<Event> mergeAcknowledgements(const std::vector<Event> &events, qint64 spanStartMs)
{
    std::vector<Event> merged;
    // An index and not a pointer, since push_back may move the elements of `merged`. While it is
    // empty, acknowledgements are kept as events of their own.
    std::optional<size_t> turnDue;
    for (const Event &event : events) {
        if (event.kind.value == TURN_DUE_ID)
            turnDue = merged.size();
        if (event.kind.value != TURN_DUE_ACKNOWLEDGE_ID || !turnDue) {
            merged.push_back(event);
            continue;
        }
        const qint64 endMs = merged[*turnDue].time().endMs;
        // Only an acknowledgement that starts one sample period after the end, in whole seconds,
        // prolongs the turn, and by its own duration: an end at 100 000 ms and an acknowledgement
        // of 30 000 ms give an end at 130 000 ms.
        if (wholeSecond(event.timeMs) - wholeSecond(endMs) == SAMPLE_PERIOD_MS)
            merged[*turnDue].endDateMs = endMs + event.durationMs();
        else if (endMs < spanStartMs)
            merged.push_back(event);
    }
    return merged;
}

SensorCourse sensorCourse(const ReportInput &input, const PositionParameter &sensor)
{
    SensorCourse course{input, sensor, reportSeries(input, CHANNEL_ORVANE_ID, sensor.id).runs};
    const bool isRevision2 = hasRevision2Events(*input.trend);
    course.events =
        isRevision2 ? mergeAcknowledgements(sensor.events, input.header.span.startMs) : sensor.events;

    const auto rowsOf = [&](std::initializer_list<int> kinds) {
        std::vector<TimeRange> times;
        for (const Event &event : course.events) {
            if (std::ranges::count(kinds, event.kind.value) > 0)
                times.push_back(event.time());
        }
        return flaggedRows(input, sensor, times);
    };
    // Both sets of flags are taken before the erasure below, since rowsOf reads course.events; the
    // other way round an erased event could no longer flag its rows.
    course.turnDue = rowsOf({TURN_DUE_ID});
    course.outOfCompliance =
        isRevision2 ? rowsOf({TURN_DUE_ID, TURN_DUE_ACKNOWLEDGE_ID, RESTRICTED_ZONES_VIOLATED_ID})
                    : rowsOf({TURN_DUE_ID, BODY_ANGLE_VIOLATED_LEFT_ID, BODY_ANGLE_VIOLATED_SUPINE_ID,
                              BODY_ANGLE_VIOLATED_RIGHT_ID});
    std::erase_if(course.events,
                  [&course](const Event &event) { return !course.shows(event, course.input.window.range); });
    return course;
}

// How long there was no angle though a device recorded, but for what the user cut out.
qint64 sensorOffTimeMs(const SensorCourse &course, const SampleRuns &samples, TimeRange span)
{
    // Gaps between the known times are counted in whole periods. With a period of 2000 ms, a span
    // of 0 to 20 000 and known times of 0 to 8000 and 12 000 to 15 000, the gaps of 4000 and 5000
    // give 2 + 2 periods, so 8000 ms.
    const qint64 periodMs = course.input.periodMs();
    std::vector<TimeRange> known = course.hidden;
    for (const std::span<const Sample> run : samples)
        known.push_back({run.front().ms, run.back().ms + periodMs});
    std::ranges::sort(known, {}, &TimeRange::startMs);
    // An empty range at the end of the span closes the last gap. It may follow ranges that start
    // later, as the loop clips each start to the span and takes a negative gap as 0.
    known.push_back({span.endMs, span.endMs});

    qint64 periods = 0;
    qint64 knownUntilMs = span.startMs;
    for (const auto &[startMs, endMs] : known) {
        periods += std::max<qint64>(0, std::min(startMs, span.endMs) - knownUntilMs) / periodMs;
        knownUntilMs = std::max(knownUntilMs, endMs);
    }
    return periods * periodMs;
}

// A change of its status lets a fall go on as another event.
int countFalls(const SensorCourse &course, TimeRange times)
{
    // Goes through the events of the whole course, so that a fall is known to go on even if its
    // earlier part does not show in `times`. It counts at its first event that shows: two
    // adjoining events with different status make 1 fall, two with the same status make 2.
    int falls = 0;
    bool isCounted = false;
    const Event *previous = nullptr;
    for (const Event &event : course.events) {
        if (event.kind.value != FALL_DETECTED_ID)
            continue;
        const bool goesOn = previous && event.timeMs <= previous->time().endMs + SAMPLE_PERIOD_MS &&
                            event.statusEnum != previous->statusEnum;
        const bool isKnown = goesOn && isCounted;
        isCounted = isKnown || course.shows(event, times);
        falls += isCounted && !isKnown;
        previous = &event;
    }
    return falls;
}

std::vector<Position> violatedSides(const Event &event)
{
    switch (event.kind.value) {
    case BODY_ANGLE_VIOLATED_LEFT_ID:
        return {Position::LEFT};
    case BODY_ANGLE_VIOLATED_SUPINE_ID:
        return {Position::SUPINE};
    case BODY_ANGLE_VIOLATED_RIGHT_ID:
        return {Position::RIGHT};
    case RESTRICTED_ZONES_VIOLATED_ID:
        return event.eventPayloadData ? event.eventPayloadData->violatedPositions() : std::vector<Position>();
    default:
        return {};
    }
}

void addEvents(PositionReport &report, const SensorCourse &course)
{
    const TimeRange span = report.trendSection.span;
    const TimeRange times = timesOf(span, course.input);
    DueTurns &turns = report.dueTurns;
    qint64 turnsMs = 0;
    for (const Event &event : course.events) {
        if (!course.shows(event, times))
            continue;
        // This time is clipped to the span and leaves out hidden times, but the length of a due
        // turn further down is not: a turn of 40 minutes with 10 in this slice adds 40 to the
        // average and is over a threshold of 30.
        const qint64 timeMs = timeWithin(event.time(), span, course.hidden);
        if (event.kind.value == SENSOR_STANDBY_ID)
            report.summary.sensorStandbyTimeMs += timeMs;
        for (const Position side : violatedSides(event)) {
            ++report.angleViolations[side].numEvents;
            report.angleViolations[side].timeMs += timeMs;
        }
        if (event.kind.value != TURN_DUE_ID && event.kind.value != TURN_DUE_ACKNOWLEDGE_ID)
            continue;
        report.turnDueEventTimes.push_back(event.timeMs);
        turnsMs += event.durationMs();
        if (event.durationMs() <= turns.eventThresholdMinutes * MS_PER_MINUTE)
            ++turns.numEventsLessThanEqualThreshold;
        else
            turns.greaterThanThresholdEventTimes.push_back(event.timeMs);
    }
    if (const auto numTurns = static_cast<qint64>(report.turnDueEventTimes.size()); numTurns > 0) {
        turns.averageLengthMs = turnsMs / numTurns;
        turns.eventIndex = eventsPerHour(numTurns, report.summary.validDataTimeMs);
    }
    report.summary.numFallEvents = countFalls(course, times);
}

// A sample extends the last stay if it comes no later than one period after the sample before it,
// even from another run. After a longer gap a new stay begins, though the side may be the same.
std::vector<PositionStay> unbrokenPositions(const SensorCourse &course, const SampleRuns &samples)
{
    const qint64 periodMs = course.input.periodMs();
    std::vector<PositionStay> stays;
    for (const std::span<const Sample> run : samples) {
        for (const auto &[ms, angle] : run) {
            const Position side = sideOf(angle, course.sensor.settingAt(ms));
            // With a period of 2000 ms, left at 0, 2000 and 4000 and right at 6000, all while a
            // turn is due, the left stay lasts 6000 ms but collects 8000 over the limit, as the
            // sample at 6000 still counts for it. addPositions cuts that back to 6000.
            const qint64 dueMs = course.turnDue.contains(ms) ? periodMs : 0;
            const bool isUnbroken = !stays.empty() && ms <= stays.back().endMs;
            if (isUnbroken) // also with the sample that ends the former position
                stays.back().timeOverLimitMs += dueMs;
            if (!isUnbroken || stays.back().position != side)
                stays.push_back({side, ms, ms, isUnbroken ? 0 : dueMs});
            stays.back().endMs = ms + periodMs;
        }
    }
    return stays;
}

void addPositions(PositionReport &report, const SensorCourse &course)
{
    const SampleRuns &angles = report.trendSection.samples;
    const SideTotals totals = sideTotals(course.sensor, angles, course.input.periodMs());
    report.sideTimesMs = {totals.left.totalMs.value_or(0), totals.supine.totalMs.value_or(0),
                          totals.right.totalMs.value_or(0)};
    for (PositionStay &stay : unbrokenPositions(course, angles)) {
        stay.endMs = std::min(stay.endMs, report.trendSection.span.endMs);
        stay.timeOverLimitMs = std::min(stay.timeOverLimitMs, stay.durationMs());
        // A stay has to last longer than the threshold: with 10 s, one of exactly 10 000 ms is
        // skipped. Without a threshold only stays of no length are.
        if (stay.durationMs() <= report.positionDurationThresholdSec.value_or(0) * qint64(1000))
            continue;
        // Compares with the last stay that was kept, so left, a skipped right and left again are
        // no turn, although left is then listed twice.
        if (!report.positionStays.empty() && report.positionStays.back().position != stay.position)
            ++report.summary.totalTurns;
        report.positionStays.push_back(stay);
        if (stay.timeOverLimitMs >= report.positionOutOfComplianceTargetMinutes * MS_PER_MINUTE)
            report.positionsOverTarget.push_back(stay);
    }
}

// `usual` stands in only if the configuration lacks the rule. Whether the rule is enabled plays no
// part here, unlike for the shortest position in reportOf.
int triggerValue(const ReportConfiguration &configuration, const char *ruleId, int usual)
{
    const EventRule *rule = configuration.findRule(QLatin1String(ruleId));
    return rule ? rule->timeLimit.triggerValue : usual;
}

PositionReport reportOf(const SensorCourse &course, const ReportConfiguration &configuration,
                        TimeInterval interval, TimeRange span, SampleRuns samples)
{
    // The statistics have to be taken before the samples are moved into the report.
    const ParamStats stats{statsOf(samples), ParamDisplay(course.sensor)};
    PositionReport report{.sensor = {course.input.trend, &course.sensor},
                          .trendSection = {stats, std::move(samples), span},
                          .timeInterval = interval,
                          .positionOutOfComplianceTargetMinutes =
                              triggerValue(configuration, EventRuleIds::POSITION_OUT_OF_COMPLIANCE, 15)};
    const EventRule *shortest = configuration.findRule(QLatin1String(EventRuleIds::POSITION_DURATION));
    if (shortest && shortest->enabled)
        report.positionDurationThresholdSec = shortest->timeLimit.triggerValue;
    report.dueTurns.eventThresholdMinutes = triggerValue(configuration, EventRuleIds::TURN_DUE, 30);

    const SampleRuns &angles = report.trendSection.samples;
    PositionSummary &summary = report.summary;
    const qint64 periodMs = course.input.periodMs();
    summary.validDataTimeMs = timeOf(angles, periodMs);
    summary.inComplianceTimeMs = timeOf(without(angles, course.outOfCompliance), periodMs);
    summary.sensorOffTimeMs = sensorOffTimeMs(course, angles, span);
    addEvents(report, course);
    addPositions(report, course);
    return report;
}

} // namespace

double PositionSummary::inComplianceTimePercent() const
{
    // Without valid time this would be 0 / 0, which is NaN; positionReports makes no report of a
    // slice without samples.
    return 100.0 * static_cast<double>(inComplianceTimeMs) / static_cast<double>(validDataTimeMs);
}

double PositionSummary::turnsPerHour() const
{
    return eventsPerHour(totalTurns, validDataTimeMs);
}

std::vector<PositionReport> positionReports(const ReportInput &input,
                                            const ReportConfiguration &configuration)
{
    // The cast gives null both for an absent parameter and for one of another type, and either way
    // there are no reports.
    const auto *sensor =
        dynamic_cast<const PositionParameter *>(input.findParam(CHANNEL_ORVANE_ID, OrvaneConstants::ARF_ID));
    if (!sensor)
        return {};

    const TimeInterval interval = configuration.timeIntervals.empty() ? TimeInterval::FULL_DURATION
                                                                      : *configuration.timeIntervals.begin();
    const SensorCourse course = sensorCourse(input, *sensor);
    std::vector<PositionReport> reports;
    for (const TimeRange &slice : slicesOf(input.header.span, interval)) {
        SampleRuns samples = samplesIn(slice, course.samples, input);
        if (!samples.empty())
            reports.push_back(reportOf(course, configuration, interval, slice, std::move(samples)));
    }
    return reports;
}
