/*
 * Puts the shown recording into words and carries the user's comment to the library. Typed text
 * first goes into the ShownRecording through setComment, and is written later, by endEdit,
 * storeComment or leaveComment, which all end in enterComment. The patient isn't part of the shown
 * recording: readPatient fetches him from the library whenever another recording is shown, and
 * again after he was edited.
 */
#include "trendview/RecordingHeading.h"

#include "foundation/DurationText.h"

RecordingHeading::RecordingHeading(ShownRecording &recording, DataLibrary &library, IOverlays &overlays,
                                   IPatientDialogs &patients)
    : m_recording(recording), m_library(library), m_overlays(overlays), m_patientDialogs(patients)
{
    connect(&recording, &ShownRecording::recordingChanged, this, [this] {
        emit headingChanged();
        // The former patient goes before the new one is read, so that a failed read leaves no
        // patient rather than that of another recording.
        m_patient.reset();
        readPatient();
    });
}

QString RecordingHeading::duration() const
{
    return durationOnClock(sessions().durationSec());
}

void RecordingHeading::setComment(const QString &text)
{
    if (!hasComment() || text == comment())
        return;
    EditedComment edited = sessions().comment;
    edited.text = text;
    m_recording.setComment(edited);
    m_isCommentEdited = true;
    emit headingChanged();
}

void RecordingHeading::endEdit()
{
    // The mark is cleared before the attempt, so a second end of the edit, while the message is
    // up, finds nothing to do.
    if (std::exchange(m_isCommentEdited, false))
        storeComment();
}

bool RecordingHeading::storeComment()
{
    return attempt(m_overlays, [this] { enterComment(); });
}

void RecordingHeading::leaveComment()
{
    m_isCommentEdited = false; // the page goes, and with it the focus
    try {
        enterComment();
    } catch (const std::exception &error) {
        tellOfLostComment(m_overlays, comment(), error);
    }
}

void RecordingHeading::enterComment()
{
    EditedComment edited = sessions().comment;
    if (!edited.isEdited())
        return;
    // A null or false result means that the session is no longer there. The throw comes before the
    // copy is put on screen, so the shown comment still counts as edited and a later call tries
    // again.
    if (!edited.enterInto(m_library.continuousRepo, sessions().sessionIds.front()))
        throw GoneFromLibrary("The recording is");
    m_recording.setComment(edited);
    emit headingChanged();
}

PatientHeading RecordingHeading::patient() const
{
    return headingOf(m_patient.value_or(PatientRow()), m_recording.formatter());
}

bool RecordingHeading::readPatient()
{
    const auto read = [this] {
        const std::vector<qint64> &ids = sessions().sessionIds;
        const std::vector<ContinuousSession> stored = m_library.continuousRepo.getContinuousSessions(ids);
        // Fewer rows than ids means that at least one session is gone. The throw leaves m_patient
        // as it was.
        if (stored.size() != ids.size())
            throw GoneFromLibrary("The recording is");
        // Several sessions show a patient when they have him in common; otherwise there is none,
        // and hasPatient() is false.
        m_patient = commonPatient(stored) ? stored.front().patient : std::nullopt;
    };
    // With no recording open there is nothing to read, and that counts as success. The signal
    // follows a failure, too, since m_patient may have been reset before.
    const bool isRead = !m_recording.isOpen() || attempt(m_overlays, read);
    emit patientChanged();
    return isRead;
}

void RecordingHeading::editPatient()
{
    if (hasPatient())
        m_patientDialogs.editPatient(m_patient->patient_id, [this] { readPatient(); });
}

void RecordingHeading::deletePatient()
{
    if (hasPatient())
        m_patientDialogs.deletePatients({m_patient->patient_id}, [this] { emit patientDeleted(); });
}

void RecordingHeading::unassociate()
{
    m_patientDialogs.unassociateSessions({TrendSessionType::ContinuousData, sessions().sessionIds},
                                         [this] { emit unassociated(); });
}
