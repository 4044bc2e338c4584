#include "patients/PatientDialogs.h"
#include "support/OldDatabase.h"
#include "support/RememberedOverlays.h"
#include "support/TestModel.h"
#include "ui/OverlayTexts.h"

#include <QtTest>

class PatientDialogsTest;
Q_DECLARE_METATYPE(std::function<void(PatientDialogsTest &)>)

class PatientDialogsTest : public QObject {
    Q_OBJECT

private slots:
    void init()
    {
        m_model = std::make_unique<TestModel>();
        m_overlays = std::make_unique<RememberedOverlays>();
        m_dialogs = std::make_unique<PatientDialogs>(library(), *m_overlays);
        m_done = 0;
    }

    void aNewPatientIsStoredAsEntered()
    {
        qint64 created = 0;
        m_dialogs->createPatient([&created](qint64 patientId) { created = patientId; });
        QCOMPARE(m_overlays->forms.back().properties["title"], QVariant("NEW PATIENT"));
        PatientForm &form = openForm();
        form.setProperty("patientLabel", "  ");
        QVERIFY(!form.isComplete());
        form.setProperty("patientLabel", "Bed 7 ");
        QVERIFY(form.isComplete());
        form.setProperty("patientFullName", "A");
        form.setProperty("patientFullName", "");
        QCOMPARE(patients().size(), 0u);
        accept();
        const PatientRow patient = patients().at(0);
        QCOMPARE(created, patient.patient_id);
        QCOMPARE(patient.label, QStringLiteral("Bed 7"));
        QVERIFY(patient.full_name.isNull());
        QVERIFY(!patient.date_of_birth);
    }

    void theDateOfBirthIsTheOneThatIsShown()
    {
        PatientForm form;
        const QDate today(2024, 6, 15);
        const auto dateOfBirth = [&] { return form.enteredPatient({}).date_of_birth; };
        const auto isUpTo = [](const QStringList &choices, int last) {
            return choices.first() == "1" && choices.last() == QString::number(last) &&
                   choices.size() == last;
        };
        form.edit({}, today);
        QCOMPARE(form.yearModel().first(), QStringLiteral("2024"));
        QCOMPARE(form.yearModel().last(), QStringLiteral("1920"));
        QVERIFY(isUpTo(form.dayModel(), 31));
        form.setDay(31);
        form.setMonth(4);
        QVERIFY(isUpTo(form.dayModel(), 30));
        QCOMPARE(form.day(), -1);
        form.setYear(2020);
        QVERIFY(!dateOfBirth());
        form.setMonth(2);
        form.setDay(29);
        QCOMPARE(dateOfBirth(), QDate(2020, 2, 29));
        form.setYear(2019);
        QVERIFY(isUpTo(form.dayModel(), 28));
        QCOMPARE(form.day(), -1);
        QVERIFY(!dateOfBirth());

        form.setMonth(12);
        QCOMPARE(dateOfBirth(), QDate(2019, 12, 29));
        form.setYear(2024); // its December is still to come
        QVERIFY(isUpTo(form.monthModel(), 6));
        QCOMPARE(form.month(), -1);
        QVERIFY(!dateOfBirth());

        form.edit({.date_of_birth = QDate(1914, 3, 5)}, today);
        QVERIFY(form.yearModel().contains("1914"));
    }

    void editingChangesNothingButWhatTheUserChanged()
    {
        PatientRow patient{.label = "Recorded by a device ",
                           .identification_number = "1",
                           .physician_name = "n/a",
                           .full_name = "A name that is longer than the form allows"};
        patient = library().patientRepo.createPatient(patient);
        m_dialogs->editPatient(patient.patient_id, done());
        QCOMPARE(m_overlays->forms.back().properties["title"], QVariant(OverlayTexts::PATIENT_INFO_TITLE));
        QCOMPARE(openForm().property("patientFullName"), QVariant(patient.full_name));
        QCOMPARE(openForm().property("doctor"), QVariant(""));
        openForm().setProperty("patientMRN", "2");

        library().patientRepo.updatePatient(patient.patient_id, [](PatientRow &row) {
            row.physician_name = "Dr. Meanwhile";
            row.count_continuous_sessions = 3;
        });
        accept();
        QCOMPARE(m_done, 1);
        const PatientRow stored = patients().at(0);
        QCOMPARE(stored.label, patient.label);
        QCOMPARE(stored.full_name, patient.full_name);
        QCOMPARE(stored.identification_number, QStringLiteral("2"));
        QCOMPARE(stored.physician_name, QStringLiteral("Dr. Meanwhile"));
        QCOMPARE(stored.count_continuous_sessions, 3);
    }

    // In another window.
    void nothingIsReplacedWithoutAWord()
    {
        const qint64 id =
            library().patientRepo.createPatient({.label = "A", .identification_number = "1"}).patient_id;
        m_dialogs->editPatient(id, done());
        openForm().setProperty("patientMRN", "2");
        openForm().setProperty("patientFullName", "Ada");
        openForm().setYear(1990);
        openForm().setMonth(3);
        openForm().setDay(5);
        library().patientRepo.updatePatient(id, [](PatientRow &row) {
            row.identification_number = "3";
            row.full_name = "Ada";
            row.physician_name = "Dr. No";
            row.date_of_birth = QDate(1991, 3, 5);
        });
        accept();
        QCOMPARE(m_done, 0);
        QVERIFY(m_overlays->messages.back().text.contains("\n\nID: 3\nDOB: 3/5/1991\n\n"));
        QCOMPARE(patients().at(0).identification_number, QStringLiteral("3"));
        QCOMPARE(openForm().property("patientMRN"), QVariant("2"));
        QCOMPARE(openForm().property("doctor"), QVariant("Dr. No"));

        accept(); // knowing it
        QCOMPARE(m_done, 1);
        const PatientRow stored = patients().at(0);
        QCOMPARE(stored.identification_number, QStringLiteral("2"));
        QCOMPARE(stored.physician_name, QStringLiteral("Dr. No"));
        QCOMPARE(stored.date_of_birth, QDate(1990, 3, 5));
    }

    void whatCannotBeStoredIsToldAndNotLost()
    {
        const qint64 patientId = createPatient("A");
        m_dialogs->editPatient(patientId, done());
        openForm().setProperty("doctor", "Dr. No");
        library().patientRepo.deletePatient(patientId);
        accept();
        QCOMPARE(m_overlays->messages.size(), 1u);
        QCOMPARE(m_overlays->forms.size(), 1u);
        QCOMPARE(openForm().property("doctor"), QVariant("Dr. No"));
        QCOMPARE(m_done, 0);

        m_overlays->forms.clear();
        m_dialogs->editPatient(patientId, done());
        QCOMPARE(m_overlays->messages.size(), 2u);
        QVERIFY(m_overlays->forms.empty());
    }

    void deletingAsksFirstAndKeepsTheSessions()
    {
        const qint64 a = createPatient("A\n1");
        const qint64 b = createPatient("B");
        createPatient("C");
        const qint64 session = createSession(a);
        library().patientRepo.updatePatient(b, [](PatientRow &patient) { patient.full_name = "Bo Ng"; });
        m_dialogs->deletePatients({a, b}, done());
        QCOMPARE(m_overlays->questions.back().text,
                 OverlayTexts::PATIENT_DELETE_MSG + QStringLiteral("\n\nA / 1; B (Bo Ng)"));
        QCOMPARE(patients().size(), 3u);
        m_overlays->questions.back().accepted();
        QCOMPARE(patients().size(), 1u);
        QVERIFY(!patientOf(session));
        QCOMPARE(m_done, 1);
        m_dialogs->deletePatients({a}, done()); // whom the list still showed
        QCOMPARE(m_overlays->questions.size(), 1u);
        QCOMPARE(m_done, 2);
    }

    void sessionsGetThePatientWhoWasPicked()
    {
        const qint64 a = createPatient("A");
        const qint64 b = createPatient("B");
        const std::vector sessions{createSession(a), createSession(std::nullopt)};
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, sessions}, done());
        QCOMPARE(described(), QStringLiteral("2 continuous sessions, 1 of them of A"));
        QCOMPARE(picker().selectedCount(), 0);
        picker().click(0);
        picker().click(1);
        picker().click(1);
        QCOMPARE(picker().selectedCount(), 0);
        picker().click(1);
        accept();
        QCOMPARE(m_done, 1);
        for (const qint64 session : sessions)
            QCOMPARE(patientOf(session), b);
        QCOMPARE(library().patientRepo.getPatient(a)->count_continuous_sessions, 0);
        QCOMPARE(library().patientRepo.getPatient(b)->count_continuous_sessions, 2);

        m_dialogs->associateSessions({TrendSessionType::ContinuousData, sessions}, done());
        QCOMPARE(described(), QStringLiteral("2 continuous sessions of B"));
        picker().selectOnly(0);
        library().patientRepo.deletePatient(a);
        accept();
        QCOMPARE(m_overlays->messages.size(), 1u);
        QCOMPARE(m_done, 1);
    }

    // Enter in the filter would give him the data.
    void whoIsOutOfSightIsNotPicked()
    {
        createPatient("A");
        createPatient("B");
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, {1}}, done());
        picker().click(0);
        picker().setFilter("1");
        QCOMPARE(picker().selectedCount(), 0);
        picker().click(0);
        picker().sortBy(static_cast<int>(PatientColumn::Label));
        QCOMPARE(picker().selectedCount(), 0);
    }

    // Another Nelvar on the same library acts between the question and its answer.
    void anAnswerIsAboutWhatTheQuestionNamed_data()
    {
        QTest::addColumn<std::function<void(PatientDialogsTest &)>>("meanwhile");
        const auto row = [](const char *name, const std::function<void(PatientDialogsTest &)> &meanwhile) {
            QTest::newRow(name) << meanwhile;
        };
        row("given to another", [](PatientDialogsTest &test) { test.give(test.m_session, test.m_other); });
        row("taken away", [](PatientDialogsTest &test) { test.give(test.m_session, std::nullopt); });
        row("combined", [](PatientDialogsTest &test) {
            test.library().continuousRepo.hideContinuousSession(test.m_session);
        });
        row("deleted", [](PatientDialogsTest &test) {
            test.library().continuousRepo.deleteContinuousSession(test.m_session);
            test.createSession(test.m_other);
        });
        row("made another", [](PatientDialogsTest &test) {
            test.library().patientRepo.updatePatient(*test.patientOf(test.m_session),
                                                     [](PatientRow &doe) { doe.label += "e"; });
        });
    }
    void anAnswerIsAboutWhatTheQuestionNamed()
    {
        QFETCH(std::function<void(PatientDialogsTest &)>, meanwhile);
        const qint64 doe = createPatient("Doe");
        m_other = createPatient("Roe");
        createPatient("Poe");
        const auto answerLate = [&](const auto &ask, const auto &accepted) {
            m_session = createSession(doe);
            ask(SessionIds{TrendSessionType::ContinuousData, {m_session}});
            meanwhile(*this);
            const QStringList before = allRows();
            accepted();
            QCOMPARE(allRows(), before);
        };
        answerLate([&](const SessionIds &it) { m_dialogs->unassociateSessions(it, done(), {}); },
                   [&] { m_overlays->questions.back().accepted(); });
        QCOMPARE(m_overlays->messages.size(), 1u);
        answerLate(
            [&](const SessionIds &it) {
                m_dialogs->associateSessions(it, done());
                picker().selectOnly(1);
            },
            [&] { accept(); });
        QCOMPARE(m_overlays->messages.size(), 2u);
        QCOMPARE(m_done, 0);
    }

    void whoWasMadeAnotherPatientStaysAsHeIs()
    {
        const qint64 patient = createPatient("Bed 7");
        const auto rename = [&](const char *name) {
            library().patientRepo.updatePatient(patient, [&](PatientRow &row) { row.full_name = name; });
        };
        rename("Ada");
        m_dialogs->deletePatients({patient, createPatient("B")}, done());
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, {createSession(std::nullopt)}},
                                     done());
        picker().selectOnly(1);
        rename("Bob");
        const QStringList before = allRows();
        accept();
        m_overlays->questions.back().accepted();
        QCOMPARE(m_overlays->messages.size(), 2u);
        QCOMPARE(m_done, 0);
        QCOMPARE(allRows(), before);
    }

    void aPatientWhoIsGoneGetsNothing()
    {
        const qint64 chosen = createPatient("A");
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, {createSession(std::nullopt)}},
                                     done());
        picker().selectOnly(0);
        m_dialogs->deletePatients({chosen}, done());
        library().patientRepo.deletePatient(chosen);
        createPatient("A");
        const QStringList before = allRows();
        accept();
        QCOMPARE(m_overlays->messages.size(), 1u);
        m_overlays->questions.back().accepted();
        QCOMPARE(allRows(), before);
    }

    void whoHasNoPatientsMakesOneAndFindsItSelected()
    {
        const qint64 session = createSession(std::nullopt);
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, {session}}, done());
        openForm().setProperty("patientLabel", "First");
        accept();
        QCOMPARE(picker().selectedCount(), 1);
        accept();
        QCOMPARE(patientOf(session), patients().at(0).patient_id);
    }

    void aNewPatientIsFoundFarDownTheList()
    {
        createPatients(1000);
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, {1}}, done());
        picker().setFilter("0001");
        picker().sort(static_cast<int>(PatientColumn::Name), Qt::DescendingOrder);
        QSignalSpy selected(&picker(), &PatientPickerList::patientSelected);
        emit picker().newPatient();
        openForm().setProperty("patientLabel", "Patient 0899a");
        accept();
        QCOMPARE(selected, (QList<QVariantList>{{900}}));
        QCOMPARE(picker().rows().at(900).label, QStringLiteral("Patient 0899a"));
        QCOMPARE(picker().getSelectedItem()->id, picker().rows().at(900).id);
        QCOMPARE(picker().filterText(), QString());
        picker().click(900); // to choose whom the user has just made
        QCOMPARE(picker().selectedCount(), 1);
        picker().click(900);
        QCOMPARE(picker().selectedCount(), 0);
    }

    void thePickerFiltersByTheChosenColumn()
    {
        library().settings.saveSetting(Settings::DATE_TIME_FORMAT, {DateFormatEnum::D_M_YY});
        createPatients(170);
        library().patientRepo.createPatient({.date_of_birth = QDate(1990, 1, 2)});
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, {1}}, done());
        QCOMPARE(picker().rowCount(), 150);
        picker().fetchBehind(100);
        QCOMPARE(picker().rowCount(), 150);
        picker().fetchBehind(101);
        QCOMPARE(picker().rowCount(), 171);
        const auto rowsFor = [this](const char *text) {
            picker().setFilter(text);
            return picker().rowCount();
        };
        QCOMPARE(rowsFor("NT 016"), 10);
        QCOMPARE(rowsFor("%%"), 0);
        picker().sortBy(static_cast<int>(PatientColumn::Dob));
        QCOMPARE(rowsFor(""), 150);
        QCOMPARE(rowsFor("2/1/19"), 150);
        QCOMPARE(rowsFor("2/1/1990"), 1);
        QCOMPARE(rowsFor("2/1/199"), 1);
        const ListedPatient row = picker().rows().front();
        QCOMPARE((QStringList{row.label, row.name, row.identificationNumber, row.dateOfBirth, row.doctor}),
                 (QStringList{"", "n/a", "n/a", "2/1/1990", "n/a"}));
        QCOMPARE(rowsFor(""), 150);
    }

    void labelsOfTwoLinesAreShownAndFoundOnOne()
    {
        createPatient("Miller\nJane");
        const qint64 john = createPatient("Miller\nJohn");
        const qint64 session = createSession(std::nullopt);
        m_dialogs->associateSessions({TrendSessionType::ContinuousData, {session}}, done());
        picker().setFilter("miller / jo");
        QCOMPARE(picker().rowCount(), 1);
        const int label = picker().roleNames().key("label");
        QCOMPARE(picker().index(0).data(label), QVariant("Miller / John"));
        picker().selectOnly(0);
        accept();
        QCOMPARE(patientOf(session), john);

        m_dialogs->editPatient(john, done());
        QCOMPARE(openForm().property("patientLabel"), QVariant("Miller / John"));
        openForm().setProperty("patientLabel", "Miller / Johnny");
        accept();
        QCOMPARE(library().patientRepo.getPatient(john)->label, QStringLiteral("Miller\nJohnny"));
    }

    void unassociatingNamesThePatient()
    {
        const qint64 patientId = createPatient("Müller\nJane");
        const std::vector sessions{createSession(std::nullopt), createSession(patientId)};
        const auto unassociate = [&] {
            m_dialogs->unassociateSessions({TrendSessionType::ContinuousData, sessions}, done(),
                                           QStringLiteral("Is it another's?"));
        };
        unassociate();
        QCOMPARE(m_overlays->questions.back().title, QStringLiteral("Is it another's?"));
        QVERIFY(m_overlays->questions.back().text.startsWith(
            QStringLiteral("Data is currently associated to patient Müller / Jane.\n")));
        QVERIFY(m_overlays->questions.back().text.endsWith("\n2 continuous sessions"));
        m_overlays->questions.back().accepted();
        QVERIFY(!patientOf(sessions.back()));
        QCOMPARE(patients().at(0).count_continuous_sessions, 0);
        QCOMPARE(m_done, 1);
        unassociate();
        QCOMPARE(m_overlays->questions.size(), 1u);
        QCOMPARE(m_overlays->messages.back().text, QString(OverlayTexts::TREND_UNASSOCIATE_NO_PATIENT_MSG));
    }

private:
    DataLibrary &library() { return m_model->library; }
    std::vector<PatientRow> patients() { return library().database.getAllItems<PatientRow>(); }
    QStringList allRows()
    {
        QStringList rows;
        for (const char *table : {"patient", "continuous_session"})
            rows += runSql(library().database.path(), QStringLiteral("SELECT * FROM ") + table);
        return rows;
    }
    std::function<void()> done()
    {
        return [this] { ++m_done; };
    }

    QString described() { return m_overlays->forms.back().properties["sessions"].toString(); }
    PatientForm &openForm() { return shown<PatientForm>("patient"); }
    PatientPickerList &picker() { return shown<PatientPickerList>("patients"); }
    template <class Model> Model &shown(const char *property)
    {
        for (const Form &form : m_overlays->forms) {
            if (form.properties.contains(property))
                return *form.properties[property].value<Model *>();
        }
        qFatal("not open");
    }
    void accept()
    {
        const Form form = m_overlays->forms.back();
        m_overlays->forms.pop_back();
        form.accepted();
    }

    qint64 createPatient(const QString &label)
    {
        return library().patientRepo.createPatient({.label = label}).patient_id;
    }
    void createPatients(int amount)
    {
        library().database.transaction([&] {
            for (int i = 0; i < amount; ++i)
                createPatient(QStringLiteral("Patient %1").arg(i, 4, 10, QLatin1Char('0')));
        });
    }
    qint64 createSession(std::optional<qint64> patientId)
    {
        const qint64 id = library().continuousRepo.createContinuousSession({}).continuous_session_id;
        give(id, patientId);
        return id;
    }
    void give(qint64 sessionId, std::optional<qint64> patientId)
    {
        library().continuousRepo.associateSessions({sessionId}, patientId);
    }
    std::optional<qint64> patientOf(qint64 sessionId)
    {
        return library().continuousRepo.getContinuousSession(sessionId)->patient_id;
    }

    std::unique_ptr<TestModel> m_model;
    std::unique_ptr<RememberedOverlays> m_overlays;
    std::unique_ptr<PatientDialogs> m_dialogs;
    int m_done = 0;
    qint64 m_session = 0;
    qint64 m_other = 0; // a patient
};

QTEST_GUILESS_MAIN(PatientDialogsTest)
#include "PatientDialogsTest.moc"
