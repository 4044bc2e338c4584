// The way to spot checks and back: from a patient and from an import, as charts and as cards.
#include "ProgramTest.h"
#include "support/Night.h"
#include "support/StoredDownload.h"

// Sends a running program through visits to spot checks and back, by clicks, double clicks and
// typed text. Before each test one download with its spot checks is stored in the library while
// the window is already open. A test goes to a patient or an import, opens checks from there,
// waits for the counter or heading that shows they are loaded, and lets the window settle before
// it acts again. What the screen shows is compared with the rows that the repository holds. The
// helpers at the end find list rows and controls that cannot be found by a text of their own.
class SpotCheckVisitTest : public ProgramTest {
    Q_OBJECT

private slots:
    void init()
    {
        begin();
        open();
        storeDownload(library(), [](const QString &folder) {
            writeTavrekDownload(folder, nightOnMonitor("1234567"));
            writeSessionRecords(folder + QStringLiteral("/Trend"), checksOfNight("1234567"));
        });
    }
    void cleanup() { end(); }

    void aPatientsChecksAreLookedAt()
    {
        openPatient();
        doubleClickCard(SpotCheckTypeEnum::VitalSign);
        // The counter appears once the checks are loaded, so it is waited for and not just looked
        // up.
        QTRY_VERIFY(find("1 / 5"));
        settle();
        QVERIFY(find("Doe, Jane") && find("Nurse 12"));
        QAccessible::setActive(true);
        int spoken = 0; // screen readers know nothing of the neighbours
        forEachSpoken(*QAccessible::queryAccessibleInterface(m_window), [&](const auto &control) {
            spoken += control.text(QAccessible::Name) == QLatin1String("Unassociate\nData");
        });
        // One button by this name is spoken, though five checks can be paged through.
        QCOMPARE(spoken, 1);
        look("spot checks as charts");
        // The index starts at 0 and the counter at 1, so 3 is shown as "4 / 5".
        m_program->spotChecks.setCurrentCheck(3);
        settle();
        QVERIFY(find("4 / 5"));
        showCards();
        look("spot checks as cards");
        press("Available data");

        doubleClickCard(SpotCheckTypeEnum::Zorb);
        QTRY_VERIFY(find("1 / 3"));
        settle();
        look("zorb checks as charts");
        press("Available data");

        // Cards of all kinds have no counter; the number of patients in the heading tells that
        // they are there.
        press("SHOW ALL AS CARDS");
        QTRY_VERIFY(find("1 Patient"));
        settle();
        look("spot checks of a patient");
        press("Available data");
        QVERIFY(find("CONTINUOUS DATA"));
        QVERIFY(!m_program->spotChecks.isOpen());
    }

    // Five ways out times two views make ten rows, and init and cleanup run around each of them,
    // so a row never meets the comment of the row before.
    void everyWayOutKeepsTheComment_data()
    {
        QTest::addColumn<QString>("way");
        QTest::addColumn<bool>("areSeveralKinds");
        for (const char *way : {"Available data", "PATIENTS", "IMPORTS", "Home", "E&xit"}) {
            QTest::addRow("%s, from one kind", way) << way << false;
            QTest::addRow("%s, from cards of all", way) << way << true;
        }
    }
    // From one kind, the comment is typed in two halves: "slept " among the charts, "badly" among
    // the cards. The result "slept badly" shows that the change of view keeps the first half and
    // that the second is added behind it. From cards of all kinds only "badly" is typed. No button
    // for saving is pressed; leaving has to be enough.
    void everyWayOutKeepsTheComment()
    {
        QFETCH(QString, way);
        QFETCH(bool, areSeveralKinds);
        openPatient();
        if (areSeveralKinds) {
            press("SHOW ALL AS CARDS");
        } else {
            doubleClickCard(SpotCheckTypeEnum::VitalSign);
            QTRY_VERIFY(find("1 / 5"));
            settle();
            click(firstTextField());
            typeText(*m_window, "slept ");
            showCards();
        }
        QTRY_VERIFY(firstTextField());
        settle();
        click(firstTextField());
        typeText(*m_window, "badly");
        if (way == "E&xit")
            press("&File");
        // Home is found by its object name, the other ways by the text they show. Exit is in the
        // File menu, which has to be open by now.
        click(way == "Home" ? m_window->findChild<QQuickItem *>("homeButton") : find(way));
        QTRY_VERIFY(!m_program->spotChecks.isOpen());
        settle();
        QStringList comments;
        for (const SpotCheckRow &check : checks())
            comments += check.comment;
        // Checks without a comment drop out here. What remains must be a single entry, so a
        // comment that was stored with a second check as well would fail the comparison.
        comments.removeAll({});
        QCOMPARE(comments, QStringList(areSeveralKinds ? "badly" : "slept badly"));
    }

    // Countries change them at short notice.
    void newRulesForItsTimeZoneLeaveACheckAsItWas()
    {
        openPatient();
        doubleClickCard(SpotCheckTypeEnum::Zorb);
        QTRY_VERIFY(find("1 / 3"));
        settle();
        click(firstTextField());
        typeText(*m_window, "dizzy");
        press("Available data");

        // Any row would do to find the folder, as init stores a single download.
        const QString folder = checks().front().download_directory;
        DownloadInfo info = readDownloadInfo(folder).info;
        // The signs of the Etc zones are reversed: Etc/GMT-1 is one hour ahead of UTC. A time
        // worked out anew from the folder could therefore differ from the stored one, and the
        // comment would no longer find its check.
        info.deviceTimeZone = QStringLiteral("Etc/GMT-1");
        writeDownloadInfo(folder, info);
        doubleClickCard(SpotCheckTypeEnum::Zorb);
        QTRY_VERIFY(find("1 / 3"));
        settle();
        QVERIFY(find("dizzy"));
        // The rows need a name of their own, because the iterator below points into them and
        // checks() returns a new vector at each call.
        const std::vector<SpotCheckRow> stored = checks();
        const auto commented = std::ranges::find(stored, QStringLiteral("dizzy"), &SpotCheckRow::comment);
        QCOMPARE(m_program->spotChecks.checks()->rows().front().entry.timeMs(),
                 commented->spot_check_time_milliseconds);
        look("a spot check after new rules for its time zone");
    }

    // Cancel must leave the count at 0 and OK raise it to 1. From the charts the way then leads
    // back to the patient, where two of three Zorb checks are left. Among cards the visit goes on
    // instead.
    void aCheckIsTakenFromAPatient()
    {
        openPatient();
        doubleClickCard(SpotCheckTypeEnum::Zorb);
        QTRY_VERIFY(find("1 / 3"));
        settle();
        press("Unassociate\nData");
        QVERIFY(find("UN-ASSOCIATE DATA"));
        press("Cancel");
        QVERIFY(find("1 / 3"));
        QCOMPARE(unassociated(), 0);
        press("Unassociate\nData");
        press("OK");
        QCOMPARE(unassociated(), 1);
        QVERIFY(find("ZORB SPOT CHECK (2)"));

        doubleClickCard(SpotCheckTypeEnum::VitalSign);
        QTRY_VERIFY(find("1 / 5"));
        settle();
        showCards();
        m_program->spotChecks.unassociate(0);
        settle();
        press("OK");
        QCOMPARE(unassociated(), 2);
        QVERIFY(find("1 Patient")); // the other cards stay in sight
        // The row stays in the list although its check has lost the patient, so there are still
        // five and not four.
        QCOMPARE(m_program->spotChecks.checks()->rowCount(), 5);
        look("one of many spot checks unassociated");
    }

    void cardsOfSeveralPatientsStay()
    {
        // All patients get the same label, yet the heading below still has to count two, so they
        // cannot be told apart by label alone.
        for (const PatientRow &patient : library().database.getAllItems<PatientRow>())
            library().patientRepo.updatePatient(patient.patient_id, [](PatientRow &row) {
                row.label = QStringLiteral("Featherstonehaugh-Cholmondeley, Twin B");
            });
        openImport();
        // Checks of an import are picked one by one by the time they show, then opened together.
        for (const SpotCheckRow &check : checks())
            press(timeText(check));
        press("Show");
        QTRY_VERIFY(find("2 Patients"));
        settle();
        look("spot checks of an import");
        // The heading falls from two patients to one, so this was the only check shown of its
        // patient.
        m_program->spotChecks.unassociate(indexOf(SpotCheckTypeEnum::CCHD));
        settle();
        press("OK");
        QVERIFY(find("1 Patient"));
        QCOMPARE(unassociated(), 1);
        // The row is looked up again by its type, as an index from before the change need not fit
        // the list any more. Roles are found by name, so their numbers do not matter here.
        const QModelIndex card = m_program->spotChecks.checks()->index(indexOf(SpotCheckTypeEnum::CCHD));
        for (const char *role : {"patientLabel", "patientName", "patientId"})
            QCOMPARE(card.data(card.model()->roleNames().key(role)), QVariant("-"));
        press("import");
        QVERIFY(find("all imports"));
    }

    void whatCannotBeShownIsNoDeadEnd()
    {
        // A check of a kind that is read no more, and one whose folder is gone.
        SpotCheckRow old = checks().front();
        // The copy keeps the patient and folder of a stored check, so it turns up on the page of
        // that patient.
        old.spot_check_id = 1;
        old.type = static_cast<int>(SpotCheckTypeEnum::Zazudav);
        library().spotCheckRepo.createSpotCheckSession(old);
        openPatient();
        doubleClickCard(SpotCheckTypeEnum::Zazudav);
        QTRY_VERIFY(find("Unable to view Trend Session"));
        settle();
        press("OK");
        library().spotCheckRepo.updateSpotCheckSession(
            1, [](SpotCheckRow &check) { check.download_directory += QStringLiteral("0"); });
        // This view loads all kinds at once, so one check without its folder is enough for the
        // message.
        press("SHOW ALL AS CARDS");
        QTRY_VERIFY(find("Trend Load Failed"));
        settle();
        QVERIFY(find("The supplied directory is not a valid Trend data directory. (200)"));
        press("OK");
        QVERIFY(!find("Loading.."));
        // After both failures a healthy kind must still open.
        doubleClickCard(SpotCheckTypeEnum::Zorb);
        QTRY_VERIFY(find("1 / 3"));
        settle();

        press("Delete Patient");
        press("OK");
        QVERIFY(find("ALL PATIENTS"));
        QVERIFY(!find("Doe, Jane") && find("Roe, Baby"));
    }

private:
    // Reads the repository at each call, so callers see what is stored at that moment.
    std::vector<SpotCheckRow> checks() { return library().spotCheckRepo.getAllSpotChecks(); }
    qsizetype unassociated()
    {
        // An empty optional equals a patient_id without a value, so this counts the checks that
        // belong to nobody.
        return std::ranges::count(checks(), std::optional<qint64>(), &SpotCheckRow::patient_id);
    }
    static QString timeText(const SpotCheckRow &check)
    {
        return DateTimeFormatter().fromDeviceMillis(check.spot_check_time_milliseconds);
    }
    // Gives the position of the first row of this type, or the number of rows if there is none.
    int indexOf(SpotCheckTypeEnum type)
    {
        const auto &rows = m_program->spotChecks.checks()->rows();
        return static_cast<int>(
            std::ranges::find(rows, type, [](const ListedSpotCheck &row) { return row.entry.type(); }) -
            rows.begin());
    }

    void openPatient()
    {
        press("Patients");
        press("Doe, Jane");
        press("OK");
    }
    void openImport()
    {
        press("Previous Imports");
        // The list fills after the page opens, and row 0 can be selected only once it is there.
        QTRY_VERIFY(m_program->imports.allImports()->rowCount() > 0);
        m_program->imports.allImports()->selectOnly(0);
        m_program->imports.viewSelectedImport();
        settle();
    }
    // The first of this kind on the patient's page.
    void doubleClickCard(SpotCheckTypeEnum type)
    {
        SinglePatientViewModel &patient = *m_program->patients.patientPage();
        for (QObject *list : patient.spotCheckLists()) {
            // A cast to a reference throws if a list is of another class, so such a list is not
            // passed over unnoticed.
            auto &sessions = dynamic_cast<SpotCheckSessionList &>(*list);
            if (sessions.sessionTypeValue() != static_cast<int>(type))
                continue;
            // With three rows this selects row 2, which the visit then shows as "1 / 3".
            sessions.selectOnly(sessions.rowCount() - 1); // newest first
            patient.showSelected();
        }
    }
    QQuickItem *firstTextField() const
    {
        QQuickItem *first = nullptr;
        // The walk goes on after a match, so the test for an earlier one keeps the first. Without
        // any text field the answer is null, which callers can wait on.
        forEachVisibleItem(m_window->contentItem(), [&first](QQuickItem *item) {
            if (!first && item->inherits("QQuickTextInput"))
                first = item;
        });
        return first;
    }
    void showCards()
    {
        // The button is known by its tool tip. Items without that property give an empty text and
        // do not match.
        click(findItem(*m_window, [](const QQuickItem *item) {
            return item->property("toolTipText").toString() == QLatin1String("Cards");
        }));
        settle();
    }
};

QTEST_MAIN(SpotCheckVisitTest)
#include "SpotCheckVisitTest.moc"
