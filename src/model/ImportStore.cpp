/*
 * Writes a loaded download into the library, as a new import or into a migrated one. Either way
 * runs in a single changeImports call: sessions first, then spot checks, and last the patients'
 * figures and the import's counts, which are taken from the rows written before. One NamedPatients
 * per call turns the monitor's labels into patient ids.
 */
#include "model/ImportStore.h"

#include "foundation/FileHelper.h"
#include "model/SpotCheckNotes.h"

namespace {

// The patients whom the monitor names, and how much was linked to them. A label that nobody has makes a new
// patient.
class NamedPatients {
public:
    explicit NamedPatients(PatientRepository &patients) : m_patients(patients) {}

    // Counts first, and raises exactly one counter per call. Missing data outweighs the label: a
    // session of "A" without data counts as withoutData, and still gets the patient.
    std::optional<qint64> link(const QString &label, bool holdsData = true)
    {
        ++(!holdsData ? withoutData : label.isEmpty() ? notLinked : linked);
        if (label.isEmpty())
            return std::nullopt;
        // The repository is asked once per label, so three sessions of a new label make one
        // patient, not three.
        const auto [named, isFirst] = m_ids.try_emplace(label);
        if (isFirst)
            named->second = patientNamed(label).patient_id;
        return named->second;
    }

    // To be called when all rows are written. Covers only patients that link() has met; others
    // need their own update.
    void updateSessionFigures()
    {
        for (const auto &[label, id] : m_ids)
            m_patients.updateSessionFigures(id);
    }

    // Spot checks are linked with the default `holdsData`, so only sessions can count as
    // withoutData.
    int linked = 0;
    int notLinked = 0;
    int withoutData = 0;

private:
    PatientRow patientNamed(const QString &label)
    {
        if (const std::optional<PatientRow> known = m_patients.getPatientByLabel(label))
            return *known;
        PatientRow patient;
        patient.label = label;
        return m_patients.createPatient(patient);
    }

    PatientRepository &m_patients;
    std::map<QString, qint64> m_ids;
};

// The last sample stands for a whole period, which is why one is added to the duration: from 0 to
// 9500 ms with a period of 4 s gives 9 + 4 = 13 s, the fraction dropped. Session counts are not
// set here but by updateSessionCounts at the end.
ImportRow importOf(const LoadedTrend &trend)
{
    ImportRow import;
    import.import_date_milliseconds = trend.downloadDateMs;
    import.start_date_milliseconds = trend.startMs;
    import.end_date_milliseconds = trend.endMs;
    import.duration_sec = (trend.endMs - trend.startMs) / 1000 + trend.samplePeriodSec;
    import.download_directory = trend.folder;
    import.data_capture_time_milliseconds = trend.dataCaptureTimeMs;
    return import;
}

// Without those that ended before the first sample.
std::vector<DeviceSession> recordedSessions(const LoadedTrend &trend)
{
    std::vector<DeviceSession> sessions = trend.sessions;
    std::erase_if(sessions, [](const DeviceSession &session) { return session.numOfRecords == 0; });
    return sessions;
}

ContinuousSessionRow sessionOf(const LoadedTrend &trend, const DeviceSession &recorded, qint64 importId)
{
    ContinuousSessionRow session;
    session.import_id = importId;
    // Multiplied in 64 bits, so a long recording cannot overflow an int: 900 records of 4 s are
    // 3600 s.
    session.duration_sec = qint64{recorded.numOfRecords} * recorded.samplePeriodSec;
    session.start_date_milliseconds = recorded.startTimeMs;
    session.end_date_milliseconds = recorded.range().endMs; // the next session may begin right after it
    session.comment = QStringLiteral("");
    session.download_directory = trend.folder;
    // Depends on the samples, not on the number of records: a session with records can still be
    // empty.
    session.isEmpty = !trend.holdsSamplesOf(recorded.range());
    return session;
}

// Hidden behind a session that was taken over.
void joinRecordedSessions(DataLibrary &library, const ContinuousSessionRow &migrated,
                          const LoadedTrend &trend)
{
    // The combination needs the ids of its parts, so all the rows are created before it.
    std::vector<qint64> ids;
    for (const DeviceSession &recorded : recordedSessions(trend)) {
        ContinuousSessionRow session = sessionOf(trend, recorded, migrated.import_id);
        session.isVisible = false;
        ids.push_back(library.continuousRepo.createContinuousSession(session).continuous_session_id);
    }
    library.combinedSessionRepo.createCombinedSession(migrated.continuous_session_id, ids);
    library.continuousRepo.updateContinuousSession(
        migrated.continuous_session_id, [](ContinuousSessionRow &session) { session.isOriginal = false; });
}

// Leaves id and patient to the caller. An event type that spotCheckType does not know leaves
// `type` as it was.
SpotCheckRow spotCheckOf(const LoadedTrend &trend, const SpotCheckHeader &recorded, qint64 importId)
{
    SpotCheckRow check;
    check.import_id = importId;
    if (const auto type = spotCheckType(recorded.key.eventInfoType))
        check.type = static_cast<int>(*type);
    check.download_directory = trend.folder;
    check.spot_check_time_milliseconds = recorded.timeStamp;
    return check;
}

void saveSpotChecks(DataLibrary &library, const LoadedTrend &trend, qint64 importId, NamedPatients &patients)
{
    // Noted before getUnknownIds asks about this import, and for all checks of the download, also
    // those that are not stored below.
    library.heldSpotCheckRepo.note(importId, heldSpotChecks(trend.serialNumber, trend.spotChecks));
    // Starts with each record that is to be stored and its id. A check whose other folder is
    // there, or whose drive gives no answer, is not among them.
    std::map<qint64, qint64> newIds; // by record
    for (auto &[folder, ids] : library.heldSpotCheckRepo.getUnknownIds(importId)) {
        // Where the files of the other import are gone, nobody can look at them there any more.
        if (folder.isEmpty() || presenceOf(library.placeOfDownload(folder)) == Presence::Missing)
            newIds.insert(ids.begin(), ids.end());
    }
    for (const SpotCheckGroup &group : trend.spotChecks.groups) {
        for (const auto &[timeMs, session] : group.sessions) {
            // Takes the entry out of the map, so a record that turns up twice in the download is
            // stored once. No entry means that there is nothing to store.
            const auto id = newIds.extract(recordOf(trend.serialNumber, session->header));
            if (!id)
                continue;
            SpotCheckRow check = spotCheckOf(trend, session->header, importId);
            check.spot_check_id = id.mapped();
            // Reached only for checks that are stored, so those known already do not count in what
            // the user is told.
            check.patient_id = patients.link(session->patientLabel);
            library.spotCheckRepo.createSpotCheckSession(check);
        }
    }
}

} // namespace

SavedImport saveImport(DataLibrary &library, const LoadedTrend &trend)
{
    return changeImports(library, [&] {
        // Comes first, because sessions, spot checks and notes all carry the import's id.
        const qint64 importId = library.importRepo.createImport(importOf(trend)).import_id;
        NamedPatients patients(library.patientRepo);
        for (const DeviceSession &recorded : recordedSessions(trend)) {
            ContinuousSessionRow session = sessionOf(trend, recorded, importId);
            session.patient_id = patients.link(recorded.patient(), !session.isEmpty);
            library.continuousRepo.createContinuousSession(session);
        }
        saveSpotChecks(library, trend, importId, patients);
        patients.updateSessionFigures();
        library.importRepo.updateSessionCounts(importId);
        return SavedImport{importId, patients.linked, patients.notLinked, patients.withoutData};
    });
}

QString savedImportText(const SavedImport &saved)
{
    // Nothing for zero, but the line break between the first two lines stays: 2 linked and 0 not
    // linked give "2 sessions linked to patients." and an empty line.
    const auto line = [](int sessions, const char *state) {
        if (sessions == 0)
            return QString();
        return QStringLiteral("%1 session%2 %3")
            .arg(sessions)
            .arg(QLatin1String(sessions > 1 ? "s" : ""), QLatin1String(state));
    };
    const QString text =
        line(saved.linked, "linked to patients.") + QLatin1Char('\n') +
        line(saved.notLinked, "not linked (manual linking required before data can be used.)");
    return saved.withoutData ? text + QLatin1Char('\n') + line(saved.withoutData, "without valid data.")
                             : text;
}

// True until saveReParsedImport has set `isReParsed`; it checks this itself, too.
bool isReParseRequired(const ImportRow &import)
{
    return import.isFromMigration && !import.isReParsed;
}

void saveReParsedImport(DataLibrary &library, qint64 importId, const LoadedTrend &trend)
{
    changeImports(library, [&] {
        const std::optional<ImportRow> import = library.importRepo.getImport(importId);
        const std::vector<ContinuousSession> migrated =
            library.continuousRepo.list({.importId = importId}).rows;
        // Refuses a second reading, which would add the recorded sessions again. Both checks come
        // before anything is written.
        if (!import || !isReParseRequired(*import) || migrated.empty())
            throw DatabaseError(QStringLiteral("There is no such import to read again"));
        const auto sessions = static_cast<qint64>(recordedSessions(trend).size());
        if (sessions == 0)
            throw DatabaseError(QStringLiteral("The download holds no session"));

        // With a single recorded session no row is added, and this one stays as it is. With
        // several it becomes their combination.
        const ContinuousSession &kept = migrated.front();
        if (sessions > 1)
            joinRecordedSessions(library, kept, trend);
        // Here only spot checks are linked by label. Recorded sessions get no patient of their
        // own, so the label cannot overrule the user's choice.
        NamedPatients patients(library.patientRepo);
        saveSpotChecks(library, trend, importId, patients);
        patients.updateSessionFigures();
        // The monitor may not have named this patient, and then the update above has left him out.
        if (kept.patient_id)
            library.patientRepo.updateSessionFigures(*kept.patient_id);
        library.importRepo.updateSessionCounts(importId);
        library.importRepo.updateImport(importId, [](ImportRow &row) { row.isReParsed = true; });
    });
}
