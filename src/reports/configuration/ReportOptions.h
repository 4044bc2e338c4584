// What people may choose of a report and have chosen: a stored configuration while a screen shows and edits
// it.
#pragma once

#include "model/DeclaredEvents.h"
#include "reports/configuration/ReportConfiguration.h"
#include "reports/configuration/RuleOptions.h"

#include <optional>

template <class Set> struct Choices {
    std::vector<typename Set::value_type> selectable; // in the order in which screens list them
    Set selected;
};

struct ReportOptions {
    int channelId = 0;
    ReportTypeEnum reportType{};
    bool enabled = false;
    bool isForceDisabled = false; // the trend lacks events without which the report says nothing

    // Absent: the report leaves no such choice.
    std::optional<Choices<std::set<ReportDisplayTypeEnum>>> displayTypes{};
    std::optional<Choices<std::set<int>>> paramIds{}; // none selectable: all of the channel are
    std::optional<Choices<EventKinds>> eventKinds{};
    EventKinds disabledEventKinds{}; // selectable ones that the trend does not support
    std::optional<Choices<std::set<TimeInterval>>> timeIntervals{};
    std::map<int, std::set<int>> sensors{}; // the chosen sensors of each pod of regional oximetry
    RuleOptions rules{};

    // Nothing: the channel has no such report.
    static std::optional<ReportOptions> fromConfig(const ReportConfiguration &configuration);
    void correctInputs() { correctRules(rules); }
    ReportConfiguration toConfig() const;
};

// Whatever is asked of a channel with one report alone, that is the answer. Nothing: the channel has no such
// report.
std::optional<ReportTypeEnum> reportOfChannel(int channelId, ReportTypeEnum asked);

// The parameter by which a channel tells how fast the patient breathes; a handheld has another one than a
// monitor.
int respirationRateOf(int channelId, TrendProtocol protocol);

// All reports of a set that there are, in its order, for a trend that declares these events.
std::vector<ReportOptions> toReportOptions(const ReportConfigurationSet &set, const DeclaredEvents &events);
// Brings what people entered into its range on the way.
ReportConfigurationSet toReportConfigurations(std::vector<ReportOptions> &reports);
