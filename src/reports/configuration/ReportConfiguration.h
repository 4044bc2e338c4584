// What the user chose for each report of each channel. The library keeps all of it as one set.
#pragma once

#include "foundation/LabelledEnum.h"
#include "reports/configuration/EventRules.h"
#include "trend/catalogue/EventKinds.h"

#include <chrono>
#include <map>
#include <set>
#include <span>
#include <vector>

// The numbers are stored.
enum class ReportTypeEnum {
    COMPREHENSIVE = 0,
    OXIMETRY = 1,
    DESATURATIONS = 2,
    PERCENTTIMES = 3,
    ACTUALTIMES = 4,
    EVENTS = 5,
    RESPIRATORYEVENTS = 6,
    NIBPANDTEMP = 7,
    EWS = 8,
    SUMMARY = 9,
    TIMEINTERVAL = 10,
    SPOTCHECK = 11,
    TEMPERATURE = 12,
    POSITION = 13,
    NIBP = 14,
    ECGSUMMARY = 15
};
template <> struct LabelledEnum<ReportTypeEnum> {
    using enum ReportTypeEnum;
    static constexpr LabelledRow<ReportTypeEnum> rows[] = {
        {COMPREHENSIVE, "Comprehensive"},
        {OXIMETRY, "Oximetry"},
        {DESATURATIONS, "Desaturations"},
        {PERCENTTIMES, "% times"},
        {ACTUALTIMES, "Actual times"},
        {EVENTS, "Events"},
        {RESPIRATORYEVENTS, "Respiratory (Wendo) events"},
        {NIBPANDTEMP, "NIBP & Temperature Report"},
        {EWS, "EWS Report"},
        {SUMMARY, "Summary Report"},
        {TIMEINTERVAL, "Trends Report"},
        {SPOTCHECK, "Spot Check Report"},
        {TEMPERATURE, "Temperature Report"},
        {POSITION, "Position Report"},
        {NIBP, "NIBP Report"},
        {ECGSUMMARY, "ECG Summary Report"},
    };
};

// Sections and options of a report. The numbers are stored.
enum class ReportDisplayTypeEnum {
    Trend = 0,
    NumbersOnly = 1,
    Table = 2,
    Histogram = 3,
    TrendsAndNumbers = 4,
    BaselineTable = 5,
    DesatStatsTables = 6,
    DesatEventDurationTables = 7,
    IncludeArtifactEvents = 8, // in the statistics of oximetry and desaturations
    Histogram_ActualTime = 9,
    Histogram_PercentTime = 10,
    Orvane_PositionTable = 11,
    Orvane_OutOfComplianceTable = 12
};

// How long the pieces are in which a report looks at a session, longest first.
enum class TimeInterval {
    FULL_DURATION, // the whole session
    TWENTY_FOUR_HOURS,
    TWELVE_HOURS,
    TEN_HOURS,
    EIGHT_HOURS,
    SIX_HOURS,
    TWO_HOURS,
    ONE_HOUR,
    THIRTY_MINUTES,
    TEN_MINUTES,
    ONE_MINUTE
};
template <> struct LabelledEnum<TimeInterval> {
    using enum TimeInterval;
    static constexpr LabelledRow<TimeInterval> rows[] = {
        {FULL_DURATION, "Full Duration"},
        {TWENTY_FOUR_HOURS, "24hr"},
        {TWELVE_HOURS, "12hr"},
        {TEN_HOURS, "10hr"},
        {EIGHT_HOURS, "8hr"},
        {SIX_HOURS, "6hr"},
        {TWO_HOURS, "2hr"},
        {ONE_HOUR, "1hr"},
        {THIRTY_MINUTES, "30min"},
        {TEN_MINUTES, "10min"},
        {ONE_MINUTE, "1min"},
    };
};
std::chrono::minutes lengthOf(TimeInterval interval); // 0 for the whole session

// Those of them that suit a session: none longer than it, and of none more than ten, unless only the upper
// bound counts.
std::vector<TimeInterval> getAvailableTimeIntervals(std::span<const TimeInterval> intervals,
                                                    std::chrono::milliseconds session,
                                                    bool onlyUpperBound = false);

// Kinds of event compare by number.
struct EarlierKind {
    bool operator()(const EventKind &a, const EventKind &b) const { return a.value < b.value; }
};
using EventKinds = std::set<EventKind, EarlierKind>;
EventKinds eventKinds(EventFamily family, std::initializer_list<EventMember> members);

struct ReportConfiguration {
    int channelId = 0;
    ReportTypeEnum reportType{};
    bool enabled = false;
    std::set<ReportDisplayTypeEnum> displayTypes{};
    std::set<int> paramIds{};
    std::map<int, std::set<int>> sensors{}; // the chosen sensors of each pod of regional oximetry
    EventKinds eventKinds{};
    std::vector<EventRule> eventRules{};
    std::set<TimeInterval> timeIntervals{};
    EventKinds disabledEventKinds{}; // which the trend does not support

    bool shows(ReportDisplayTypeEnum displayType) const { return displayTypes.contains(displayType); }
    EventKinds selectedEventKinds() const;              // without the disabled ones
    const EventRule *findRule(const QString &id) const; // null: there is none

    // Of the user's choices: disabledEventKinds follow from the trend.
    friend bool operator==(const ReportConfiguration &a, const ReportConfiguration &b);
};

struct ReportConfigurationSet {
    static constexpr int CURRENT_SCHEMA_VERSION = 23;

    int schemaVersion = CURRENT_SCHEMA_VERSION;
    std::vector<ReportConfiguration> configurations{}; // in the order in which screens list them

    // Null: there is none.
    const ReportConfiguration *find(int channelId, ReportTypeEnum reportType) const;
    ReportConfiguration *find(int channelId, ReportTypeEnum reportType);
};

// How the spot checks of a report share its pages. Not stored.
enum class Grouping {
    TOGETHER = 0,
    SEPARATE = 1 // a new page for each kind
};
