// A parameter over the span of a report, as all its figures see it: a row for each sampling period, which is
// a valid sample or not. What lies between two runs of samples, a pause perhaps of years, takes no room.
#pragma once

#include "reports/computation/ReportInput.h"
#include "reports/configuration/ReportConfiguration.h"

struct ReportSeries {
    const Parameter *param = nullptr; // null: the trend has no such parameter
    SampleRuns runs{};                // of valid values alone, one sampling period apart

    bool isEmpty() const { return runs.empty(); }
};
ReportSeries reportSeries(const ReportInput &input, int channelId, int paramId);

// How long there were valid values. Pauses, cuts and times without a sensor do not count.
qint64 timeOf(const SampleRuns &runs, qint64 periodMs);
// How long the values were within the limit.
qint64 timeWhere(const Limit &limit, const SampleRuns &runs, qint64 periodMs);
// The samples from one time to another, both included, in ms.
SampleRuns within(const SampleRuns &runs, TimeRange range);

// The pieces in which a report looks at a session, one after the other; the last may be shorter.
std::vector<TimeRange> slicesOf(TimeRange session, TimeInterval interval);
// What lies on the border between two slices belongs to the later one. There may be something at the very end
// of a crop, which belongs to the last.
TimeRange timesOf(TimeRange slice, const ReportInput &input);
SampleRuns samplesIn(TimeRange slice, const SampleRuns &runs, const ReportInput &input);

// When no device recorded, and what the user cut out of a channel: each from its start to before its end,
// ascending and apart.
std::vector<TimeRange> hiddenTimes(const ReportInput &input, int channelId);
// How much of a time lies in the span, without what is hidden.
qint64 timeWithin(TimeRange time, TimeRange span, const std::vector<TimeRange> &hidden);

// Rows that events mark. Also rows without a valid sample: a sensor that is off measures none.
struct FlaggedRows {
    std::vector<TimeRange> ranges{}; // from the first row to the last, ascending and apart

    bool contains(qint64 ms) const { return touches({ms, ms}); }
    bool touches(TimeRange range) const;
    qint64 timeMs(qint64 periodMs) const; // each row stands for one period
};

// Each stretch of time marks all rows of the window that it reaches, moved onto the rows of the parameter.
FlaggedRows flaggedRows(const ReportInput &input, const Parameter &param,
                        const std::vector<TimeRange> &times);
// So do the parameter's events of some kinds, but for what was cut out.
FlaggedRows flaggedRows(const ReportInput &input, int channelId, const Parameter &param,
                        const EventKinds &kinds);

// Samples under these say nothing about the patient: low confidence and invalid.
const EventKinds &artifactKinds();

// The valid samples that are not flagged.
SampleRuns without(const SampleRuns &runs, const FlaggedRows &flagged);
