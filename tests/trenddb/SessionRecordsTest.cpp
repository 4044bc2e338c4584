/*
 * Checks how readSessionRecords() turns a device's stored spot checks into groups of decoded
 * checks ordered by time. A test describes its records, writeSessionRecords() lays them out in
 * slots in a file in the temporary folder, and the reader adds what it finds to the shared
 * records, which pulses() renders as text for comparison. Qt Test calls init() before each test
 * function and each data row, so a case starts without a file and without groups, while several
 * reads within one test add up. Ages of checks are given in seconds before the last capture.
 */
#include "trenddb/SessionRecords.h"
#include "foundation/DateTimeFormatter.h"
#include "support/SessionRecordFile.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trenddb/ParseStatus.h"

#include <QtTest>

using namespace ChannelConstants;
using namespace SpotCheckConstants;

namespace {
constexpr qint64 LAST_CAPTURE_MS = 1'600'000'000'000; // 2020-09-13 12:26:40 UTC
constexpr qint32 TIME_INDEX = 5000;
// The device counts seconds while its time index advances once in two, so index 5000 belongs to
// counter second 10000, the moment of LAST_CAPTURE_MS. A check made 90 seconds earlier therefore
// stores 9910.
constexpr qint32 LAST_COUNTER_SEC = 2 * TIME_INDEX;
const QString SERIAL = QStringLiteral("1000012345");

StoredSpotCheck pulseCheck(qint32 secondsAgo, double rate, const QString &label = {})
{
    return {VITAL_SIGN_SPOTCHECK_INFO_TYPE, vitalSignsPayload({{"Tandel", {pulse(rate)}}}),
            LAST_COUNTER_SEC - secondsAgo, label};
}

// Needs a second slot, in which the pulse is told.
StoredSpotCheck longPulseCheck(qint32 secondsAgo, double rate, const QString &label = {})
{
    std::vector<StoredVitalSign> signs(20, {1, 1, 0});
    signs.push_back(pulse(rate));
    return {VITAL_SIGN_SPOTCHECK_INFO_TYPE, vitalSignsPayload({{"Tandel", signs}}),
            LAST_COUNTER_SEC - secondsAgo, label};
}
} // namespace

class SessionRecordsTest : public QObject {
    Q_OBJECT

    QTemporaryDir folder;
    TavrekDevice device;
    // Grows with each read in a test; only init() empties it.
    DeviceSpotChecks records;

    // Takes the file by value, so setting the serial number leaves the caller's file as it was.
    // The writer masks labels with that number and the reader needs the same one from the device,
    // which init() sets.
    void read(SessionRecordFile file, const ParseOptions &options = {})
    {
        file.serialNumber = SERIAL;
        writeSessionRecords(device.path, file);
        readSessionRecords(device, options, {}, records);
    }

    // "<seconds before the last capture>: <pulse>" of each check, latest last.
    QString pulses() const
    {
        QStringList texts;
        for (const SpotCheckGroup &group : records.groups) {
            for (const auto &[time, check] : group.sessions) {
                // Each decoded check must hold a pulse with at least one sample, for neither the
                // pointer nor the list is tested before use.
                const Parameter *pulse = check->findParam(CHANNEL_TANDEL_ID, TandelConstants::PR_ID);
                texts << QStringLiteral("%1: %2")
                             .arg((LAST_CAPTURE_MS - time) / 1000)
                             .arg(pulse->samples.front().value);
            }
        }
        return texts.join(QStringLiteral(", "));
    }

private slots:
    // The folder outlives the single test, so the file must go as well, or a test that expects a
    // device without spot checks would read its predecessor's.
    void init()
    {
        device = {};
        device.path = folder.path();
        device.serialNumber = SERIAL;
        device.timeZone = QLatin1String(GMT);
        device.storedTimeIndex = TIME_INDEX;
        device.info.trendVersion = TrendDBConstants::TREND_VERSION_1010;
        device.info.lastCaptureMs = LAST_CAPTURE_MS;
        records = {};
        QFile::remove(folder.filePath(QStringLiteral("sessionRecords.dat")));
    }

    void fullRingIsReadFromItsOldestSlot()
    {
        // Slots 2 and 3, then 4 and 0, then 1. The last record has the time of the first and replaces it.
        const QString names = QStringLiteral("Nurse\nAda");
        // Four records fill five slots, as the long one takes two. With the oldest in slot 2, the
        // long record starts in slot 4 and goes on in slot 0, so the reader must join its parts
        // across the end of the file.
        read({.records = {pulseCheck(90, 61), pulseCheck(80, 62), longPulseCheck(70, 63, names),
                          pulseCheck(90, 64)},
              .firstSlot = 2});
        QCOMPARE(pulses(), QStringLiteral("90: 64, 80: 62, 70: 63"));

        const SpotCheckGroup &group = records.groups.front();
        QCOMPARE(spotCheckType(group.key.eventInfoType), std::optional(SpotCheckTypeEnum::VitalSign));
        // The label must survive the wrap too; its second line is the patient.
        QCOMPARE(group.sessions.at(LAST_CAPTURE_MS - 70'000)->patientLabel, QStringLiteral("Ada"));
    }

    void recordWithoutItsStartIsSkipped()
    {
        // The ring has overwritten the slot in which the long record began. What is left of it
        // cannot be decoded and must not be taken for a record of its own, nor hide the sound one
        // behind it.
        read({.records = {longPulseCheck(90, 61), pulseCheck(80, 62)}, .firstSlot = 1, .lostSlots = 1});
        QCOMPARE(pulses(), QStringLiteral("80: 62"));
    }

    void damagedRecordCostsNoOther()
    {
        StoredSpotCheck damaged = pulseCheck(80, 62);
        // The spoilt record lies between two sound ones, so the reader has to find the next record
        // although this one fails to decode. The free slots must not show up as checks either.
        damaged.payload[1] = char(200); // channels that are not there
        read({.records = {pulseCheck(90, 61), damaged, pulseCheck(70, 63)}, .freeSlots = 2});
        QCOMPARE(pulses(), QStringLiteral("90: 61, 70: 63"));
    }

    void damagedFileIsRefused()
    {
        readSessionRecords(device, {}, {}, records); // a device without spot checks has none

        try {
            // QFAIL leaves the test function, so the truncated files below are tried only once the
            // unknown version has been refused.
            read({.records = {pulseCheck(90, 61)}, .version = 2});
            QFAIL("read a file of an unknown version");
        } catch (const ParserError &error) {
            QCOMPARE(error.status.value, 218);
        }

        writeSessionRecords(device.path, {.records = {pulseCheck(90, 61), pulseCheck(80, 62)}});
        QFile file(folder.filePath(QStringLiteral("sessionRecords.dat")));
        // The sizes shrink, so each resize cuts further: first after one of two slots, then inside
        // the header, then to nothing.
        for (const int size : {SESSION_RECORDS_FILE_HEADER_SIZE + SESSION_RECORDS_SLOT_SIZE, 8, 0}) {
            QVERIFY(file.resize(size));
            QVERIFY_EXCEPTION_THROWN(readSessionRecords(device, {}, {}, records), ShortDataError);
        }
        // Even the first record, complete in the longest of the cut files, must not have been
        // added.
        QVERIFY(records.groups.empty());
    }

    void recordsThatAreNotDecodedCountForTheTimeRange()
    {
        StoredSpotCheck otherVersion = pulseCheck(90, 61);
        otherVersion.payloadVersion = 2;
        const StoredSpotCheck noSpotCheck{0x81600000, {}};
        // With only another type enabled, the two pulse checks are left undecoded, yet their times
        // still have to reach their group.
        read({.records = {otherVersion, noSpotCheck, pulseCheck(80, 62), pulseCheck(70, 63)}},
             {.enabledSpotChecks = {ZORB_SPOTCHECK_INFO_TYPE}});
        QCOMPARE(pulses(), QString());
        // The default options do not help here, because it is the payload version that keeps this
        // record from being decoded. Its group exists already, so the number of groups stays at
        // two.
        read({.records = {otherVersion}});
        QCOMPARE(pulses(), QString());
        QCOMPARE(records.groups.size(), size_t(2));
        // The range starts at 80 seconds, not at 90, so the record with the other payload version
        // is kept out of this group.
        QCOMPARE(records.groups[1].minTimeMs, LAST_CAPTURE_MS - 80'000);
        QCOMPARE(records.groups[1].maxTimeMs, LAST_CAPTURE_MS - 70'000);
    }

    void checksOfTwoDevicesComeTogether()
    {
        read({.records = {pulseCheck(90, 61)}});
        // This overwrites the file of the first read, so the check at 90 seconds can come only
        // from what records already held.
        read({.records = {pulseCheck(80, 62)}});
        QCOMPARE(pulses(), QStringLiteral("90: 61, 80: 62"));
    }

    void timesAreThoseOfTheDevicesClock_data()
    {
        QTest::addColumn<QString>("zone");
        QTest::addColumn<int>("hours");
        QTest::newRow("none told") << QStringLiteral("GMT") << 0;
        // In September Berlin is two hours ahead of GMT, so the times move by 2 x 3,600,000 ms. A
        // zone that cannot be found counts as GMT.
        QTest::newRow("in summer") << QStringLiteral("Europe/Berlin") << 2;
        QTest::newRow("unknown") << QStringLiteral("Nowhere/Land") << 0;
    }
    void timesAreThoseOfTheDevicesClock()
    {
        QFETCH(QString, zone);
        device.timeZone = zone;
        device.clockOffsetMs = 5000; // moves samples and events alone
        read({.records = {pulseCheck(0, 61)}});
        QTEST(static_cast<int>((records.groups.front().minTimeMs - LAST_CAPTURE_MS) / 3'600'000), "hours");
    }

    void labelsNameThePeople_data()
    {
        QTest::addColumn<quint32>("infoType");
        QTest::addColumn<QString>("label");
        QTest::addColumn<QString>("patient");
        QTest::addColumn<QString>("other"); // clinician or mother
        QTest::newRow("vital signs") << VITAL_SIGN_SPOTCHECK_INFO_TYPE << "Nurse\nAda"
                                     << "Ada"
                                     << "Nurse";
        QTest::newRow("clinician alone") << VITAL_SIGN_SPOTCHECK_INFO_TYPE << "Nurse"
                                         << ""
                                         << "Nurse";
        QTest::newRow("blank patient") << VITAL_SIGN_SPOTCHECK_INFO_TYPE << "Nurse\n "
                                       << ""
                                       << "Nurse";
        // A missing clinician is written as "--", whereas a missing patient stays empty.
        QTest::newRow("patient alone") << VITAL_SIGN_SPOTCHECK_INFO_TYPE << "\nAda"
                                       << "Ada"
                                       << "--";
        QTest::newRow("screening") << CCHD_SPOTCHECK_INFO_TYPE << "Mother\nChild"
                                   << "Child"
                                   << "Mother";
        QTest::newRow("total haemoglobin") << ZORB_SPOTCHECK_INFO_TYPE << "Ada"
                                           << "Ada"
                                           << "";
    }
    void labelsNameThePeople()
    {
        QFETCH(quint32, infoType);
        QFETCH(QString, label);
        const QByteArray nothingMeasured(60, '\0');
        const SessionRecordFile file{.records = {{infoType, nothingMeasured, 0, label}}};

        // Looks the check up anew on each call. The reads below store the same time, so a later
        // check replaces the earlier one and a kept pointer would show old labels.
        const auto check = [this] { return records.groups.front().sessions.begin()->second; };
        const auto other = [&check] {
            if (const auto vitalSigns = std::dynamic_pointer_cast<const VitalSignSpotCheck>(check()))
                return vitalSigns->clinicianLabel;
            const auto screening = std::dynamic_pointer_cast<const CCHDSpotCheck>(check());
            return screening ? screening->motherLabel : QString();
        };

        read(file);
        QTEST(check()->patientLabel, "patient");
        QTEST(other(), "other");

        device.serialNumber.clear(); // nothing takes the mask off
        // The file is still masked with SERIAL, but the device no longer knows it, so the label
        // has to come out empty rather than garbled.
        read(file);
        QCOMPARE(check()->header.label, QString());

        device.info.trendVersion = TrendDBConstants::TREND_VERSION_1007;
        // The constant file never got a serial number, since read() changed only its own copy.
        // With this trend version the labels are readable although the device has no number.
        writeSessionRecords(device.path, file); // in plain
        readSessionRecords(device, {}, {}, records);
        QTEST(check()->patientLabel, "patient");
        QTEST(other(), "other");
    }
};

QTEST_GUILESS_MAIN(SessionRecordsTest)
#include "SessionRecordsTest.moc"
