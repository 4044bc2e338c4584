// One import with the recordings a, b and c, of an hour each, for the tests of combinations. Ada has a, with
// an event, a cut and a sensor setting. By time, c comes first, and there is a pause before b.
#pragma once

#include "support/TestLibrary.h"
#include "support/TestModel.h"

using Ids = std::vector<qint64>;

class ThreeRecordings {
protected:
    void record()
    {
        m_library.emplace();
        m_import = m_library->importRepo.createImport({.download_directory = "/downloads/1"}).import_id;
        m_ada = m_library->patientRepo.createPatient({}).patient_id;
        m_a = addRecording(HOUR_MS);
        m_b = addRecording(3 * HOUR_MS);
        m_c = addRecording(0);
        m_library->continuousRepo.associateSessions({m_a}, m_ada);
        m_library->importRepo.updateSessionCounts(m_import);

        ManualEventRow event{.continuous_session_id = m_a, .event_date_milliseconds = HOUR_MS};
        ModificationRow cut{.continuous_session_id = m_a};
        RegOxConfigRow sensor{.continuous_session_id = m_a};
        m_library->database.createNewItem(event);
        m_library->database.createNewItem(cut);
        m_library->database.createNewItem(sensor);
    }

    static constexpr qint64 HOUR_MS = 3'600'000;
    static constexpr int SPO2_CHANNEL = 1;
    static constexpr int OTHER_CHANNEL = 2;

    qint64 addRecording(qint64 startMs)
    {
        const ContinuousSessionRow session{.import_id = m_import,
                                           .start_date_milliseconds = startMs,
                                           .end_date_milliseconds = startMs + HOUR_MS - 2000,
                                           .duration_sec = 3600,
                                           .download_directory = "/downloads/1"};
        return m_library->continuousRepo.createContinuousSession(session).continuous_session_id;
    }
    Ids listed()
    {
        Ids ids;
        for (const ContinuousSession &session : m_library->continuousRepo.list({.importId = m_import}).rows)
            ids.push_back(session.continuous_session_id);
        return ids;
    }
    qint64 sessionsOfAda() { return m_library->patientRepo.getPatient(m_ada)->count_continuous_sessions; }

    const TestAppData m_appData;
    std::optional<TestLibrary> m_library;
    qint64 m_import = 0;
    qint64 m_ada = 0;
    qint64 m_a = 0;
    qint64 m_b = 0;
    qint64 m_c = 0;
};
