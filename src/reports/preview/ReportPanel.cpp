/*
 * Turns one report's options into the strings, lists and maps that QML shows, and writes the
 * user's choices back into the report. The option groups are built once and describe what may be
 * ticked, while ticks and numbers are read from the report at each call. Positions link the two
 * sides: an option's place in its group's list is the index that tick() takes. The setters end in
 * changed(), except where they refuse their input.
 */
#include "reports/preview/ReportPanel.h"

#include "reports/configuration/NumberFields.h"
#include "trend/catalogue/Channels.h"

#include <algorithm>

namespace {

QString keyOf(const OptionGroup &group)
{
    // QVariantMap has strings as keys, so the section's number is written in decimal; groups() and
    // ticked() must agree on this key.
    return QString::number(static_cast<int>(group.section));
}

QVariantMap dropWords(Comparator comparator)
{
    return {{"drops", toSymbol(comparator)}, {"below", toDropWords(comparator)}};
}

} // namespace

// The groups are made from m_offer, as the parameter has been moved from by then. This relies on
// m_offer being declared before m_groups.
ReportPanel::ReportPanel(ReportOptions &report, ReportOffer offer, ThresholdComparator threshold,
                         QObject *parent)
    : QObject(parent), m_report(report), m_offer(std::move(offer)), m_threshold(threshold),
      m_groups(optionGroups(report, m_offer))
{}

QString ReportPanel::view() const
{
    switch (m_report.reportType) {
    case ReportTypeEnum::OXIMETRY:
        return QStringLiteral("OximetryPanel");
    case ReportTypeEnum::DESATURATIONS:
        return QStringLiteral("DesaturationsPanel");
    case ReportTypeEnum::RESPIRATORYEVENTS:
        return QStringLiteral("RespiratoryPanel");
    case ReportTypeEnum::POSITION:
        return QStringLiteral("PositionPanel");
    case ReportTypeEnum::ECGSUMMARY:
        return QStringLiteral("EcgSummaryPanel");
    default:
        return QStringLiteral("OptionPanel");
    }
}

QString ReportPanel::title() const
{
    // For respiratory events the QZ protocol settles the title whatever the channel is; only under
    // other protocols does the channel decide.
    if (m_report.reportType != ReportTypeEnum::RESPIRATORYEVENTS)
        return label(m_report.reportType);
    if (m_offer.protocol == TrendProtocol::QZ)
        return QStringLiteral("Respiratory (Brenn) events");
    return m_report.channelId == ChannelConstants::CHANNEL_TANDEL_ID
               ? label(m_report.reportType)
               : QStringLiteral("Respiratory (RR) events");
}

QVariantList ReportPanel::sections() const
{
    QVariantList sections;
    for (const OptionGroup &group : m_groups)
        sections += static_cast<int>(group.section);
    return sections;
}

QVariantMap ReportPanel::groups() const
{
    QVariantMap groups;
    for (const OptionGroup &group : m_groups) {
        QVariantList options;
        for (const Option &option : group.options)
            options += QVariantMap{
                {"text", option.text}, {"hint", option.hint}, {"canBeTicked", option.canBeTicked}};
        groups[keyOf(group)] = QVariantMap{{"title", group.title}, {"options", options}};
    }
    return groups;
}

QVariantMap ReportPanel::ticked() const
{
    QVariantMap ticked;
    for (const OptionGroup &group : m_groups) {
        QVariantList options;
        // Keeps the order of groups(), so that the tick at position 2 belongs to the option at
        // position 2 there.
        for (const Option &option : group.options)
            options += option.isTicked(m_report);
        ticked[keyOf(group)] = options;
    }
    return ticked;
}

QVariantMap ReportPanel::numberFields()
{
    QVariantMap fields;
    // The leading colons reach the free function; without them the name would mean this member.
    for (const NumberField &field : ::numberFields())
        fields[QLatin1String(field.name)] = QVariantMap{{"lowest", field.lowest},
                                                        {"highest", field.highest},
                                                        {"caption", QString::fromUtf8(field.caption)}};
    return fields;
}

QVariantMap ReportPanel::numbers() const
{
    QVariantMap numbers;
    for (const NumberField &field : ::numberFields()) {
        // A field that this report's rules do not have gives null and is left out of the map.
        if (const int *number = field.find(m_report.rules))
            numbers[QLatin1String(field.name)] = *number;
    }
    return numbers;
}

QVariantMap ReportPanel::words() const
{
    if (const auto *rules = std::get_if<RespiratoryOptions>(&m_report.rules)) {
        // The unit is that of the recorded respiration rate, or an empty string if the offer lacks
        // this parameter.
        const auto rate = std::ranges::find(
            m_offer.params, respirationRateOf(m_report.channelId, m_offer.protocol), &Parameter::id);
        return {{"drops", toSymbol(rules->instantDropTriggerValueComparator)},
                {"rises", toSymbol(rules->instantRiseTriggerValueComparator)},
                {"unit", rate == m_offer.params.end() ? QString() : (*rate)->unitLabel}};
    }
    if (const auto *rules = std::get_if<OximetryOptions>(&m_report.rules))
        return dropWords(rules->instantDesatEventTriggerValueComparator);
    if (const auto *rules = std::get_if<DesaturationOptions>(&m_report.rules))
        return dropWords(rules->instantEventTriggerValueComparator);
    if (const auto *rules = std::get_if<EcgSummaryOptions>(&m_report.rules))
        return {{"rises", toSymbol(rules->tachyEpisodesTriggerValueComparator)},
                {"slows", toSymbol(rules->bradyEpisodesTriggerValueComparator)}};
    return {};
}

void ReportPanel::setReportEnabled(bool on)
{
    // Evaluated from left to right: switching off touches no choices. Switching on keeps them if
    // they find something and otherwise tries the defaults; if these find nothing either, the
    // report stays off with its choices unchanged.
    m_report.enabled = on && !m_report.isForceDisabled &&
                       (hasContent(m_report, m_offer) || takeDefaults(m_report, m_offer, m_threshold));
    emit changed();
}

void ReportPanel::tick(int section, int option, bool on)
{
    const auto group =
        std::ranges::find(m_groups, static_cast<OptionSectionEnum>(section), &OptionGroup::section);
    // An unknown section, an index outside the list (with three options 0 to 2 are valid) or an
    // option that cannot be ticked ends here without a signal.
    if (group == m_groups.end() || option < 0 || option >= std::ssize(group->options) ||
        !group->options[option].canBeTicked)
        return;
    group->options[option].tick(m_report, on);
    // Can switch the report off but not on: ticking an option again after the last one was taken
    // leaves it off until setReportEnabled() is called.
    m_report.enabled = m_report.enabled && hasContent(m_report, m_offer);
    emit changed();
}

void ReportPanel::setNumber(const QString &name, int value)
{
    for (const NumberField &field : ::numberFields()) {
        int *number = field.find(m_report.rules);
        // The number is replaced only if the rules have the field, the name matches and the range
        // allows the value; otherwise nothing is emitted.
        if (number && name == QLatin1String(field.name) && field.allows(value)) {
            *number = value;
            emit changed();
        }
    }
}
