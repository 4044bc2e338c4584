/*
 * Turns a report's options and a ReportOffer into the groups of boxes on its panel. optionGroups
 * asks sectionsOf which sections the report type has, optionsOf sends each section to the function
 * that builds its boxes, and a section without boxes is dropped. An Option holds closures instead
 * of state: isTicked reads the ReportOptions passed to it, and tick changes them. Which boxes
 * exist, their texts and canBeTicked are settled when they are built, from the report given then.
 */
#include "reports/preview/OptionGroups.h"

#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>

using namespace ChannelConstants;
using enum ReportTypeEnum;
using Part = ReportDisplayTypeEnum;
using Section = OptionSectionEnum;
using Params = std::set<int>;

namespace {

// All values together are one choice.
template <class Set>
Option optionOf(const QString &text, std::optional<Choices<Set>> ReportOptions::*choices, const Set &values)
{
    // The member pointer lets one function serve parameters, display types, event kinds and
    // intervals. The closures dereference the optional without a test, so build such an option
    // only where the report has these choices. A set selected in part shows as unticked: with
    // values {1, 2, 3} and {1, 3} selected, isTicked is false, ticking inserts 2, and unticking
    // removes all three.
    return {.text = text,
            .isTicked =
                [=](const ReportOptions &report) {
                    const Set &selected = (report.*choices)->selected;
                    return std::ranges::all_of(
                        values, [&selected](const auto &value) { return selected.contains(value); });
                },
            .tick =
                [=](ReportOptions &report, bool on) {
                    for (const auto &value : values) {
                        if (on)
                            (report.*choices)->selected.insert(value);
                        else
                            (report.*choices)->selected.erase(value);
                    }
                }};
}

Option paramOption(const QString &text, const Params &paramIds)
{
    return optionOf(text, &ReportOptions::paramIds, paramIds);
}

// A part of the rules that is on or off.
template <class Form> Option ruleOption(const QString &text, bool Form::*rule)
{
    // std::get throws std::bad_variant_access if the rules hold another form, so Form has to fit
    // the report's type.
    return {.text = text,
            .isTicked = [=](const ReportOptions &report) { return std::get<Form>(report.rules).*rule; },
            .tick = [=](ReportOptions &report, bool on) { std::get<Form>(report.rules).*rule = on; }};
}

// One of two rules.
template <class Form> Option alternative(const QString &text, bool Form::*rule, bool Form::*other)
{
    // Keeps isTicked from ruleOption and replaces tick. The new one ignores its bool: this rule
    // ends up on and the other off, so a click on the chosen one cannot leave both off.
    Option option = ruleOption(text, rule);
    option.tick = [=](ReportOptions &report, bool) {
        std::get<Form>(report.rules).*rule = true;
        std::get<Form>(report.rules).*other = false;
    };
    return option;
}

// A row gives the text, hint and section of a display type. displayOptions takes the first row
// that fits, so rows bound to one report must stand above the general row of the same type.
// Part::Table reads "Hourly Summary" for ECGSUMMARY, but "Table" for a report with no row of its
// own; with the general row first, the special texts would not be reached.
struct DisplayText {
    ReportDisplayTypeEnum displayType;
    const char *text;
    const char *hint = "";
    Section section = Section::Display;
    std::optional<ReportTypeEnum> only{}; // else of every report
};
// clang-format off
constexpr DisplayText DISPLAY_TEXTS[] = {
    {Part::Table,                       "Hourly Summary",                     "", Section::Tables,  ECGSUMMARY},
    {Part::Table,                       "Minutes in range table",             "", Section::Display, SUMMARY},
    {Part::Histogram,                   "Minutes in range histogram",         "", Section::Display, SUMMARY},
    {Part::Trend,                       "Time in position trend",             "", Section::Trends,  POSITION},
    {Part::Histogram_ActualTime,        "Total time",                         "", Section::Histograms},
    {Part::Histogram_PercentTime,       "% time",                             "", Section::Histograms},
    {Part::Orvane_PositionTable,        "Time in position table",             "", Section::Tables},
    {Part::Orvane_OutOfComplianceTable, "Time in position out of Compliance", "", Section::Tables},
    {Part::Trend,                       "Trend"},
    {Part::Table,                       "Table"},
    {Part::Histogram,                   "Histogram"},
    {Part::TrendsAndNumbers,            "Show trend graph"},
    {Part::BaselineTable,               "Baseline table"},
    {Part::DesatStatsTables,            "Statistics Tables",
     "(Events in Range, Time Below Range, Data Quality)", Section::DesatTables},
    {Part::DesatEventDurationTables,    "Event Duration Tables",
     "(Ranges, Longer-than Times)", Section::DesatTables},
    {Part::IncludeArtifactEvents,       "Include Artifacts"},
};
// clang-format on

std::vector<Option> displayOptions(const ReportOptions &report, Section section)
{
    std::vector<Option> options;
    if (!report.displayTypes)
        return options;
    for (const ReportDisplayTypeEnum displayType : report.displayTypes->selectable) {
        const auto text = std::ranges::find_if(DISPLAY_TEXTS, [&](const DisplayText &row) {
            return row.displayType == displayType &&
                   row.only.value_or(report.reportType) == report.reportType;
        });
        // The section is tested after the search, so that a type has one section per report: for
        // POSITION, Trend belongs to Section::Trends and does not fall back to the general row
        // under Display. A type without a row gets no box.
        if (text == std::end(DISPLAY_TEXTS) || text->section != section)
            continue;
        Option option = optionOf(QString::fromUtf8(text->text), &ReportOptions::displayTypes, {displayType});
        option.hint = QString::fromUtf8(text->hint);
        options.push_back(std::move(option));
    }
    return options;
}

// What depends on the rSO₂ comes and goes with it.
std::vector<Option> regOxParams(const ReportOffer &offer)
{
    const auto idsOf = [](RegOxKind kind) {
        Params ids;
        for (const RegOxSensorSpec &sensor : RegOxConstants::SENSORS)
            ids.insert(regOxParamId(kind, sensor.number));
        return ids;
    };
    // Built from every sensor in SENSORS and not from the offer, so the coupling below reaches the
    // ids of all of them at once.
    const Params rso2 = idsOf(RegOxKind::RSO2);
    Params dependent = idsOf(RegOxKind::RSO2_BASELINE_DELTA);
    dependent.merge(idsOf(RegOxKind::SPO2_RSO2_DELTA));

    std::vector<Option> options;
    std::set<QString> labels;
    for (const Parameter *param : offer.params) {
        const QString &label = param->dataLabel;
        // One box stands for all ids that the label yields. Parameters that share a label
        // therefore give one box: the first makes it, and the rest are skipped because insert
        // reports a duplicate.
        const std::vector<int> ids = getParamIdsFromLabel(label);
        if (ids.empty() || !labels.insert(label).second)
            continue;
        Option option = paramOption(label, {ids.begin(), ids.end()});
        // The first id decides for the whole label, which relies on the ids of one label being of
        // one kind.
        const bool isRso2 = rso2.contains(ids.front());
        if (isRso2 || dependent.contains(ids.front())) {
            // tickAlone is copied before the assignment, so it still changes this label's ids
            // alone; the coupling follows. Ticking a delta also selects every rSO₂ id, and
            // unticking rSO₂ removes every delta. The opposite directions add nothing: rSO₂ can be
            // ticked without a delta, and unticking a delta leaves rSO₂ selected. The sets are
            // captured by copy, since the local ones end with this call.
            option.tick = [=, tickAlone = option.tick](ReportOptions &report, bool on) {
                tickAlone(report, on);
                if (on && !isRso2)
                    report.paramIds->selected.insert(rso2.begin(), rso2.end());
                if (!on && isRso2)
                    std::erase_if(report.paramIds->selected,
                                  [&dependent](int paramId) { return dependent.contains(paramId); });
            };
        }
        options.push_back(std::move(option));
    }
    return options;
}

// Values that people read together are chosen together.
std::vector<Option> groupedParams(const ReportOptions &report, const ReportOffer &offer)
{
    std::vector<Option> options;
    Params grouped;
    const auto group = [&](const char *label, const Params &paramIds) {
        // A group needs all its members measured. Otherwise nothing enters grouped, and the loop
        // at the end gives each member that it finds in paramsOf a box of its own: without MAP_ID,
        // SYS_ID and DIA_ID stand singly.
        if (std::ranges::all_of(paramIds, [&offer](int paramId) { return offer.measures(paramId); })) {
            options.push_back(paramOption(QString::fromUtf8(label), paramIds));
            grouped.insert(paramIds.begin(), paramIds.end());
        }
    };
    if (report.reportType == TIMEINTERVAL) {
        for (const auto &[lowerId, higherId, label] : CapnographyConstants::CAPNO_GROUP_LIST) {
            if (higherId)
                group(label, {lowerId, *higherId});
        }
    } else if (report.reportType == NIBP || report.reportType == NIBPANDTEMP) {
        const Params pressures{NiBPConstants::SYS_ID, NiBPConstants::DIA_ID, NiBPConstants::MAP_ID};
        group("NIBP", pressures);
    }
    for (const Parameter *param : offer.paramsOf(report)) {
        if (!grouped.contains(param->id))
            options.push_back(paramOption(param->dataLabel, {param->id}));
    }
    return options;
}

std::vector<Option> paramOptions(const ReportOptions &report, const ReportOffer &offer)
{
    if (!report.paramIds)
        return {};
    if (report.channelId == CHANNEL_REGOX_ID)
        return regOxParams(offer);
    std::vector<Option> options = groupedParams(report, offer);
    for (Option &option : options)
        option.canBeTicked = report.reportType != OXIMETRY; // always tells both
    return options;
}

std::vector<Option> sensorOptions(const ReportOffer &offer)
{
    struct Place {
        int sensor;
        int pod;
        QString label;
    };
    std::vector<Place> places;
    for (const RegOxPod &pod : offer.channel->pods) {
        for (const RegOxSensor &sensor : pod.sensors)
            places.push_back(
                {sensor.id, pod.id, QStringLiteral("%1 - %2").arg(pod.dataLabel, sensor.dataLabel)});
    }
    // Sensor first, then pod, so equal sensor ids of different pods stand together. Pods 1 and 2
    // with sensors 1 and 2 each give, as sensor and pod, (1, 1), (1, 2), (2, 1), (2, 2).
    std::ranges::sort(places, {}, [](const Place &place) { return std::pair(place.sensor, place.pod); });

    std::vector<Option> options;
    options.reserve(places.size());
    for (const auto &[sensor, pod, label] : places) {
        options.push_back({.text = label,
                           .isTicked =
                               [sensor = sensor, pod = pod](const ReportOptions &report) {
                                   const auto chosen = report.sensors.find(pod);
                                   return chosen != report.sensors.end() && chosen->second.contains(sensor);
                               },
                           .tick =
                               [sensor = sensor, pod = pod](ReportOptions &report, bool on) {
                                   // Unticking the last sensor leaves the pod with an empty set,
                                   // which isTicked reads the same as no entry.
                                   if (on)
                                       report.sensors[pod].insert(sensor);
                                   else
                                       report.sensors[pod].erase(sensor);
                               }});
    }
    return options;
}

std::vector<Option> eventOptions(const ReportOptions &report)
{
    std::vector<Option> options;
    // ECGSUMMARY has its one event box, Asystole, among the tables; tableOptions adds it.
    if (!report.eventKinds || report.reportType == ECGSUMMARY)
        return options;
    for (const EventKind &kind : report.eventKinds->selectable) {
        Option option = optionOf(kind.label, &ReportOptions::eventKinds, EventKinds{kind});
        // A disabled kind keeps its box but shows as unticked even if it is still among the
        // selected; the selection itself is not changed here.
        if (report.disabledEventKinds.contains(kind)) {
            option.canBeTicked = false;
            option.isTicked = [](const ReportOptions &) { return false; };
        }
        options.push_back(std::move(option));
    }
    return options;
}

std::vector<Option> intervalOptions(const ReportOptions &report, const ReportOffer &offer)
{
    std::vector<Option> options;
    for (const TimeInterval interval : offer.intervalsOf(report)) {
        const bool isWholeSession = interval == TimeInterval::FULL_DURATION && report.reportType == POSITION;
        Option option =
            optionOf(isWholeSession ? QStringLiteral("One report for full duration") : label(interval),
                     &ReportOptions::timeIntervals, {interval});
        // For POSITION a tick replaces the whole selection and ignores the bool, so the chosen
        // interval cannot be unticked. Other reports keep the tick of optionOf and may have
        // several intervals.
        if (report.reportType == POSITION)
            option.tick = [interval](ReportOptions &changed, bool) {
                changed.timeIntervals->selected = {interval};
            };
        options.push_back(std::move(option));
    }
    return options;
}

std::vector<Option> ruleOptions(const ReportOptions &report)
{
    // The first two report types offer a pair of which a tick leaves one on. The two respiration
    // rules are independent: both or neither may be on.
    switch (report.reportType) {
    case OXIMETRY: {
        constexpr auto DROP = &OximetryOptions::desatDropEventEnabled;
        constexpr auto EITHER = &OximetryOptions::desatComboEventEnabled;
        return {alternative(QStringLiteral("A drop in SpO₂"), DROP, EITHER),
                alternative(QStringLiteral("A drop in SpO₂ or a low SpO₂"), EITHER, DROP)};
    }
    case DESATURATIONS: {
        constexpr auto LOW = &DesaturationOptions::instantEventEnabled;
        constexpr auto EITHER = &DesaturationOptions::movingAvgEventEnabled;
        return {alternative(QStringLiteral("A low SpO₂"), LOW, EITHER),
                alternative(QStringLiteral("A drop in SpO₂ or a low SpO₂"), EITHER, LOW)};
    }
    case RESPIRATORYEVENTS:
        return {ruleOption(QStringLiteral("A low respiration rate"),
                           &RespiratoryOptions::instantDropEventEnabled),
                ruleOption(QStringLiteral("A high respiration rate"),
                           &RespiratoryOptions::instantRiseEventEnabled)};
    default:
        return {};
    }
}

std::vector<Option> tableOptions(const ReportOptions &report)
{
    std::vector<Option> options = displayOptions(report, Section::Tables);
    if (report.reportType == ECGSUMMARY) {
        // This box changes the report's eventKinds although it stands among the tables, in front
        // of those from displayOptions.
        const EventKind asystole = eventKind(EventFamily::EcgHR, EventMember::ASYSTOLE);
        options.insert(options.begin(), optionOf(QStringLiteral("Asystole"), &ReportOptions::eventKinds,
                                                 EventKinds{asystole}));
    }
    return options;
}

std::vector<Option> durationOptions()
{
    std::vector<Option> options;
    // A tick stores its seconds over the old value, whatever the bool, so choosing one duration
    // unticks the others. A stored value that matches no entry leaves them all unticked.
    for (const auto &[label, seconds] : POSITION_DURATIONS) {
        options.push_back(
            {.text = QString::fromUtf8(label),
             .isTicked =
                 [seconds = seconds](const ReportOptions &report) {
                     return std::get<PositionOptions>(report.rules).positionDurationThresholdSec == seconds;
                 },
             .tick =
                 [seconds = seconds](ReportOptions &report, bool) {
                     std::get<PositionOptions>(report.rules).positionDurationThresholdSec = seconds;
                 }});
    }
    return options;
}

std::vector<Option> optionsOf(Section section, const ReportOptions &report, const ReportOffer &offer)
{
    // Intervals and ReportTime share one builder and differ in their titles. The default serves
    // Display, DesatTables, Trends and Histograms, which displayOptions tells apart by the section
    // in DISPLAY_TEXTS.
    switch (section) {
    case Section::Parameters:
        return paramOptions(report, offer);
    case Section::Events:
        return eventOptions(report);
    case Section::Sensors:
        return sensorOptions(offer);
    case Section::Intervals:
    case Section::ReportTime:
        return intervalOptions(report, offer);
    case Section::Rules:
        return ruleOptions(report);
    case Section::Tables:
        return tableOptions(report);
    case Section::Filter:
        return {ruleOption(QStringLiteral("Exclude turns lasting ≤"),
                           &PositionOptions::positionDurationThresholdSecEnabled)};
    case Section::Durations:
        return durationOptions();
    default:
        return displayOptions(report, section);
    }
}

// From top to bottom. One that offers nothing is left out.
std::vector<Section> sectionsOf(ReportTypeEnum reportType)
{
    using enum OptionSection::Enum;
    // A section left out here hides its boxes even if the report has the choices: EVENTS lists no
    // Display, so its display types would not be offered. SPOTCHECK has no sections, and
    // optionGroups returns nothing for it.
    switch (reportType) {
    case OXIMETRY:
        return {Parameters, Display, Rules, DesatTables};
    case DESATURATIONS:
        return {Rules, Display};
    case PERCENTTIMES:
    case ACTUALTIMES:
        return {Display, Sensors, Parameters};
    case EVENTS:
        return {Sensors, Events};
    case RESPIRATORYEVENTS:
        return {Rules};
    case NIBPANDTEMP:
    case NIBP:
        return {Parameters, Events, Display};
    case TEMPERATURE:
        return {Events, Display};
    case EWS:
        return {Display};
    case SUMMARY:
    case COMPREHENSIVE:
        return {Sensors, Parameters, Display};
    case TIMEINTERVAL:
        return {Sensors, Parameters, Intervals, Events};
    case POSITION:
        return {ReportTime, Trends, Histograms, Tables, Filter, Durations};
    case ECGSUMMARY:
        return {Tables};
    case SPOTCHECK:
        break;
    }
    return {};
}

} // namespace

std::vector<OptionGroup> optionGroups(const ReportOptions &report, const ReportOffer &offer)
{
    std::vector<OptionGroup> groups;
    for (const Section section : sectionsOf(report.reportType)) {
        std::vector<Option> options = optionsOf(section, report, offer);
        if (!options.empty())
            groups.push_back({section, label(section), std::move(options)});
    }
    return groups;
}
