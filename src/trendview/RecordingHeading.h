// The shown recording in words: when it was recorded, its comment, and whose it is.
#pragma once

#include "trendview/ShownRecording.h"
#include "ui/IPatientDialogs.h"
#include "ui/Overlays.h"
#include "ui/PatientHeading.h"

class RecordingHeading : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString startDate READ startDate NOTIFY headingChanged)
    Q_PROPERTY(QString startTime READ startTime NOTIFY headingChanged)
    Q_PROPERTY(QString duration READ duration NOTIFY headingChanged)
    Q_PROPERTY(QString comment READ comment WRITE setComment NOTIFY headingChanged)
    Q_PROPERTY(int commentLength READ commentLength NOTIFY headingChanged) // the most that can be typed
    Q_PROPERTY(bool hasComment READ hasComment NOTIFY headingChanged) // several sessions have none together
    Q_PROPERTY(bool hasPatient READ hasPatient NOTIFY patientChanged)
    Q_PROPERTY(PatientHeading patient READ patient NOTIFY patientChanged)

public:
    RecordingHeading(ShownRecording &recording, DataLibrary &library, IOverlays &overlays,
                     IPatientDialogs &patients);

    QString startDate() const { return m_recording.formatter().formatDate(start()); }
    QString startTime() const { return m_recording.formatter().formatTime(start()); }
    QString duration() const; // "04:45:00"
    QString comment() const { return sessions().comment.text; }
    void setComment(const QString &text); // endEdit() follows
    int commentLength() const { return sessions().commentLength; }
    bool hasComment() const { return sessions().sessionIds.size() == 1; }
    bool storeComment(); // when it fails the user is told, and it stays to be stored
    void leaveComment(); // the last moment to store it: what cannot be stored is shown once more

    // Anew: another window may have given the recording to somebody else. When it fails the user is told.
    bool readPatient();
    bool hasPatient() const { return m_patient.has_value(); }
    PatientHeading patient() const;

public slots:
    // Stores the comment, once: the message about a failure takes the focus away, and ends the edit again.
    void endEdit();
    void editPatient();
    void deletePatient();
    void unassociate();

signals:
    void headingChanged();
    void patientChanged();
    void patientDeleted();
    void unassociated();

private:
    const SelectedContinuousSessions &sessions() const { return m_recording.shown().sessions; }
    QDateTime start() const { return QDateTime::fromMSecsSinceEpoch(sessions().startDateTimeMs); }
    void enterComment();

    ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
    IPatientDialogs &m_patientDialogs;
    std::optional<PatientRow> m_patient;
    bool m_isCommentEdited = false;
};
