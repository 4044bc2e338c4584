/*
 * Reads the manually entered parameters from a policy file: the text becomes a JSON object, its
 * schema version is checked, and then each entry is turned into a CustomManualParameter. Unusable
 * content is logged and leaves the result shorter or empty, while an error in reading the file
 * reaches the caller.
 */
#include "trenddb/DevicePolicy.h"

#include "foundation/FileHelper.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLoggingCategory>

namespace {

Q_LOGGING_CATEGORY(logger, "trenddb.policy")

constexpr char UNKNOWN_SCHEMA_VERSION[] = "UNKNOWN";
constexpr char SCHEMA_VERSION_1001[] = "1001";
constexpr char SCHEMA_VERSION_KEY[] = "SysConfigAttribute:SystemPolicyVersion";
constexpr char CUSTOM_MANUAL_PARAMETERS_KEY[] = "SysConfigAttribute:CustomManualParameters";

QJsonObject readJson(const QString &path)
{
    QJsonParseError error;
    const QJsonDocument content = QJsonDocument::fromJson(readBytesFromFile(path), &error);
    if (error.error != QJsonParseError::NoError)
        qCWarning(logger, "The policy is damaged: %s", qUtf8Printable(error.errorString()));
    // Damaged text, or a top level that is no object, gives an empty object here.
    // readDevicePolicy() then finds no version in it and returns "UNKNOWN".
    return content.object();
}

// Policies write the same field as a text or as a number.
QString textOf(const QJsonValue &value)
{
    // The number 1001 and the text "1001" both come out as "1001", so the version check accepts
    // either form.
    return value.toVariant().toString();
}

QString fieldText(const QJsonObject &entry, const char *key)
{
    const QJsonValue value = entry[QLatin1String(key)];
    // Only a missing or null field becomes "--"; an empty text stays empty.
    return value.isUndefined() || value.isNull() ? QStringLiteral("--") : textOf(value);
}

CustomManualParameter parseParameter(const QJsonObject &entry)
{
    CustomManualParameter parameter{.name = fieldText(entry, "name"),
                                    .shortName = fieldText(entry, "shortName"),
                                    .identifier = fieldText(entry, "parameter"),
                                    .unit = fieldText(entry, "unit"),
                                    .device = fieldText(entry, "device"),
                                    .valueToLabelMap = {}};
    const QJsonArray choices = entry[QLatin1String("parameterValues")].toArray();
    for (const QJsonValue &choice : choices) {
        const QJsonValue value = choice[QLatin1String("value")];
        const QJsonValue label = choice[QLatin1String("label")];
        // A choice needs both a value and a label. When a value is repeated, its last label stays.
        if (!value.isUndefined() && !label.isUndefined())
            parameter.valueToLabelMap[textOf(value)] = textOf(label);
    }
    return parameter;
}

} // namespace

DevicePolicy readDevicePolicy(const QString &policyFilePath)
{
    const QJsonObject content = readJson(policyFilePath);
    if (textOf(content[QLatin1String(SCHEMA_VERSION_KEY)]) != QLatin1String(SCHEMA_VERSION_1001)) {
        qCCritical(logger, "Unable to get schema version");
        return {QLatin1String(UNKNOWN_SCHEMA_VERSION), {}};
    }
    DevicePolicy policy{QLatin1String(SCHEMA_VERSION_1001), {}};
    // A missing key gives an empty array, and so a valid policy without parameters.
    const QJsonArray entries = content[QLatin1String(CUSTOM_MANUAL_PARAMETERS_KEY)].toArray();
    for (const QJsonValue &entry : entries) {
        if (!entry.isObject()) {
            qCCritical(logger, "Unable to get custom manual parameters");
            // Entries before the first one that is no object are kept, and those after it are
            // dropped.
            break;
        }
        policy.customManualParameters.push_back(parseParameter(entry.toObject()));
    }
    return policy;
}
