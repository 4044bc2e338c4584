// What the panel of a report lets people choose: groups of boxes, each of which reads and changes the
// report's options.
#pragma once

#include "reports/preview/ReportOffer.h"

#include <functional>

namespace OptionSection {
Q_NAMESPACE
enum class Enum {
    Display,
    Parameters,
    Events,
    Sensors,
    Intervals,
    Rules, // within sentences
    DesatTables,
    ReportTime,
    Trends,
    Histograms,
    Tables,
    Filter,
    Durations
};
Q_ENUM_NS(Enum)
} // namespace OptionSection
using OptionSectionEnum = OptionSection::Enum;
template <> struct LabelledEnum<OptionSectionEnum> {
    using enum OptionSection::Enum;
    static constexpr LabelledRow<OptionSectionEnum> rows[] = {
        {Display, "Display:"},
        {Parameters, "Included Parameters:"},
        {Events, "Included Events:"},
        {Sensors, "Sensors:"},
        {Intervals, "Intervals:"},
        {Rules, ""},
        {DesatTables, "Desat Tables:"},
        {ReportTime, "Report time:"},
        {Trends, "Trends:"},
        {Histograms, "Histograms:"},
        {Tables, "Table:"},
        {Filter, "Filter:"},
        {Durations, ""},
    };
};

struct Option {
    QString text;
    std::function<bool(const ReportOptions &)> isTicked;
    std::function<void(ReportOptions &, bool)> tick;
    QString hint{}; // goes on after the text
    bool canBeTicked = true;
};

struct OptionGroup {
    OptionSectionEnum section;
    QString title;
    std::vector<Option> options;
};

// In the order in which they stand on the panel.
std::vector<OptionGroup> optionGroups(const ReportOptions &report, const ReportOffer &offer);
