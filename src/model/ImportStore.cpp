#include "model/ImportStore.h"

#include "model/RepeatedSpotChecks.h"

#include <QLoggingCategory>

namespace {

Q_LOGGING_CATEGORY(logger, "model.importstore")

// The patients whom the monitor names, and how much was linked to them. A label that nobody has makes a new
// patient.
class NamedPatients {
public:
    explicit NamedPatients(PatientRepository &patients) : m_patients(patients) {}

    std::optional<qint64> link(const QString &label)
    {
        if (label.isEmpty()) {
            ++notLinked;
            return std::nullopt;
        }
        ++linked;
        const auto [named, isFirst] = m_ids.try_emplace(label);
        if (isFirst)
            named->second = patientNamed(label).patient_id;
        return named->second;
    }

    void updateSessionFigures()
    {
        for (const auto &[label, id] : m_ids)
            m_patients.updateSessionFigures(id);
    }

    int linked = 0;
    int notLinked = 0;

private:
    PatientVM patientNamed(const QString &label)
    {
        if (const std::optional<PatientVM> known = m_patients.getPatientByLabel(label))
            return *known;
        PatientVM patient;
        patient.label = label;
        return m_patients.createPatient(patient);
    }

    PatientRepository &m_patients;
    std::map<QString, qint64> m_ids;
};

ImportVM importOf(const LoadedTrend &trend)
{
    ImportVM import;
    import.import_date_milliseconds = trend.downloadDateMS;
    import.start_date_milliseconds = trend.fullStartDateMS;
    import.end_date_milliseconds = trend.fullEndDateMS;
    import.duration_sec = (trend.fullEndDateMS - trend.fullStartDateMS) / 1000 + trend.samplingRateSec;
    import.download_directory = trend.fileSystemDirectoryPath;
    import.data_capture_time_milliseconds = trend.dataCaptureTimeMS;
    return import;
}

// Without the pauses between them, and without those that ended before the first sample.
std::vector<TrendSBSessionVM> recordedSessions(const LoadedTrend &trend)
{
    std::vector<TrendSBSessionVM> sessions = trend.sessions;
    std::erase_if(sessions,
                  [](const TrendSBSessionVM &session) { return !session.isOn || session.numOfRecords == 0; });
    return sessions;
}

bool holdsSamples(const LoadedTrend &trend, TimeRange range)
{
    for (const ChannelVM &channel : trend.channelDataMap.channels) {
        if (!channel.isEmptyChannel(range))
            return true;
    }
    return false;
}

ContinuousSessionVM sessionOf(const LoadedTrend &trend, const TrendSBSessionVM &recorded, qint64 importId)
{
    ContinuousSessionVM session;
    session.import_id = importId;
    session.duration_sec = qint64{recorded.numOfRecords} * recorded.samplingRateSec;
    session.start_date_milliseconds = recorded.startTimeMS;
    session.end_date_milliseconds = // the last sample; the next session may begin right after it
        recorded.startTimeMS + (session.duration_sec - recorded.samplingRateSec) * 1000;
    session.comment = QStringLiteral("");
    session.download_directory = trend.fileSystemDirectoryPath;
    session.isEmpty = !holdsSamples(trend, {recorded.startTimeMS, session.end_date_milliseconds});
    return session;
}

// Hidden behind a session that was taken over.
void joinRecordedSessions(DataLibrary &library, const ContinuousSessionVM &migrated, const LoadedTrend &trend)
{
    std::vector<qint64> ids;
    for (const TrendSBSessionVM &recorded : recordedSessions(trend)) {
        ContinuousSessionVM session = sessionOf(trend, recorded, migrated.import_id);
        session.isVisible = false;
        ids.push_back(library.continuousRepo.createContinuousSession(session).continuous_session_id);
    }
    library.combinedSessionRepo.createCombinedSession(migrated.continuous_session_id, ids);
    library.continuousRepo.updateContinuousSession(
        migrated.continuous_session_id, [](ContinuousSessionVM &session) { session.isOriginal = false; });
}

SpotCheckVM spotCheckOf(const LoadedTrend &trend, const SessionRecordSlotHeader &recorded, qint64 importId)
{
    SpotCheckVM check;
    check.spot_check_id = spotCheckId(trend.serialNumber, recorded.timeStamp);
    check.import_id = importId;
    if (const auto type = spotCheckType(recorded.key.eventInfoType))
        check.type = static_cast<int>(*type);
    check.download_directory = trend.fileSystemDirectoryPath;
    check.spot_check_time_milliseconds = recorded.timeStamp;
    return check;
}

void saveSpotChecks(DataLibrary &library, const LoadedTrend &trend, qint64 importId, NamedPatients &patients)
{
    std::vector<const SpotCheckSessionVM *> recorded;
    std::vector<qint64> ids;
    for (const SpotCheckGroup &group : trend.sessionRecords.groups) {
        for (const auto &[timeMS, check] : group.sessions) {
            recorded.push_back(check.get());
            ids.push_back(spotCheckId(trend.serialNumber, timeMS));
        }
    }
    std::map<qint64, std::optional<int>> storedTypes;
    for (const SpotCheckSession &stored : library.spotCheckRepo.getSpotCheckSessions(ids))
        storedTypes.emplace(stored.spot_check_id, stored.type);
    std::vector<const SpotCheckSessionVM *> unknown;
    for (size_t i = 0; i < recorded.size(); ++i) {
        if (!storedTypes.contains(ids[i]))
            unknown.push_back(recorded[i]);
    }

    const auto repeated = storedWithOtherTimes(library, trend.serialNumber, unknown);
    for (const SpotCheckSessionVM *session : recorded) {
        if (repeated.contains(session))
            continue;
        SpotCheckVM check = spotCheckOf(trend, session->header, importId);
        if (const auto [stored, isNew] = storedTypes.emplace(check.spot_check_id, check.type); !isNew) {
            if (stored->second != check.type)
                qCWarning(logger, "Left out a spot check: another kind has its id");
            continue;
        }
        check.patient_id = patients.link(session->patientLabel);
        library.spotCheckRepo.createSpotCheckSession(check);
    }
}

} // namespace

SavedImport processCurrentOximetryDB(DataLibrary &library, const LoadedTrend &trend)
{
    return library.database.transaction([&] {
        const qint64 importId = library.importRepo.createImport(importOf(trend)).import_id;
        NamedPatients patients(library.patientRepo);
        for (const TrendSBSessionVM &recorded : recordedSessions(trend)) {
            ContinuousSessionVM session = sessionOf(trend, recorded, importId);
            session.patient_id = patients.link(recorded.patientLabel.isEmpty() ? recorded.sessionLabel
                                                                               : recorded.patientLabel);
            library.continuousRepo.createContinuousSession(session);
        }
        saveSpotChecks(library, trend, importId, patients);
        patients.updateSessionFigures();
        library.importRepo.updateSessionCounts(importId);
        return SavedImport{importId, patients.linked, patients.notLinked};
    });
}

QString getCurrentOximetrySessionInfo(const SavedImport &saved)
{
    const auto line = [](int sessions, const char *state) {
        if (sessions == 0)
            return QString();
        return QStringLiteral("%1 session%2 %3")
            .arg(sessions)
            .arg(QLatin1String(sessions > 1 ? "s" : ""), QLatin1String(state));
    };
    return line(saved.linked, "linked to patients.") + QLatin1Char('\n') +
           line(saved.notLinked, "not linked (manual linking required before data can be used.)");
}

bool isReParseRequired(const ImportVM &import)
{
    return import.isFromMigration && !import.isReParsed;
}

qint64 saveReParsedImport(DataLibrary &library, qint64 migratedImportId, const LoadedTrend &trend)
{
    return library.database.transaction([&] {
        const std::optional<ImportVM> import = library.importRepo.getImport(migratedImportId);
        const std::vector<ContinuousSession> migrated =
            library.continuousRepo.getAllContinuousSessionsFromImport(
                migratedImportId, ContinuousSessionFilterRole::StartDateTime, OrderRole::Ascending);
        if (!import || !isReParseRequired(*import) || migrated.empty())
            throw DatabaseError(QStringLiteral("There is no such import to read again"));
        const auto sessions = static_cast<qint64>(recordedSessions(trend).size());
        if (sessions == 0)
            throw DatabaseError(QStringLiteral("The download holds no session"));

        const ContinuousSession &kept = migrated.front();
        if (sessions > 1)
            joinRecordedSessions(library, kept, trend);
        NamedPatients patients(library.patientRepo);
        saveSpotChecks(library, trend, migratedImportId, patients);
        patients.updateSessionFigures();
        if (kept.patient_id)
            library.patientRepo.updateSessionFigures(*kept.patient_id);
        library.importRepo.updateSessionCounts(migratedImportId);
        library.importRepo.updateImport(migratedImportId, [&](ImportVM &row) {
            row.isReParsed = true;
            row.count_continuous_sessions = sessions; // of the recording, though they are hidden
        });
        return kept.continuous_session_id;
    });
}
