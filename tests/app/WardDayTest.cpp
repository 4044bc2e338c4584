// A ward's day from the first download to the last deletion, as one person works through it: correct steps
// must not do harm together.
#include "ProgramTest.h"
#include "foundation/FileHelper.h"
#include "support/SessionRecordFile.h"
#include "support/SimulatedInstrument.h"
#include "support/TavrekFolder.h"
#include "support/ZipArchive.h"
#include "trend/catalogue/InfoTypes.h"

using namespace std::chrono_literals;

// Drives the program through its window in one long test whose steps build on each other:
// downloads from a simulated monitor, giving recordings and spot checks to patients, deleting a
// patient, combining and un-combining, and deleting an import. Between the stages belongings() and
// notes() read the library back as lines of text, which are compared with what the patients should
// still have. The order of the steps matters, since later ones expect what earlier ones left. All
// times are counted from one fixed moment, so the second download describes the same recordings by
// a clock that has moved.
class WardDayTest : public ProgramTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void eachPatientKeepsWhatIsHis()
    {
        open();
        for (const char *label : {"Adams", "Brown", "Clark"})
            library().patientRepo.createPatient({.label = label});

        download(0s);
        takePicture(*m_window, "ward imported");
        give("1h 0min 0sec", "Adams");
        give("2h 0min 0sec", "Brown");
        give("3h 0min 0sec", "Brown");
        give("4h 0min 0sec", "Clark");
        // The checks have to come oldest first: checks[0] goes to Adams and is expected back as
        // "check 1", a number that belongings() counts by time.
        const std::vector<SpotCheckSession> checks = library().spotCheckRepo.list({.importId = 1}).rows;
        QCOMPARE(checks.size(), size_t(3));
        const char *const owners[] = {"Adams", "Brown", "Clark"};
        for (size_t i = 0; i < 3; ++i) {
            give(DateTimeFormatter().fromDeviceMillis(checks[i].spot_check_time_milliseconds), owners[i]);
        }
        takePicture(*m_window, "ward given");
        const QStringList given{"Adams: 60 check 1", "Brown: 120 180 check 2", "Clark: 240 check 3"};
        QCOMPARE(belongings(), given);
        // Marks all three checks now, so that the end of the test can tell rows that were kept
        // from rows that were written anew.
        for (const SpotCheckRow &check : library().database.getAllItems<SpotCheckRow>())
            library().spotCheckRepo.updateSpotCheckSession(
                check.spot_check_id, [&](SpotCheckRow &row) { row.comment = QStringLiteral("seen"); });

        press("PATIENTS");
        for (const char *label : {"Adams", "Brown", "Clark"}) {
            press(label);
            press("OK");
            QVERIFY(find("CONTINUOUS DATA"));
            QVERIFY(find(label));
            press("ALL PATIENTS");
        }
        press("Adams", Qt::RightButton);
        press("Delete patient");
        takePicture(*m_window, "ward delete");
        press("OK");
        // The check of Adams has to outlive him in the library. Numbers are places among all
        // checks, so Brown's would turn from "check 2" into "check 1" if the first one were gone.
        QCOMPARE(belongings(), given.mid(1));

        press("IMPORTS");
        QTest::mouseDClick(m_window, Qt::LeftButton, {}, centre(find(importText(1))));
        settle();
        press("2h 0min 0sec");
        press("3h 0min 0sec");
        press("Combine");
        press("OK");
        // Takes the last row for the combined recording, so nothing may add another recording
        // between the combining and this line.
        const std::vector<qint64> combined{
            library().database.getAllItems<ContinuousSessionRow>().back().continuous_session_id};
        for (const int hoursAgo : {6, 9}) {
            // Seconds since 1970 fit into 32 bits but milliseconds do not, hence 1000LL. The note
            // of 6 h ago belongs to the recording of 180 minutes and that of 9 h ago to the one of
            // 120, so un-combining has to share them out.
            PlacedEvent note{.timeMs = (m_morningSec - hoursAgo * 3600) * 1000LL,
                             .eventData = QStringLiteral("%1 h ago").arg(hoursAgo)};
            QVERIFY(library().editRepo.createNewManualEvent(note, combined));
        }
        takePicture(*m_window, "ward combined");
        press("UN-COMBINE");
        press("OK");
        giveSelected("Brown"); // whom they lost
        QCOMPARE(belongings(), given.mid(1));
        QCOMPARE(notes(), (QStringList{"120: 9 h ago", "180: 6 h ago"}));

        // The same monitor again, with its clock an hour further on: checks that are known already
        // must not be stored twice, and no patient may gain or lose anything.
        download(1h);
        QCOMPARE(library().database.countItems<SpotCheckRow>("1"), 3);
        QCOMPARE(belongings(), given.mid(1));

        press("all imports");
        press(importText(1), Qt::RightButton);
        press("Delete import");
        press("OK");
        // Recordings go with their import, but the checks stay with their patients. The numbers 2
        // and 3 show that the check without a patient is still there as well.
        QCOMPARE(belongings(), (QStringList{"Brown: check 2", "Clark: check 3"}));
        QCOMPARE(notes(), QStringList());
        for (const SpotCheckRow &check : library().database.getAllItems<SpotCheckRow>())
            QCOMPARE(check.comment, QStringLiteral("seen"));
        const QDir downloads(library().settings.getSetting(Settings::DATA_TRANSFERS_PATH).value());
        // Two downloads less one deleted import leave one folder.
        QCOMPARE(downloads.entryList(QDir::Dirs | QDir::NoDotAndDotDot).size(), 1);
    }

private:
    // Reads the import afresh, so it may be called only while that import is in the library.
    QString importText(qint64 importId)
    {
        return DateTimeFormatter().fromMillis(
            library().importRepo.getImport(importId)->import_date_milliseconds);
    }

    // The user's notes, behind the minutes of the recording that has them.
    QStringList notes()
    {
        QStringList all;
        for (const ContinuousSessionRow &session : library().database.getAllItems<ContinuousSessionRow>())
            for (const auto &note : library().editRepo.getManualEvents({session.continuous_session_id}))
                all += QStringLiteral("%1: %2").arg(session.duration_sec / 60).arg(note.eventData);
        return all;
    }

    void give(const QString &session, const char *patient)
    {
        press(session);
        giveSelected(patient);
    }
    // Needs something selected on the page. The first "Associate" opens the choice of patients and
    // the second confirms it.
    void giveSelected(const char *patient)
    {
        press("Associate");
        // The text must be exactly the name, and the overlay must be among the item's parents. For
        // a name on the page below, the climb ends at the root with null.
        const auto isToPick = [patient](const QQuickItem *item) {
            if (item->property("text").toString() != QLatin1String(patient))
                return false;
            while (item && !item->inherits("QQuickOverlay")) // the list below may name him, too
                item = item->parentItem();
            return item != nullptr;
        };
        QTRY_VERIFY(findItem(*m_window, isToPick));
        click(findItem(*m_window, isToPick));
        press("Associate");
    }

    // Of a monitor that nobody told the patients' names, and whose clock is ahead by this much.
    void download(std::chrono::seconds ahead)
    {
        using namespace TrendDBConstants;
        // Goes into the trend and into the check records, and is the same for each download, so
        // the second one comes from a monitor that is known.
        const QString serialNumber = QStringLiteral("1234567");
        const QTemporaryDir device;
        // The sessions have 1800 + 3600 + 5400 + 7200 = 18000 samples, as many as the channel has
        // values. With 2 s for each sample the first lasts 3600 s, which the window shows as "1h
        // 0min 0sec".
        TavrekDirectory trend{
            .sessions = {{1800, 900}, {3600, 900}, {5400, 900}, {7200}},
            .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                          .params = {{INFOTYPE_PARAM_SPO2, std::vector<double>(18000, 97)}}}},
            .lastCaptureSec = m_morningSec + static_cast<qint32>(ahead.count()),
            .serialNumber = serialNumber};
        writeTavrekDirectory(device.path(), trend);
        const auto check = [](int saturation, int counterSec) {
            return StoredSpotCheck{.infoType = SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                   .payload = vitalSignsPayload({{"Tandel", {spO2(saturation)}}}),
                                   .counterSec = counterSec};
        };
        writeSessionRecords(device.path(), {.records = {check(97, 3000), check(96, 10000), check(95, 25000)},
                                            .serialNumber = serialNumber});
        const QString archive = m_folder->filePath("archive");
        writeBytesToFile(archive, zippedFolder(device.path()), IfPresent::Replace);

        // Must live until the import has ended, since the program fetches the archive from it. The
        // connection below is saved for each download because it names this very instrument.
        const SimulatedInstrument monitor({"--file", "Trend.zip=" + archive});
        library().settings.saveSetting(
            Settings::CONNECTION_CONFIGS,
            {"Arbel",
             ConnectionTypeEnum::Tcp,
             {{"Arbel", {{}, TcpConfig{.ip = monitor.name(), .sslOption = false}}}}});
        // The first download starts from the home page, where the button has another name than on
        // the page where the second one starts.
        press(find("New Import") ? "New Import" : "Start Imports");
        press("Import");
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Successful"), 20'000);
        settle();
        press("OK");
    }

    // What the library holds of each patient: minutes of recordings, and spot checks by their place in the
    // day.
    QStringList belongings()
    {
        std::vector<qint64> checkTimes;
        for (const SpotCheckRow &check : library().spotCheckRepo.getAllSpotChecks())
            checkTimes.push_back(check.spot_check_time_milliseconds);
        // Once sorted, the place of a time plus one is the number of its check: of 10, 20 and 30,
        // the time 20 has index 1 and gives "check 2".
        std::ranges::sort(checkTimes);
        QStringList all;
        for (const PatientRow &patient : library().database.getAllItems<PatientRow>()) {
            QStringList recordings;
            for (const ContinuousSession &session :
                 library().continuousRepo.list({.patientId = patient.patient_id}).rows)
                recordings += QString::number(session.duration_sec / 60);
            for (const SpotCheckSession &check :
                 library().spotCheckRepo.list({.patientId = patient.patient_id}).rows)
                recordings += QStringLiteral("check %1")
                                  .arg(std::ranges::find(checkTimes, check.spot_check_time_milliseconds) -
                                       checkTimes.begin() + 1);
            all += patient.label + QStringLiteral(": ") + recordings.join(QLatin1Char(' '));
        }
        return all;
    }

    // Set once, when the test object is made, so that a slow run does not shift the second
    // download or the notes against the first download.
    const qint32 m_morningSec = static_cast<qint32>(QDateTime::currentSecsSinceEpoch());
};

QTEST_MAIN(WardDayTest)
#include "WardDayTest.moc"
