// Whole downloads, as they come from the devices and damaged in every way.
#include "trenddb/ParseDownload.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include "foundation/FileHelper.h"
#include "support/QZDump.h"
#include "support/SessionRecordFile.h"
#include "support/TavrekFolder.h"
#include "trend/catalogue/InfoTypes.h"

#include <QDirIterator>
#include <QLoggingCategory>
#include <QtTest>
#include <random>
#ifdef Q_OS_LINUX
#include <sys/resource.h>
#endif

using namespace TrendDBConstants;
using namespace SpotCheckConstants;
using TandelConstants::SPO2_ID;
using enum EventStateEnum;

using Writer = void (*)(const QString &folder);
// Lets a QVariant hold the function pointer, which addColumn and QFETCH need.
Q_DECLARE_METATYPE(Writer)

namespace {

// Length of each series below. The sessions, the size of the cut rings and the expected sample
// counts depend on it.
constexpr qint32 SAMPLES = 50;
constexpr qint64 LAST_CAPTURE_SEC = 1'600'000'000; // on the devices' clocks
const QString HUB_SERIAL = QStringLiteral("1000012345");

// A hub with all kinds of files, and a handheld docked in it.
void writeTavrek(const QString &folder)
{
    const std::vector<double> samples(SAMPLES, 30);
    // The first numbers of the hub's three sessions, 0, 30 and 20, add up to the 50 samples. The
    // named patient belongs to the second one, which the test finds as sessions.at(1).
    TavrekSession session{SAMPLES - 20, 10};
    session.patientLabel = QStringLiteral("Ada");
    const auto at = [](qint32 counterSec, quint32 infoType, EventStateEnum state, qint32 payload = 0) {
        return TavrekEvent{
            .infoType = infoType, .counterSec = counterSec, .state = state, .payload = payload};
    };
    // The payload of a text event is a position in the channel's texts. One text length from the
    // start lies "second", which the test expects.
    TavrekEvent text = at(40, INFOTYPE_EVENT_INST_PATIENT_ADMIT_STATE, ONE_SHOT, PAYLOAD_TEXT_BYTES);
    text.payloadType = TrendDBDataTypeEnum::STRING;
    const TavrekDirectory hub{
        .sessions = {{0, 5}, session, {20}},
        .channels = {{.key = TAVREK_KEY_ARBEL_ORVANE,
                      .params = {{INFOTYPE_ORVANE_ARF, samples}},
                      .events = {at(30, INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION, ACTIVE, 0x2D142D03)}},
                     {.key = TAVREK_KEY_ARBEL_NIBP,
                      .events = {at(60, INFOTYPE_EVENT_NIBP_SYS_MEASUREMENT_READY, ONE_SHOT, 120),
                                 at(60, INFOTYPE_EVENT_NIBP_DIA_MEASUREMENT_READY, ONE_SHOT, 80)}},
                     {.key = TAVREK_KEY_ARBEL_SYSTEM,
                      .events = {text, at(50, INFOTYPE_EVENT_USER_DEF, ONE_SHOT, 3)},
                      .payloadTexts = {"first", "second"}},
                     {.key = 0x10909010, .params = {{0x84000100, samples, TrendDBDataTypeEnum::FLOAT}}}},
        .serialNumber = HUB_SERIAL};
    DownloadInfo info;
    // One hour and half a second after LAST_CAPTURE_SEC, so that times moved to the download
    // differ clearly from times left on the device's clock.
    info.downloadTimeMs = 1600003600500;
    info.serialNumber = HUB_SERIAL;
    writeTavrekDownload(folder, hub, info);

    const QString hubPath = folder + QStringLiteral("/Trend");
    // 50 samples of 4 bytes make 200 bytes, so both files end with their last sample. A download
    // with such short rings still has to count as whole.
    for (const char *ring : {"/1020D000/82D00300.dat", "/10909010/84000100.dat"})
        QVERIFY(QFile::resize(hubPath + QLatin1String(ring), SAMPLES * 4)); // not used further yet
    // Describes the series 84000100 of channel 10909010 written above. The test finds that series
    // under the parameter ID 50'000.
    writeBytesToFile(hubPath + QStringLiteral("/ZRAParameters.csv"),
                     "#InfoType,Key,Manufacturer,ModelNumber,ChannelLabel,MetricLabel,UnitLabel,"
                     "DisplayPrecision,Color\n84000100,10909010,Maker,M1,Pump,Flow,mL/h,1,#00FF00\n");
    // Three kinds of spot check at three different counters, which have to come out as three
    // groups.
    writeSessionRecords(
        hubPath,
        {.records = {{.infoType = ZORB_SPOTCHECK_INFO_TYPE,
                      .payload = zorbPayload(60, {{1, 130}}),
                      .counterSec = 70},
                     {.infoType = CCHD_SPOTCHECK_INFO_TYPE, .payload = cchdPayload({}), .counterSec = 80},
                     {.infoType = VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                      .payload = vitalSignsPayload({{"Tandel", {pulse(61)}}}),
                      .counterSec = 90}},
         .serialNumber = HUB_SERIAL});
    writeBytesToFile(folder + QStringLiteral("/ADTPolicy.json"),
                     R"({"SysConfigAttribute:SystemPolicyVersion": 1001,
                         "SysConfigAttribute:CustomManualParameters": [{"name": "Pain"}]})");

    TavrekEvent repeated = at(40, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, ACTIVE, 85);
    repeated.previousRepeat = 1;
    // The handheld differs from the hub in version, write index and sample type, so one parse has
    // to cope with both devices, each with its own counter.
    writeTavrekDirectory(
        folder + QStringLiteral("/TrendRemote"),
        {.sessions = {{SAMPLES}},
         .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                       .params = {{INFOTYPE_PARAM_SPO2, samples, TrendDBDataTypeEnum::UINT8}},
                       .events = {at(10, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, ACTIVE, 85), repeated,
                                  at(60, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, INACTIVE)}}},
         .writeIndex = 10,
         .version = TREND_VERSION_1007});
}

void writeQZ(const QString &folder)
{
    writeQZDownload(folder, qzDumpOfAllRecordTypes());
}

// A parse ends in a trend that the rest of the program can rely on, or in the reason why there is none.
bool isSound(const ParseOutcome &outcome)
{
    // No trend is a sound result as long as the status does not claim success.
    if (!outcome.trend)
        return outcome.status != ParseStatusEnum::COMPLETE;
    for (const Channel &channel : outcome.trend->channelDataMap.channels) {
        for (const Parameter *param : channel.allParams()) {
            // Samples with equal times pass; a step back in time does not.
            if (!std::ranges::is_sorted(param->samples, {}, &Sample::ms))
                return false;
        }
    }
    return outcome.status == ParseStatusEnum::COMPLETE;
}

} // namespace

class ParseDownloadTest : public QObject {
    Q_OBJECT

    static void addDownloads()
    {
        QTest::addColumn<Writer>("write");
        QTest::newRow("Tavrek") << &writeTavrek;
        QTest::newRow("QZ") << &writeQZ;
    }

    // Thousands of times, so without waiting for the disk.
    static void overwrite(const QString &path, const QByteArray &bytes)
    {
        QFile file(path);
        // WriteOnly empties the file first, so a shorter content leaves no old tail. The file is
        // closed on return, and the next parse finds the bytes on their way out of Qt's buffer.
        QVERIFY(file.open(QIODevice::WriteOnly) && file.write(bytes) == bytes.size());
    }

    static std::vector<QString> filesBelow(const QString &folder)
    {
        std::vector<QString> files;
        for (QDirIterator found(folder, QDir::Files, QDirIterator::Subdirectories); found.hasNext();) {
            // An empty file has nothing to cut, and in changedBytes its size would be the divisor
            // of a modulo.
            if (QFileInfo(found.next()).size() > 0)
                files.push_back(found.filePath());
        }
        // The order of a directory depends on the file system. Sorted, the same random number
        // picks the same file on each computer.
        std::sort(files.begin(), files.end());
        return files;
    }

private slots:
    void everythingStandsOnItsClock()
    {
        const QTemporaryDir folder;
        writeTavrek(folder.path());
        const auto trend = parseDownload(folder.path()).trend;
        QVERIFY(trend);
        const ChannelDataMap &channels = trend->channelDataMap;
        // Samples and events: as far from the download as they were from the device's last sample.
        const auto secondsAgo = [&trend](qint64 timeMs) { return (trend->downloadDateMs - timeMs) / 1000; };
        for (const int param : {SPO2_ID, OrvaneConstants::ARF_ID, 50'000}) {
            const std::vector<Sample> &samples = channels.findParam(param)->samples;
            QCOMPARE(samples.size(), size_t(SAMPLES));
            // The division drops the half second, so 0 means less than one second from the
            // download.
            QCOMPARE(secondsAgo(samples.back().ms), 0);
        }
        const std::vector<Sample> &systolic = channels.findParam(NiBPConstants::SYS_ID)->samples;
        QCOMPARE(systolic.size(), size_t(1));
        QCOMPARE(systolic.front().value, 120.0);
        // The cuff measured at counter 60, so 70 s puts the hub's last sample at counter 130.
        QCOMPARE(secondsAgo(systolic.front().ms), 70);
        const auto &alarms = channels.findParam(SPO2_ID)->events;
        QCOMPARE(alarms.size(), size_t(3));
        // This alarm has counter 10 on the handheld, whose last sample thus lies at counter 100.
        // One shared offset for both devices would fail here or at the cuff.
        QCOMPARE(secondsAgo(alarms.front().timeMs), 90);
        const Channel *system = channels.channels.find(ChannelConstants::CHANNEL_SYSTEM_ID);
        QCOMPARE(system->manualEventList.size(), size_t(1));
        QCOMPARE(system->ownEvents.front().payload, QStringLiteral("second"));
        QCOMPARE(trend->sessions.at(1).patientLabel, QStringLiteral("Ada"));
        // Spot checks: as the device's clock stood.
        QCOMPARE(trend->spotChecks.groups.size(), size_t(3));
        // The first check has counter 70, which is 60 s before the hub's last sample at 130. It is
        // counted from LAST_CAPTURE_SEC and not from the download.
        QCOMPARE(trend->spotChecks.groups.front().minTimeMs, LAST_CAPTURE_SEC * 1000 - 60'000);
    }

    void spotChecksNeedNoChannels()
    {
        const QTemporaryDir folder;
        writeTavrek(folder.path());
        // A parse for spot checks alone must not open the channels, so their directory is taken
        // away on each device.
        for (const char *device : TREND_FILE_NAMES)
            QVERIFY(QFile::remove(folder.filePath(QLatin1String(device) + QStringLiteral("/Channels.dat"))));
        const auto trend = parseDownload(folder.path(), {.onlySpotChecks = true}).trend;
        QVERIFY(trend);
        QCOMPARE(trend->spotChecks.groups.size(), size_t(3));
        QVERIFY(trend->channelDataMap.channels.isEmpty());
    }

    // A folder in the place of a file is there, and cannot be read.
    void nothingPassesForAWholeDownload_data() { addDownloads(); }
    void nothingPassesForAWholeDownload()
    {
        QFETCH(const Writer, write);
        const QTemporaryDir folder;
        write(folder.path());
        // Without this, a download that is not whole to begin with would pass all the checks
        // below.
        QVERIFY(parseDownload(folder.path()).trend->isWhole);
        // The list is made after a parse, so it includes the summary that the parser itself keeps
        // beside a QZ dump.
        for (const QString &path : filesBelow(folder.path())) {
            const QByteArray content = readBytesFromFile(path);
            QVERIFY(QFile::remove(path) && QDir().mkdir(path));
            const auto trend = parseDownload(folder.path()).trend;
            QVERIFY2(!trend || !trend->isWhole, qPrintable(path));
            // The file comes back before the next one goes, so that each parse lacks exactly one.
            QVERIFY(QDir().rmdir(path));
            writeBytesToFile(path, content);
        }
    }

    void cutFiles_data() { addDownloads(); }
    void cutFiles()
    {
        QFETCH(Writer, write);
        const QTemporaryDir folder;
        write(folder.path());
        QVERIFY(parseDownload(folder.path()).trend);
        for (const QString &path : filesBelow(folder.path())) {
            const QByteArray whole = readBytesFromFile(path);
            // Files below 4000 bytes are tried at each length, larger ones at about 50: 10,000
            // bytes give steps of 200.
            const int step = whole.size() < 4000 ? 1 : whole.size() / 50;
            // Runs from one byte short down to the empty file. Each size is smaller than the last,
            // so the content need not be written back in between.
            for (int size = whole.size() - 1; size >= 0; size -= step) {
                QVERIFY(QFile::resize(path, size));
                QVERIFY2(isSound(parseDownload(folder.path())),
                         qPrintable(QStringLiteral("%1 bytes of %2").arg(size).arg(path)));
            }
            overwrite(path, whole);
        }
    }

    void changedBytes_data() { addDownloads(); }
    void changedBytes()
    {
        QFETCH(Writer, write);
        const QTemporaryDir folder;
        write(folder.path());
        const std::vector<QString> files = filesBelow(folder.path());
        // The seed is fixed, so the number of a failed round is enough to repeat it.
        std::mt19937 random(20240331);
        for (int round = 0; round < 500; ++round) {
            const QString &path = files[random() % files.size()];
            const QByteArray whole = readBytesFromFile(path);
            QByteArray changed = whole;
            // Two of the three draws may hit the same byte, or draw the value that is already
            // there, so a round can change fewer than three.
            for (int i = 0; i < 3; ++i)
                changed[static_cast<int>(random() % changed.size())] = static_cast<char>(random());
            overwrite(path, changed);
            // A complete trend is allowed too, since a changed byte may just be another valid
            // value.
            QVERIFY2(isSound(parseDownload(folder.path())),
                     qPrintable(QStringLiteral("round %1").arg(round)));
            overwrite(path, whole);
        }
    }

    // After all others.
    void noDamageTookMuchMemory()
    {
#if defined(Q_OS_LINUX) && !defined(NELVAR_SANITIZE) // which holds back what is freed
        // The kernel reports the peak over the life of the process, so one look at the end covers
        // all parses before it. Qt runs the slots in the order of their declaration; a test placed
        // after this one would escape it.
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        QVERIFY2(usage.ru_maxrss < 100'000, qPrintable(QString::number(usage.ru_maxrss))); // in kilobytes
#endif
    }
};

QTEST_GUILESS_MAIN(ParseDownloadTest)
#include "ParseDownloadTest.moc"
