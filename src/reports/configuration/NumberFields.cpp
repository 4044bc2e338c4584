/*
 * Lists the numbers that can be edited in rule options, each with its range, its caption and a
 * function that finds it. RuleOptions is a variant of forms, and a field belongs to one of them.
 * Code that handles such numbers can thus walk numberFields, call find on the options at hand and
 * pass over the fields that answer null, without knowing the forms.
 */
#include "reports/configuration/NumberFields.h"

namespace {

// The member is a template argument, so each instance is a plain function that fits the pointer
// NumberField::find and can stand in a constexpr table.
template <class Form, int Form::*NUMBER> int *in(RuleOptions &rules)
{
    // Null when the rules hold another form. With respiratory options,
    // instantDropEventTriggerValue is found and instantEventTriggerValue is not.
    auto *form = std::get_if<Form>(&rules);
    // Points into the rules themselves, so writing through it changes them. The pointer is void
    // once the variant takes on another form or goes away.
    return form ? &(form->*NUMBER) : nullptr;
}

using Desaturation = DesaturationOptions;
using Respiratory = RespiratoryOptions;
using Oximetry = OximetryOptions;
using Ecg = EcgSummaryOptions;
using Position = PositionOptions;

// clang-format off
constexpr NumberField FIELDS[] = {
    {"instantEventTriggerValue", in<Desaturation, &Desaturation::instantEventTriggerValue>, 1, 100, "SpO₂ threshold in percent"},
    {"instantEventTriggerTimespanSeconds", in<Desaturation, &Desaturation::instantEventTriggerTimespanSeconds>, 1, 120, "Minimum duration in seconds"},
    {"movingAvgEventTriggerValue", in<Desaturation, &Desaturation::movingAvgEventTriggerValue>, 1, 20, "Drop in SpO₂ in percent"},
    {"movingAvgEventTriggerTimespanSeconds", in<Desaturation, &Desaturation::movingAvgEventTriggerTimespanSeconds>, 1, 120, "Minimum duration of the drop in seconds"},
    {"movingAvgEventWindowSizeSeconds", in<Desaturation, &Desaturation::movingAvgEventWindowSizeSeconds>, 2, 240, "Time window for baseline in seconds"},

    {"instantDropEventTriggerValue", in<Respiratory, &Respiratory::instantDropEventTriggerValue>, 1, 119, "Low respiration rate"},
    {"instantDropEventTriggerTimespanSeconds", in<Respiratory, &Respiratory::instantDropEventTriggerTimespanSeconds>, 1, 300, "Minimum duration of a low rate in seconds"},
    {"instantRiseEventTriggerValue", in<Respiratory, &Respiratory::instantRiseEventTriggerValue>, 1, 119, "High respiration rate"},
    {"instantRiseEventTriggerTimespanSeconds", in<Respiratory, &Respiratory::instantRiseEventTriggerTimespanSeconds>, 1, 300, "Minimum duration of a high rate in seconds"},

    {"instantDesatEventTriggerValue", in<Oximetry, &Oximetry::instantDesatEventTriggerValue>, 1, 100, "SpO₂ threshold in percent"},
    {"desatEventTriggerValue", in<Oximetry, &Oximetry::desatEventTriggerValue>, 1, 20, "Drop in SpO₂ in percent"},
    {"desatEventTriggerTimespanSeconds", in<Oximetry, &Oximetry::desatEventTriggerTimespanSeconds>, 1, 120, "Minimum duration of the drop in seconds"},
    {"desatEventWindowSizeSeconds", in<Oximetry, &Oximetry::desatEventWindowSizeSeconds>, 2, 240, "Time window for SpO₂ baseline in seconds"},
    {"pulseEventTriggerValue", in<Oximetry, &Oximetry::pulseEventTriggerValue>, 1, 20, "Change in pulse rate"},
    {"pulseEventTriggerTimespanSeconds", in<Oximetry, &Oximetry::pulseEventTriggerTimespanSeconds>, 1, 120, "Minimum duration of the pulse event in seconds"},
    {"pulseEventWindowSizeSeconds", in<Oximetry, &Oximetry::pulseEventWindowSizeSeconds>, 2, 240, "Time window for pulse baseline in seconds"},

    {"tachyEpisodesTriggerTimeSpanSeconds", in<Ecg, &Ecg::tachyEpisodesTriggerTimeSpanSeconds>, 0, 99, "Duration of tachycardia episodes in seconds"},
    {"bradyEpisodesTriggerTimeSpanSeconds", in<Ecg, &Ecg::bradyEpisodesTriggerTimeSpanSeconds>, 0, 99, "Duration of bradycardia episodes in seconds"},

    {"turnDueThresholdMinutes", in<Position, &Position::turnDueThresholdMinutes>, 1, 999, "Response time to alarms threshold in minutes"},
    {"positionOutOfComplianceThresholdMinutes", in<Position, &Position::positionOutOfComplianceThresholdMinutes>, 1, 99, "Time out of compliance in minutes"},
};
// clang-format on

} // namespace

// The span stays valid for the whole run, as the table is static. Both bounds of a field are
// allowed: a respiration rate of 119 passes, 120 does not.
std::span<const NumberField> numberFields()
{
    return FIELDS;
}
