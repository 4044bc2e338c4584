/*
 * Keeps the report choices of the open library in one file. load() reads and upgrades them or
 * falls back to the defaults, and writes the result back when it differs from what lies there.
 * save() replaces the file, after unseen() has looked for content that was not loaded. Two flags
 * connect the calls: m_isStored tells that the file's content is known, m_wasShown that load() has
 * given an answer, so one object should do both.
 */
#include "reports/configuration/ReportConfigurationStore.h"

#include "foundation/FileError.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "reports/configuration/ReportConfigurationMigrations.h"
#include "reports/configuration/ReportConfigurationRecord.h"

#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "reports")

std::optional<ReportConfigurationSet> usableSet(const RecordContent &content)
{
    // fromRecord() and migrated() both report an unfit set by std::runtime_error, which here means
    // that there is none to use.
    try {
        return migrated(fromRecord(content.fields));
    } catch (const std::runtime_error &error) {
        qCWarning(logger, "The stored report configurations cannot be used: %s", error.what());
        return std::nullopt;
    }
}
} // namespace

ReportConfigurationSet ReportConfigurationStore::load()
{
    ReportConfigurationSet set = defaultReportConfigurationSet();
    // Reset before the reading, so that after a failure a later save() looks at the file again.
    m_isStored = false;
    m_wasShown = true;
    try {
        const RecordContent content = readRecordFile(path());
        const auto stored = content.state == RecordState::Missing ? std::nullopt : usableSet(content);
        m_isStored = stored.has_value();
        set = stored.value_or(set);
        // Writes defaults in place of a missing or unusable set, and an upgraded set in place of
        // an older one. For the latter m_isStored is already true, so no ".bad" copy is made.
        if (!stored || storedSchemaVersion(content.fields) != set.schemaVersion)
            save(set);
    } catch (const std::exception &error) { // the reports can be chosen all the same
        qCWarning(logger, "The report configurations cannot be read or written: %s", error.what());
    }
    return set;
}

void ReportConfigurationStore::save(const ReportConfigurationSet &set)
{
    const QString file = path();
    // The copy is written first, so the old bytes survive if the second write fails.
    if (const RecordContent former = unseen(); former.state != RecordState::Missing)
        writeBytesToFile(file + QStringLiteral(".bad"), former.bytes);
    writeRecordFile(file, toRecord(set));
    m_isStored = true;
}

// What lies there and was not loaded. The user's choices must not replace what he could have seen.
RecordContent ReportConfigurationStore::unseen() const
{
    if (m_isStored)
        return {RecordState::Missing, {}, {}};
    const QString file = path();
    RecordContent content = readRecordFile(file);
    if (m_wasShown && content.state != RecordState::Missing && usableSet(content))
        throw FileError(file, QStringLiteral("The choices of reports could not be read before, and were not "
                                             "replaced. Open the reports again."));
    return content;
}

void ReportConfigurationStore::saveChanges(const ReportConfigurationSet &chosen,
                                           const ReportConfigurationSet &known)
{
    // Has to come before load(), which may set m_isStored and so silence this check.
    unseen(); // throws where the user saw other choices than these
    const ReportConfigurationSet stored = load();
    ReportConfigurationSet set = chosen;
    for (ReportConfiguration &report : set.configurations) {
        const ReportConfiguration *former = known.find(report.channelId, report.reportType);
        const ReportConfiguration *now = stored.find(report.channelId, report.reportType);
        // A report that the user left alone takes the stored state: disabled in both `known` and
        // `chosen` but enabled in the file, it stays enabled. Without a stored set the choice
        // stands as it is.
        if (m_isStored && former && now && report == *former)
            report = *now;
    }
    save(set);
}

std::optional<int> ReportConfigurationStore::schemaVersion() const
{
    return storedSchemaVersion(readRecordFile(path()).fields);
}

QString ReportConfigurationStore::path() const
{
    return m_library.openPaths().reportConfigurations + QStringLiteral("/config.pypkl");
}
