/*
 * Turns a set of report configurations into a CBOR map and back. toRecord() and fromRecord()
 * handle the outer map, and pairs of helpers below them handle configurations, rules, limits,
 * event kinds and ids. Reading is strict about single values: a missing or malformed one throws
 * std::runtime_error, which ends the reading of the whole set. Absent inner lists read as empty,
 * and unknown event kinds are left out. The schema version passes through unchanged, as nothing is
 * upgraded here.
 */
#include "reports/configuration/ReportConfigurationRecord.h"

#include "foundation/NumberText.h"
#include "foundation/RecordFile.h"

#include <QCborArray>
#include <algorithm>
#include <limits>
#include <stdexcept>

namespace {

// These texts are the stored format. The constants can be renamed freely, but another text would
// no longer find the fields in existing files.
const QString SCHEMA_VERSION = QStringLiteral("schemaVersion");
const QString CONFIGURATIONS = QStringLiteral("configurationMap");

const QString CHANNEL = QStringLiteral("channelUUID");
const QString REPORT_TYPE = QStringLiteral("reportType");
const QString ENABLED = QStringLiteral("enabled"); // of a report and of a rule
const QString DISPLAY_TYPES = QStringLiteral("displayTypes");
const QString PARAMS = QStringLiteral("paramUUIDs");
const QString SUB_PARAMS = QStringLiteral("subParamMap");
const QString EVENT_TYPES = QStringLiteral("eventTypes");
const QString DISABLED_EVENT_TYPES = QStringLiteral("disabledEventTypes");
const QString RULES = QStringLiteral("eventRuleSets");
const QString INTERVALS = QStringLiteral("timeIntervals"); // in minutes, 0 for the whole session

const QString FAMILY = QStringLiteral("family");
const QString VALUE = QStringLiteral("value");

const QString ID = QStringLiteral("id");
const QString VALUE_RULE = QStringLiteral("valueRule");
const QString TIME_RULE = QStringLiteral("timeRule");
const QString WINDOW = QStringLiteral("windowSizeSeconds");
const QString COMPARATOR = QStringLiteral("comparator");
const QString TRIGGER = QStringLiteral("triggerValue");

// Indexed by the value of Comparator in both directions, so the order must follow that
// enumeration.
constexpr const char *COMPARATORS[] = {"Equal",       "LessThan",         "LessThanEqual",
                                       "GreaterThan", "GreaterThanEqual", "GreaterThanEqualDelta"};

constexpr int ANY_INT = std::numeric_limits<int>::max();

// Turns an absent value into the exception that ends the reading, so that callers can go on with a
// plain value.
template <class T> T required(const std::optional<T> &value)
{
    if (!value)
        throw std::runtime_error("a field is missing or damaged");
    return *value;
}

// The narrowing relies on the bounds given to integerField(), which lie within int.
int requiredInt(const QCborMap &fields, const QString &name, int lowest, int highest)
{
    return static_cast<int>(required(integerField(fields, name, lowest, highest)));
}

// A damaged file may hold 5e204 in its place, which no integer can take.
qint64 wholeNumber(const QCborValue &value)
{
    // toInteger() alone would convert a double and answer 0 for other types, so the type is
    // checked first.
    return required(value.isInteger() ? std::optional(value.toInteger()) : std::nullopt);
}

template <class Items, class ToStored> QCborArray toArray(const Items &items, ToStored toStored)
{
    QCborArray array;
    for (const auto &item : items)
        array.append(toStored(item));
    return array;
}

QCborArray toStored(const std::set<int> &ids)
{
    return toArray(ids, idText);
}

// A field that is absent or no array gives an empty set, as toArray() is then empty. An id that
// cannot be read throws, and duplicates collapse.
std::set<int> toIds(const QCborValue &stored)
{
    std::set<int> ids;
    for (const auto &id : stored.toArray())
        ids.insert(required(idFromText(id.toString())));
    return ids;
}

// The family is stored by name and the kind by its number within the family.
QCborArray toStored(const EventKinds &kinds)
{
    return toArray(kinds, [](const EventKind &kind) {
        return QCborMap{{FAMILY, familyName(kind.family)}, {VALUE, kind.value}};
    });
}

// Without what the catalogue does not know: a device may have declared it.
EventKinds toEventKinds(const QCborValue &stored)
{
    EventKinds kinds;
    for (const auto &kind : stored.toArray()) {
        const auto family = familyFromName(kind[FAMILY].toString());
        // An unknown family or a value that is no integer throws; only an unknown number within a
        // known family is passed over.
        if (const auto known = findExceptionKind(required(family), wholeNumber(kind[VALUE])))
            kinds.insert(*known);
    }
    return kinds;
}

QCborMap toStored(const Limit &limit)
{
    return {{COMPARATOR, QLatin1String(COMPARATORS[static_cast<int>(limit.comparator)])},
            {TRIGGER, limit.triggerValue}};
}

Limit toLimit(const QCborMap &fields)
{
    // The position found is the value of the enumerator: "LessThanEqual" stands at index 2 and
    // becomes Comparator 2.
    const auto comparator = std::ranges::find(COMPARATORS, fields.value(COMPARATOR).toString());
    if (comparator == std::end(COMPARATORS))
        throw std::runtime_error("unknown comparator");
    return {static_cast<Comparator>(comparator - std::begin(COMPARATORS)),
            requiredInt(fields, TRIGGER, -ANY_INT, ANY_INT)};
}

QCborMap toStored(const EventRule &rule)
{
    QCborMap fields{{ENABLED, rule.enabled}, {TIME_RULE, toStored(rule.timeLimit)}};
    // What a rule lacks is left out instead of being stored as null, because toRule() tells by the
    // presence of a field whether there is a limit or a window.
    if (!rule.id.isEmpty())
        fields.insert(ID, rule.id);
    if (rule.valueLimit)
        fields.insert(VALUE_RULE, toStored(*rule.valueLimit));
    if (rule.windowSizeSeconds)
        fields.insert(WINDOW, *rule.windowSizeSeconds);
    return fields;
}

EventRule toRule(const QCborMap &fields)
{
    // An absent id reads as an empty text, which is the case in which it was not written.
    EventRule rule{.enabled = required(boolField(fields, ENABLED)),
                   .timeLimit = toLimit(fields.value(TIME_RULE).toMap()),
                   .id = fields.value(ID).toString()};
    if (fields.contains(VALUE_RULE))
        rule.valueLimit = toLimit(fields.value(VALUE_RULE).toMap());
    // A stored window of 0 or less throws; a rule without a window has no such field.
    if (fields.contains(WINDOW))
        rule.windowSizeSeconds = requiredInt(fields, WINDOW, 1, ANY_INT);
    return rule;
}

// Tries the enumerators from 0 up until one has this length, 0 being the whole session. ONE_MINUTE
// must remain the last of them, or those behind it would not be found.
TimeInterval toInterval(qint64 minutes)
{
    for (int i = 0; i <= static_cast<int>(TimeInterval::ONE_MINUTE); ++i) {
        if (lengthOf(static_cast<TimeInterval>(i)).count() == minutes)
            return static_cast<TimeInterval>(i);
    }
    throw std::runtime_error("unknown interval");
}

// Report and display types are stored as the numbers of their enumerators, which therefore must
// not change. Intervals are stored by length and comparators by name, so a reordering of those
// leaves files readable.
QCborMap toStored(const ReportConfiguration &configuration)
{
    QCborMap subParams;
    // The keys of a pod's sensors are ids as text, which toConfiguration() parses again.
    for (const auto &[pod, sensors] : configuration.sensors)
        subParams.insert(idText(pod), toStored(sensors));
    return {{CHANNEL, idText(configuration.channelId)},
            {REPORT_TYPE, static_cast<int>(configuration.reportType)},
            {ENABLED, configuration.enabled},
            {DISPLAY_TYPES, toArray(configuration.displayTypes,
                                    [](ReportDisplayTypeEnum type) { return static_cast<int>(type); })},
            {PARAMS, toStored(configuration.paramIds)},
            {SUB_PARAMS, subParams},
            {EVENT_TYPES, toStored(configuration.eventKinds)},
            {DISABLED_EVENT_TYPES, toStored(configuration.disabledEventKinds)},
            {RULES, toArray(configuration.eventRules, [](const EventRule &rule) { return toStored(rule); })},
            {INTERVALS, toArray(configuration.timeIntervals,
                                [](TimeInterval interval) { return qint64(lengthOf(interval).count()); })}};
}

ReportConfiguration toConfiguration(const QCborMap &fields)
{
    // The channel, the report type and the enabled flag must be there and readable. The parameters
    // and event kinds may be absent and are then empty.
    ReportConfiguration configuration{
        .channelId = required(idFromText(fields.value(CHANNEL).toString())),
        .reportType = required(getByValue<ReportTypeEnum>(wholeNumber(fields.value(REPORT_TYPE)))),
        .enabled = required(boolField(fields, ENABLED)),
        .paramIds = toIds(fields.value(PARAMS)),
        .eventKinds = toEventKinds(fields.value(EVENT_TYPES)),
        .disabledEventKinds = toEventKinds(fields.value(DISABLED_EVENT_TYPES))};
    for (const auto &type : fields.value(DISPLAY_TYPES).toArray())
        configuration.displayTypes.insert(static_cast<ReportDisplayTypeEnum>(wholeNumber(type)));
    for (const auto &[pod, sensors] : fields.value(SUB_PARAMS).toMap())
        configuration.sensors[required(idFromText(pod.toString()))] = toIds(sensors);
    for (const auto &rule : fields.value(RULES).toArray())
        configuration.eventRules.push_back(toRule(rule.toMap()));
    for (const auto &minutes : fields.value(INTERVALS).toArray())
        configuration.timeIntervals.insert(toInterval(wholeNumber(minutes)));
    return configuration;
}

} // namespace

// Writes the version that the set carries, so the caller must hand over a set whose content
// matches it.
QCborMap toRecord(const ReportConfigurationSet &set)
{
    return {{SCHEMA_VERSION, set.schemaVersion},
            {CONFIGURATIONS, toArray(set.configurations, [](const ReportConfiguration &configuration) {
                 return toStored(configuration);
             })}};
}

std::optional<int> storedSchemaVersion(const QCborMap &record)
{
    const std::optional<qint64> version = integerField(record, SCHEMA_VERSION, 0, ANY_INT);
    return version ? std::optional(static_cast<int>(*version)) : std::nullopt;
}

ReportConfigurationSet fromRecord(const QCborMap &record)
{
    ReportConfigurationSet set{.schemaVersion = required(storedSchemaVersion(record))};
    // Checked explicitly, since toArray() would make a damaged record look like a valid set
    // without reports.
    const QCborValue configurations = record.value(CONFIGURATIONS);
    if (!configurations.isArray())
        throw std::runtime_error("no configurations");
    for (const auto &configuration : configurations.toArray())
        set.configurations.push_back(toConfiguration(configuration.toMap()));
    return set;
}
