/*
 * Leads the user through creating, editing, deleting and associating patients, in overlays whose
 * acceptance writes to the library. What he was shown of stored patients and sessions is captured
 * when an overlay opens and compared with the library once he accepts, so a conflicting change
 * made in between stops the write. The form is stored directly through showForm(); deletions and
 * associations go through change(), which runs them in one transaction on a library object of its
 * own. One form and one picker serve all dialogs, so they are reset before a new dialog opens.
 */
#include "patients/PatientDialogs.h"

#include "foundation/DurationText.h"
#include "model/ListedNames.h"
#include "model/ShownLabel.h"
#include "patients/NotAvailable.h"
#include "ui/OverlayTexts.h"
#include "ui/WorkBehindOverlay.h"

namespace {

// With a label and a full name it gives a text such as A12 (J. Doe), otherwise the label alone.
// deletePatients() compares these texts too, so whatever is in them counts as a change of the
// person.
QStringList patientNames(DataLibrary &library, const std::vector<qint64> &patientIds)
{
    QStringList names;
    for (const PatientRow &patient : library.patientRepo.getPatients(patientIds)) {
        names += orNotAvailable(shownLabel(patient.label));
        if (!patient.full_name.isEmpty())
            names.last() += QStringLiteral(" (%1)").arg(patient.full_name);
    }
    return names;
}

// The user meant somebody else.
DatabaseError nowIs(const QString &name)
{
    return DatabaseError(QStringLiteral("The patient is %1 now.").arg(name));
}

// Whose a session is, as a question names him; nobody's without an id.
struct Owner {
    qint64 patientId = 0;
    QString label;

    bool operator==(const Owner &) const = default;
};
// Of each session, in the order of their ids. Those that are gone from the lists are left out.
using Owners = std::vector<Owner>;

Owners ownersOf(DataLibrary &library, const SessionIds &sessions)
{
    Owners owners;
    const auto addOwners = [&owners](const auto &stored) {
        for (const auto &session : stored)
            owners.push_back(session.patient ? Owner{session.patient->patient_id, session.patient->label}
                                             : Owner());
    };
    if (sessions.type == TrendSessionType::ContinuousData)
        addOwners(library.continuousRepo.getContinuousSessions(sessions.ids));
    else
        addOwners(library.spotCheckRepo.getSpotCheckSessions(sessions.ids));
    return owners;
}

// One for each session that has a patient.
QStringList patientLabels(const Owners &owners)
{
    QStringList labels;
    for (const Owner &owner : owners) {
        if (owner.patientId)
            labels += orNotAvailable(shownLabel(owner.label));
    }
    return labels;
}

// The user knows him by these, and somebody may have changed them since.
bool isSamePerson(const ListedPatient &now, const ListedPatient &known)
{
    return now.storedLabel == known.storedLabel && now.name == known.name &&
           now.identificationNumber == known.identificationNumber;
}

QString sessionCount(const SessionIds &sessions)
{
    return countText(std::ssize(sessions.ids), sessions.type == TrendSessionType::ContinuousData
                                                   ? QStringLiteral("continuous session")
                                                   : QStringLiteral("spot check"));
}

// What gets a patient, and whose it is until then: the user may have chosen it where it is out of sight by
// now.
QString sessionsWithPatients(const SessionIds &sessions, const Owners &owners)
{
    QStringList labels = patientLabels(owners);
    if (labels.isEmpty())
        return sessionCount(sessions);
    // Of 5 sessions with 3 associated, two of them to the same patient, the text says 3 of them
    // and then names two patients. When all 5 are associated, the number is left out.
    const QString associated = labels.size() == std::ssize(sessions.ids)
                                   ? QString()
                                   : QStringLiteral(", %1 of them").arg(labels.size());
    // Only now, as the count above is of sessions, not of patients.
    labels.removeDuplicates();
    return sessionCount(sessions) + associated + QStringLiteral(" of ") + listNames(labels);
}

// `named` are those of whom the user was told before he agreed. Another Nelvar on the same library may have
// given the sessions to somebody else since, deleted or combined them, or made another patient of him.
void associate(DataLibrary &library, const SessionIds &sessions, const Owners &named,
               std::optional<qint64> patientId)
{
    // Read again in the same transaction as the write, so that the check and the change belong
    // together.
    const Owners owners = ownersOf(library, sessions);
    // Has to come before the comparison, which would otherwise blame another patient for sessions
    // that are gone.
    if (owners.size() < sessions.ids.size())
        throw GoneFromLibrary("Some of the sessions are");
    // Id and label both count, so a patient who was relabelled stops it as well.
    if (owners != named)
        throw DatabaseError(QStringLiteral("Some of the sessions have another patient now."));
    if (sessions.type == TrendSessionType::ContinuousData)
        library.continuousRepo.associateSessions(sessions.ids, patientId);
    else
        library.spotCheckRepo.associateSessions(sessions.ids, patientId);
}

} // namespace

PatientDialogs::PatientDialogs(DataLibrary &library, IOverlays &overlays)
    : m_library(library), m_overlays(overlays), m_picker(library, overlays)
{
    const auto selectCreated = [this](qint64 patientId) {
        m_picker.beginAnew(); // it need not match the filter
        m_picker.selectPatient(patientId);
    };
    QObject::connect(&m_picker, &PatientPickerList::newPatient, &m_picker,
                     [=, this] { createPatient(selectCreated); });
}

void PatientDialogs::createPatient(std::function<void(qint64)> done)
{
    m_form.edit({});
    // Run only on acceptance, so it reads the form as it is filled in by then.
    const auto store = [this] {
        return m_library.patientRepo.createPatient(m_form.enteredPatient({})).patient_id;
    };
    showForm("NEW PATIENT", store, std::move(done));
}

void PatientDialogs::editPatient(qint64 patientId, std::function<void()> done)
{
    attempt(m_overlays, [&] {
        const std::optional<PatientRow> patient = m_library.patientRepo.getPatient(patientId);
        if (!patient)
            throw GoneFromLibrary("The patient is");
        m_form.edit(*patient);
        const DateTimeFormatter formatter(m_library.dateTimeFormat());
        const auto store = [this, patientId, formatter] {
            // Works on the row as it is stored at that moment. A clash throws before the row is
            // changed, and showForm() opens the form again; since takeOver() has made the stored
            // row the known one, accepting once more lets the user's entries win.
            const auto enter = [&](PatientRow &row) {
                if (const QStringList replaced = m_form.takeOver(row, formatter); !replaced.isEmpty())
                    throw ChangedMeanwhile(replaced);
                row = m_form.enteredPatient(row);
            };
            if (!m_library.patientRepo.updatePatient(patientId, enter))
                throw GoneFromLibrary("The patient is");
            return patientId;
        };
        showForm(OverlayTexts::PATIENT_INFO_TITLE, store, [done](qint64) { done(); });
    });
}

void PatientDialogs::deletePatients(std::vector<qint64> patientIds, std::function<void()> done)
{
    attempt(m_overlays, [&] {
        const QStringList names = patientNames(m_library, patientIds);
        if (names.isEmpty()) { // another Nelvar on the same library deleted them
            done();
            return;
        }
        // Uses the library that change() hands it, not m_library, since it runs in the job.
        const auto deleteAll = [patientIds, names](DataLibrary &library) {
            // Somebody who is gone by now has no name here and is passed over. One whose label or
            // full name was changed has a text that the user was not asked about, and then nobody
            // is deleted.
            for (const QString &name : patientNames(library, patientIds)) {
                if (!names.contains(name))
                    throw nowIs(name);
            }
            for (const qint64 patientId : patientIds)
                library.patientRepo.deletePatient(patientId);
        };
        const auto accepted = [this, deleteAll, done] { change(deleteAll, done); };
        m_overlays.showQuestionOverlay(
            MessageOverlayType::Deletion, OverlayTexts::PATIENT_DELETE_TITLE,
            OverlayTexts::PATIENT_DELETE_MSG + QStringLiteral("\n\n") + listNames(names), accepted, {});
    });
}

void PatientDialogs::associateSessions(SessionIds sessions, std::function<void()> done)
{
    attempt(m_overlays, [&] {
        // Without any patient the picker would be empty, so one is created first.
        if (m_library.patientRepo.getNumberOfPatients() > 0) {
            pickPatient(sessions, done);
            return;
        }
        createPatient([this, sessions, done](qint64 patientId) {
            attempt(m_overlays, [&] { pickPatient(sessions, done); });
            // Only after pickPatient(), which begins the list anew and would drop the selection.
            m_picker.selectPatient(patientId);
        });
    });
}

void PatientDialogs::unassociateSessions(SessionIds sessions, std::function<void()> done,
                                         const QString &title)
{
    attempt(m_overlays, [&] {
        const Owners named = ownersOf(m_library, sessions);
        QStringList labels = patientLabels(named);
        labels.removeDuplicates();
        // Nothing is written then, and `done` is not called.
        if (labels.isEmpty()) {
            m_overlays.showMessageOverlay(MessageOverlayType::Caution, OverlayTexts::TREND_UNASSOCIATE_TITLE,
                                          OverlayTexts::TREND_UNASSOCIATE_NO_PATIENT_MSG, {});
            return;
        }
        const auto unassociate = [=](DataLibrary &library) {
            associate(library, sessions, named, std::nullopt);
        };
        const auto accepted = [=, this] { change(unassociate, done); };
        m_overlays.showQuestionOverlay(
            MessageOverlayType::Normal, title,
            QString(OverlayTexts::TREND_UNASSOCIATE_PATIENT_MSG).arg(listNames(labels)) +
                QStringLiteral("\n\n") + sessionCount(sessions),
            accepted, {});
    });
}

void PatientDialogs::pickPatient(const SessionIds &sessions, const std::function<void()> &done)
{
    const Owners named = ownersOf(m_library, sessions);
    const QString described = sessionsWithPatients(sessions, named);
    const auto accepted = [=, this] {
        // value() throws when nobody is selected, so the form must be accepted only with a
        // selection. The copy also spares the job from touching the picker.
        const ListedPatient picked = m_picker.getSelectedItem().value();
        const auto associateWithPicked = [=](DataLibrary &library) {
            const std::optional<PatientRow> patient = library.patientRepo.getPatient(picked.id);
            if (!patient)
                throw GoneFromLibrary("The patient is");
            // isSamePerson() looks at no date, so a formatter without the user's format will do.
            if (!isSamePerson(listedPatient(*patient, DateTimeFormatter()), picked))
                throw nowIs(patientNames(library, {picked.id}).first());
            associate(library, sessions, named, picked.id);
        };
        change(associateWithPicked, done);
    };
    m_picker.beginAnew();
    m_overlays.showForm(QStringLiteral("AssociatePatientView/PatientPicker.qml"),
                        {{QStringLiteral("patients"), QVariant::fromValue<QObject *>(&m_picker)},
                         {QStringLiteral("sessions"), described}},
                        accepted, {});
    m_picker.reloadFiltered();
}

void PatientDialogs::showForm(const char *title, std::function<qint64()> store,
                              std::function<void(qint64)> done)
{
    // `title` is kept as a bare pointer until the form is accepted, so it must point to text that
    // lives as long, such as a literal.
    const auto accepted = [=, this] {
        qint64 patientId = 0;
        const auto storeOrShowAgain = [&] {
            try {
                patientId = store();
            } catch (...) {
                // Passes on the same `store` and `done`, so the user may try as often as he likes.
                showForm(title, store, done); // with what was entered, below the message
                throw;
            }
        };
        // `done` stays outside, so a failure in it is not taken for one of storing, which would
        // open the form again.
        if (attempt(m_overlays, storeOrShowAgain))
            done(patientId);
    };
    m_overlays.showForm(QStringLiteral("EditingPatientView/PatientFormView.qml"),
                        {{QStringLiteral("title"), QString::fromUtf8(title)},
                         {QStringLiteral("patient"), QVariant::fromValue<QObject *>(&m_form)}},
                        accepted, {});
}

void PatientDialogs::change(std::function<void(DataLibrary &)> action, std::function<void()> done)
{
    // Taken before the job starts, which then opens a library by these paths and needs nothing of
    // m_library.
    LibraryPaths open;
    if (!attempt(m_overlays, [&] { open = m_library.openPaths(); }))
        return;
    const auto work = [=, action = std::move(action)](const std::stop_token &) {
        DataLibrary library(open);
        library.database.transaction([&] { action(library); });
    };
    // The job object lives as long as this member holds it; the next change replaces it.
    m_change = workBehindOverlay(m_overlays, QStringLiteral("Saving.."), work, std::move(done));
}
