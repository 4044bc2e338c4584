#include "model/TrendLoader.h"
#include "support/Night.h"
#include "support/QZDump.h"
#include "support/SessionRecordFile.h"
#include "support/TestModel.h"
#include "trend/Trimming.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using namespace ChannelConstants;
using namespace TandelConstants;
using namespace TrendDBConstants;
using enum EventStateEnum;

namespace {

// All trends here end 100 seconds after the device began to count.
constexpr int SAMPLES = 50;
constexpr qint32 END_SEC = SAMPLES * SAMPLE_PERIOD_SEC;

constexpr quint32 PUMP_OFF = 0xA5; // unknown to the catalogue

DownloadInfo downloadInfo()
{
    DownloadInfo info;
    info.downloadTimeMs = 1'600'003'600'500;
    info.serialNumber = QStringLiteral("1000");
    info.attachedCorvin4SerialNumber = QStringLiteral("2000");
    return info;
}

std::vector<double> samples(double value)
{
    return std::vector<double>(SAMPLES, value);
}
const std::vector<double> INVALID = samples(0);

TavrekDirectory device(std::vector<TavrekChannel> channels)
{
    return {.sessions = {{SAMPLES}}, .channels = std::move(channels), .names = {{PUMP_OFF, "PUMP_OFF"}}};
}

std::shared_ptr<const LoadedTrend> load(const std::vector<TavrekChannel> &channels)
{
    const QTemporaryDir folder;
    writeTavrekDownload(folder.path(), device(channels), downloadInfo());
    return loadTrend(folder.path()).trend;
}

// "PUMP_OFF 10-18, ...", in seconds of the device's count.
QString textOf(const std::vector<DeviceEvent> &events, const LoadedTrend &trend)
{
    const auto second = [&trend](qint64 ms) { return (ms - trend.endMs) / 1000 + END_SEC; };
    QStringList texts;
    for (const DeviceEvent &event : events) {
        texts << QStringLiteral("%1 %2-%3")
                     .arg(event.label())
                     .arg(second(event.timeMs))
                     .arg(second(event.timeMs + event.durationMs()));
    }
    return texts.join(QStringLiteral(", "));
}

// "97 to 99, 2 gaps, 12 low alarms of 434 s"
QString summaryOf(const LoadedTrend &trend, int paramId)
{
    const Parameter &param = *trend.channelDataMap.findParam(paramId);
    const TimeRange all{trend.startMs, trend.endMs};
    const TrimmedData shown(param, all);
    int alarms = 0;
    qint64 alarmMs = 0;
    for (const DeviceEvent *event : shownEvents(param, {}, all)) {
        if (event->kind.value != ExceptionConstants::ALARM_LOW_ID)
            continue;
        ++alarms;
        alarmMs += event->durationMs();
    }
    return QStringLiteral("%1 to %2, %3 gaps, %4 low alarms of %5 s")
        .arg(shown.stats.lowest)
        .arg(shown.stats.highest)
        .arg(param.gaps.size())
        .arg(alarms)
        .arg(alarmMs / 1000);
}

} // namespace

Q_DECLARE_METATYPE(TavrekSession)
Q_DECLARE_METATYPE(TavrekEvent)

class TrendLoaderTest : public QObject {
    Q_OBJECT

private slots:
    void theSystemChannelTellsEventsAlone()
    {
        const auto event = [](quint32 infoType, qint32 second, EventStateEnum state, EventStatusEnum status) {
            return TavrekEvent{.infoType = infoType, .counterSec = second, .state = state, .status = status};
        };
        using enum EventStatusEnum;
        const auto trend =
            load({{.key = TAVREK_KEY_ARBEL_SYSTEM,
                   .events = {event(PUMP_OFF, 10, ACTIVE, AUDIO),
                              event(PUMP_OFF, 20, ACTIVE, VISUAL),
                              event(PUMP_OFF, 30, INACTIVE, NONE),
                              event(PUMP_OFF, 40, ACTIVE, NONE),
                              {.infoType = INFOTYPE_EVENT_USER_DEF, .counterSec = 50, .payload = 3}}}});
        QVERIFY(trend);
        QVERIFY(trend->channelDataMap.channels.isEmpty());
        QCOMPARE(textOf(trend->systemEventList, *trend),
                 QStringLiteral("PUMP_OFF Audible 10-18, PUMP_OFF Visual 20-30, PUMP_OFF 40-100"));

        const std::vector<PlacedEvent> userAdded = {
            {.timeMs = trend->endMs, .eventData = QStringLiteral("Home")},
            {.timeMs = trend->startMs, .eventData = QStringLiteral("Bed")}};
        QStringList labels;
        for (const PlacedEvent &manualEvent : allManualEvents(*trend, userAdded))
            labels << manualEvent.label();
        QCOMPARE(labels, (QStringList{"Bed", "OR Routine Intubated", "Home"}));
    }

    // The next patient has alarms of his own.
    void alarmsEndWithTheRecording_data()
    {
        QTest::addColumn<std::vector<TavrekSession>>("sessions");
        QTest::addColumn<std::vector<TavrekEvent>>("records");
        QTest::addColumn<QString>("events");
        using Sessions = std::vector<TavrekSession>;
        using Records = std::vector<TavrekEvent>;
        const auto alarm = [](qint32 second, EventStateEnum state, qint16 previousRepeat = 0) {
            return TavrekEvent{.infoType = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO,
                               .counterSec = second,
                               .state = state,
                               .status = EventStatusEnum::NONE,
                               .previousRepeat = previousRepeat};
        };
        const auto named = [](const char *first, const char *second) {
            return Sessions{{.on = 20, .patientLabel = first}, {.on = 30, .patientLabel = second}};
        };
        const Sessions twoPatients{{20, 5}, {25}}; // until second 40, and from second 52 on
        QTest::newRow("ended after the pause")
            << twoPatients << Records{alarm(30, ACTIVE), alarm(60, INACTIVE)} << "SpO₂ Alarm Low 30-40";
        QTest::newRow("begun anew") << twoPatients << Records{alarm(30, ACTIVE), alarm(60, ACTIVE)}
                                    << "SpO₂ Alarm Low 30-40, SpO₂ Alarm Low 60-100";
        QTest::newRow("as the monitor goes off and on")
            << twoPatients << Records{alarm(41, ACTIVE), alarm(49, ACTIVE), alarm(60, INACTIVE)}
            << "SpO₂ Alarm Low 41-41, SpO₂ Alarm Low 49-60";
        const Records overTheChange{alarm(30, ACTIVE), alarm(60, INACTIVE), alarm(70, ACTIVE)};
        const char *const twoAlarms = "SpO₂ Alarm Low 30-40, SpO₂ Alarm Low 70-100";
        const char *const asReported = "SpO₂ Alarm Low 30-60, SpO₂ Alarm Low 70-100";
        QTest::newRow("another patient without a pause") << named("Ada", "Bob") << overTheChange << twoAlarms;
        QTest::newRow("the same patient") << named("Ada", "Ada") << overTheChange << asReported;
        QTest::newRow("a name given later") << named("", "Ada") << overTheChange << asReported;
        QTest::newRow("a name taken away") << named("Ada", "") << overTheChange << twoAlarms;
        QTest::newRow("never ended") << named("Ada", "Bob") << Records{alarm(30, ACTIVE), alarm(70, ACTIVE)}
                                     << twoAlarms;
        Records setting = overTheChange;
        for (TavrekEvent &record : setting)
            record.type = EventTypeEnum::MODIFIER;
        QTest::newRow("a setting") << named("Ada", "Bob") << setting << asReported;
        TavrekSession lost{0};
        lost.isLost = true;
        QTest::newRow("in a lost session")
            << Sessions{{20, 5}, lost, {25}} << Records{alarm(30, ACTIVE), alarm(60, INACTIVE)}
            << "SpO₂ Alarm Low 30-40";
        QTest::newRow("before the trend")
            << Sessions{{0, 10}, {40}}
            << Records{alarm(1, ONE_SHOT), alarm(4, ACTIVE), alarm(30, INACTIVE, 1)} << "";
        QTest::newRow("begun before the trend, and anew")
            << twoPatients << Records{alarm(-15, ONE_SHOT), alarm(-10, ACTIVE), alarm(60, ACTIVE, 1)}
            << "SpO₂ Alarm Low 2-40, SpO₂ Alarm Low 60-100";
    }
    void alarmsEndWithTheRecording()
    {
        QFETCH(std::vector<TavrekSession>, sessions);
        QFETCH(std::vector<TavrekEvent>, records);
        constexpr int SAMPLES_BEFORE = 10; // the device counted them, too
        for (TavrekEvent &record : records)
            record.counterSec += SAMPLES_BEFORE * SAMPLE_PERIOD_SEC;
        TavrekDirectory monitor{.sessions = sessions,
                                .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                                              .params = {{INFOTYPE_PARAM_SPO2, samples(97)}},
                                              .events = records}},
                                .timeIndex = SAMPLES + SAMPLES_BEFORE};
        const DownloadInfo info = downloadInfo();
        const auto eventsIn = [](const QTemporaryDir &folder) {
            const auto trend = loadTrend(folder.path()).trend;
            return trend ? textOf(trend->channelDataMap.findParam(SPO2_ID)->events, *trend) : QString();
        };
        monitor.serialNumber = info.serialNumber;
        const QTemporaryDir alone;
        writeTavrekDownload(alone.path(), monitor, info);
        QTEST(eventsIn(alone), "events");

        const QTemporaryDir docked; // in a hub that recorded all the time
        monitor.serialNumber = *info.attachedCorvin4SerialNumber;
        writeTavrekDirectory(docked.filePath(QStringLiteral("TrendRemote")), monitor);
        writeTavrekDownload(docked.path(), device({}), info);
        QTEST(eventsIn(docked), "events");

        const QTemporaryDir nameless; // docked in a hub that alone knows the names
        for (TavrekSession &session : monitor.sessions)
            session.patientLabel.clear();
        writeTavrekDirectory(nameless.filePath(QStringLiteral("TrendRemote")), monitor);
        writeTavrekDownload(nameless.path(), {.sessions = sessions, .serialNumber = info.serialNumber}, info);
        QTEST(eventsIn(nameless), "events");
    }

    void everyChannelFindsItsPlace()
    {
        const std::vector<TavrekEvent> pumpOff = {
            {.infoType = PUMP_OFF, .counterSec = 10, .state = ACTIVE},
            {.infoType = PUMP_OFF, .counterSec = 30, .state = INACTIVE}};
        const auto trend = load({
            {.key = TAVREK_KEY_CORVIN_4_TANDEL,
             .params = {{INFOTYPE_PARAM_SPO2, samples(97)}, {INFOTYPE_PARAM_PR, INVALID}},
             .events =
                 {{.infoType = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, .counterSec = 90, .state = ACTIVE}}},
            {.key = TAVREK_KEY_ARBEL_GRAVLIN,
             .params = {{INFOTYPE_PARAM_GRAVLIN_RR, INVALID}},
             .events = pumpOff},
            {.key = TAVREK_KEY_ARBEL_EEG, .events = pumpOff},
            {.key = TAVREK_KEY_ARBEL_TEMPERATURE, .params = {{INFOTYPE_PARAM_TEMPERATURE, samples(37)}}},
            {.key = TAVREK_KEY_ARBEL_NIBP,
             .events =
                 {{.infoType = INFOTYPE_EVENT_NIBP_SYS_MEASUREMENT_READY, .counterSec = 50, .payload = 120}}},
            {.key = TAVREK_KEY_ARBEL_ORVANE, .params = {{INFOTYPE_ORVANE_ARF, samples(10)}}},
        });
        QVERIFY(trend);
        const ChannelDataMap &shown = trend->channelDataMap;
        QCOMPARE(shown.channels.keys(), (std::vector{CHANNEL_TANDEL_ID, CHANNEL_NIBPTEMP_ID}));
        QCOMPARE(textOf(shown.findParam(SPO2_ID)->events, *trend),
                 QStringLiteral("SpO₂ Alarm Low Audible:Visual 90-100"));
        QVERIFY(shown.findParam(PR_ID));

        // The device did not say how to read the angle.
        QCOMPARE(trend->excludedChannels, std::vector{CHANNEL_ORVANE_ID});
        const auto &withoutData = trend->eventsOfEmptyChannels;
        QCOMPARE(withoutData.size(), size_t(2));
        for (const int channel : {CHANNEL_NUVEX_ID, CHANNEL_CAPNOGRAPHY_ID})
            QCOMPARE(textOf(withoutData.at(channel), *trend),
                     QStringLiteral("PUMP_OFF Audible:Visual 10-30"));
    }

    void onlySensorsThatMeasuredStay()
    {
        const auto sensor = [](quint32 key, const std::vector<double> &rso2) {
            return TavrekChannel{.key = key,
                                 .params = {{INFOTYPE_RSO2, rso2}, {INFOTYPE_DELTA_CHB, INVALID}}};
        };
        const auto trend =
            load({sensor(TAVREK_KEY_ARBEL_REGOX_A1, INVALID), sensor(TAVREK_KEY_ARBEL_REGOX_A2, samples(61)),
                  sensor(TAVREK_KEY_ARBEL_REGOX_B1, INVALID)});
        QVERIFY(trend);
        const Channel *channel = trend->channelDataMap.channels.find(CHANNEL_REGOX_ID);
        QVERIFY(channel);
        QCOMPARE(channel->pods.keys(), std::vector{RegOxConstants::POD_1_ID});
        const auto &sensors = channel->pods.begin()->sensors;
        QCOMPARE(sensors.keys(), std::vector{RegOxConstants::SENSOR_2_ID});
        QCOMPARE(sensors.begin()->params.keys(), (std::vector{621, 625})); // rSO₂ and its change
    }

    // As "patient/session" on each device. Whose a session is, nobody guesses.
    void dockedDevicesShareTheirSessions_data()
    {
        QTest::addColumn<QString>("docked");
        QTest::addColumn<QString>("hub");
        QTest::addColumn<QString>("patient");
        QTest::newRow("known to the docked one") << "Ada/"
                                                 << "/"
                                                 << "Ada";
        QTest::newRow("known to the hub") << "/Night"
                                          << "Ada/Evening"
                                          << "Ada";
        QTest::newRow("session without a patient") << "/"
                                                   << "/Night"
                                                   << "Night";
        QTest::newRow("two patients") << "Bob/Night"
                                      << "Ada/Night"
                                      << "";
        QTest::newRow("two sessions without a patient") << "/Night"
                                                        << "/Evening"
                                                        << "";
    }
    void dockedDevicesShareTheirSessions()
    {
        QFETCH(QString, docked);
        QFETCH(QString, hub);
        const QTemporaryDir folder;
        const auto device = [](const QString &labels, const QString &serialNumber) {
            const QStringList label = labels.split(QLatin1Char('/'));
            return TavrekDirectory{
                .sessions = {{.on = 10, .off = 5, .patientLabel = label[0], .sessionLabel = label[1]}},
                .serialNumber = serialNumber};
        };
        const DownloadInfo info = downloadInfo();
        writeTavrekDirectory(folder.filePath(QLatin1String(TREND_FILE_NAME_DEVICE_CORVIN_4)),
                             device(docked, *info.attachedCorvin4SerialNumber));
        writeTavrekDownload(folder.path(), device(hub, info.serialNumber), info);

        const auto trend = loadTrend(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(trend->sessions.size(), size_t(1));
        QTEST(trend->sessions.front().patient(), "patient");
    }

    // The docked monitor measured all the time: first for Dan, then for Cyd.
    void anImportTellsForWhomThereIsNothing()
    {
        const auto sessionsOf = [](std::initializer_list<const char *> patients) {
            std::vector<TavrekSession> sessions;
            for (const char *patient : patients)
                sessions.push_back({.on = SAMPLES / static_cast<int>(patients.size()),
                                    .patientLabel = QString::fromLatin1(patient)});
            return sessions;
        };
        std::vector<double> angles = INVALID;
        std::fill_n(angles.begin() + 10, 10, 45); // Bob's, and the device did not say how to read them
        const DownloadInfo info = downloadInfo();
        const QTemporaryDir folder;
        writeTavrekDirectory(folder.filePath(QLatin1String(TREND_FILE_NAME_DEVICE_CORVIN_4)),
                             {.sessions = sessionsOf({"Dan", "Cyd"}),
                              .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                                            .params = {{INFOTYPE_PARAM_SPO2, samples(97)}}}},
                              .serialNumber = *info.attachedCorvin4SerialNumber});
        writeTavrekDownload(
            folder.path(),
            {.sessions = sessionsOf({"Ada", "Bob", "Cyd", "Eve", ""}),
             .channels = {{.key = TAVREK_KEY_ARBEL_NIBP,
                           .events = {{.infoType = INFOTYPE_EVENT_NIBP_SYS_MEASUREMENT_READY,
                                       .counterSec = 10,
                                       .payload = 120}}},
                          {.key = TAVREK_KEY_ARBEL_ORVANE, .params = {{INFOTYPE_ORVANE_ARF, angles}}}},
             .serialNumber = info.serialNumber},
            info);

        const auto trend = loadTrend(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(trend->sessions.size(), size_t(7));
        QStringList withoutData;
        for (const DeviceSession &session : trend->sessions) {
            if (!trend->holdsSamplesOf(session.range()))
                withoutData += session.patientLabel;
        }
        QCOMPARE(withoutData, (QStringList{"Bob", "Eve"}));
    }

    void aFolderLoadsOrTellsWhyNot_data()
    {
        QTest::addColumn<QString>("missing");
        QTest::addColumn<int>("status");
        QTest::newRow("whole") << "" << 110;
        QTest::newRow("record of the download") << "TrendDatabase.info" << 202;
        QTest::newRow("sessions") << "Trend/Sessions.dat" << 210;
    }
    void aFolderLoadsOrTellsWhyNot()
    {
        QFETCH(QString, missing);
        const QTemporaryDir folder;
        writeTavrekDownload(folder.path(), device({}), downloadInfo());
        QVERIFY(QDir(folder.path()).mkdir(QStringLiteral("TrendRemote"))); // nothing was docked
        QVERIFY(missing.isEmpty() || QFile::remove(folder.filePath(missing)));
        const auto [status, trend] = loadTrend(folder.path());
        QTEST(status.value, "status");
        QCOMPARE(trend != nullptr, missing.isEmpty());
    }

    void spotChecksOfSeveralFoldersStandApart()
    {
        const QTemporaryDir folder;
        const auto write = [&folder](const QString &name, double rate) {
            writeTavrekDownload(folder.filePath(name), device({}), downloadInfo());
            writeSessionRecords(folder.filePath(name + QStringLiteral("/Trend")),
                                {.records = {{.infoType = SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                              .payload = vitalSignsPayload({{"Tandel", {pulse(rate)}}})}},
                                 .serialNumber = downloadInfo().serialNumber});
            return folder.filePath(name);
        };
        const QString ada = write(QStringLiteral("Ada"), 60);
        const QString bob = write(QStringLiteral("Bob"), 80); // in the same second

        TestModel model;
        const auto load = [&model](const QStringList &folders) {
            std::vector<SpotCheckSession> stored;
            for (const QString &path : folders)
                stored.emplace_back().download_directory = path;
            return loadSpotChecks(model.library, stored);
        };
        const auto [status, records] = load({ada, bob});
        QVERIFY(status == ParseStatusEnum::COMPLETE);
        const auto pulseIn = [&records = records](const QString &download) {
            const auto &check = records.at(download).groups.at(0).sessions.begin()->second;
            return check->findParam(CHANNEL_TANDEL_ID, PR_ID)->samples.front().value;
        };
        QCOMPARE(pulseIn(ada), 60.0);
        QCOMPARE(pulseIn(bob), 80.0);

        const auto failed = load({ada, folder.filePath("Eve"), bob});
        QVERIFY(failed.status == ParseStatusEnum::NO_VALID_TREND_DIRECTORIES_FOUND);
        QVERIFY(failed.spotChecks.empty());
    }

    void aNightLoadsAsItWasSlept_data()
    {
        QTest::addColumn<bool>("isMonitor");
        QTest::newRow("monitor") << true;
        QTest::newRow("handheld") << false;
    }
    void aNightLoadsAsItWasSlept()
    {
        QFETCH(bool, isMonitor);
        const QTemporaryDir folder;
        if (isMonitor)
            writeTavrekDownload(folder.path(), nightOnMonitor(downloadInfo().serialNumber), downloadInfo());
        else // its clock is not the computer's
            writeQZDownload(folder.path(), qzDump(nightOnHandheld(QDate(2024, 3, 8).startOfDay())));
        const auto trend = loadTrend(folder.path()).trend;
        QVERIFY(trend);
        QCOMPARE(trend->downloadDateMs, isMonitor ? 1'600'003'600'000 : 1'710'000'000'000);
        QCOMPARE(trend->endMs - trend->startMs, (NIGHT_SEC - 2) * 1000);
        QCOMPARE(trend->channelDataMap.channels.length(), isMonitor ? 2 : 1);

        QCOMPARE(summaryOf(*trend, SPO2_ID), "81 to 98, 2 gaps, 19 low alarms of 434 s");
        QCOMPARE(summaryOf(*trend, PR_ID), "49 to 83, 2 gaps, 0 low alarms of 0 s");
        const Channel &tandel = *trend->channelDataMap.channels.find(CHANNEL_TANDEL_ID);
        const auto &sensorOff = isMonitor ? tandel.ownEvents : trend->systemEventList;
        QCOMPARE(sensorOff.size(), size_t(1));
        QCOMPARE(sensorOff.front().durationMs(), 12 * 60'000);
        if (!isMonitor)
            return;
        QCOMPARE(summaryOf(*trend, CapnographyConstants::CAPNO_RR_ID),
                 "1 to 16, 1 gaps, 20 low alarms of 442 s");
        QCOMPARE(trend->sessions.size(), size_t(2));
        QCOMPARE(trend->sessions.front().patientLabel, "Doe, Jane");
    }
};

QTEST_GUILESS_MAIN(TrendLoaderTest)
#include "TrendLoaderTest.moc"
