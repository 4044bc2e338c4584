#include "trenddb/TavrekEvents.h"
#include "trend/catalogue/Parameters.h"

#include "foundation/FileHelper.h"
#include "foundation/NumberText.h"
#include "support/TavrekFolder.h"
#include "trend/InfoTypeLookup.h"
#include "trend/catalogue/InfoTypes.h"
#include "trenddb/ParseStatus.h"

#include <QtTest>

using namespace TrendDBConstants;
using enum EventStateEnum;

Q_DECLARE_METATYPE(TavrekChannel)

// All times are seconds since the trend's first sample, on the computer's clock. That of the device is late.
namespace {

constexpr qint32 SAMPLES = 70'000;
constexpr qint32 TIME_INDEX = 200'000; // of the last sample; the device has overwritten the earliest ones
constexpr qint32 COUNTER_AT_START = 2 * (TIME_INDEX - SAMPLES + 1);
constexpr qint64 START_MS = 1'600'000'000'000;

constexpr quint32 NAMED = 0x81699900; // events that the catalogue lacks
constexpr quint32 NAMELESS = 0x8169AA00;
constexpr quint32 LOW = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO;
constexpr quint32 HIGH = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_HI;

TavrekDevice deviceOf(int version = TREND_VERSION_1010)
{
    TavrekDevice device;
    device.clockOffsetMs = 500'000;
    device.storedTimeIndex = TIME_INDEX;
    device.info.timeIndex = TIME_INDEX;
    device.info.trendVersion = version;
    device.info.totalOnlineAndOfflineSampleCount = SAMPLES;
    device.info.startMs = START_MS - device.clockOffsetMs;
    device.info.lastCaptureMs = device.info.startMs + (SAMPLES - 1) * SAMPLE_PERIOD_MS;
    const qint64 endMs = START_MS + SAMPLES * SAMPLE_PERIOD_MS;
    device.stays = {{0, endMs, endMs - SAMPLE_PERIOD_MS}};
    return device;
}

// As the parser leaves the trend before it reads the channel's events.
ParsedTrend trendWithChannel(quint32 key)
{
    ParsedTrend trend;
    trend.channelDataMap.getOrCreateChannel(*getChannelIdFromInfoType(key));
    for (const int param : {TandelConstants::SPO2_ID, TandelConstants::RR_ID, OrvaneConstants::ARF_ID})
        trend.channelDataMap.getOrCreateParam(param); // where it belongs to the channel
    trend.infoTypeNames = {{NAMED, QStringLiteral("PROBE")},
                           {INFOTYPE_EVENT_INST_PATIENT_ADMIT_STATE, QStringLiteral("PATIENT_ADMIT_STATE")}};
    return trend;
}

DeviceChannel recordOf(quint32 key, quint32 eventRecordIndex)
{
    DeviceChannel channel;
    channel.channelInfoType = key;
    channel.eventRecordIndex = eventRecordIndex;
    return channel;
}

TavrekEvent at(qint32 seconds, quint32 infoType, EventStateEnum state, qint32 payload = 0,
               qint16 previousRepeat = 0)
{
    return {.infoType = infoType,
            .counterSec = COUNTER_AT_START + seconds,
            .state = state,
            .payload = payload,
            .status = EventStatusEnum::AUDIO,
            .previousRepeat = previousRepeat};
}

QString secondsText(qint64 timeMs)
{
    return QString::number(static_cast<double>(timeMs - START_MS) / 1000);
}

// Returns the directory of the channel.
QString write(const QTemporaryDir &folder, const TavrekChannel &channel)
{
    writeTavrekDirectory(folder.path(), {.sessions = {}, .channels = {channel}});
    return folder.filePath(hexText(channel.key, 8));
}

// "SpO₂: 10 Active SpO₂ Alarm Low Audible (85)" for an event, "SYS mmHg: 10 = 120.0" for a sample.
QString describe(const ParsedTrend &trend)
{
    QStringList lines;
    const auto addEvents = [&lines](const QString &owner, const auto &events) {
        for (const DeviceEvent &event : events) {
            lines << QStringLiteral("%1: %2 %3 %4")
                         .arg(owner, secondsText(event.timeMs), label(event.stateEnum), event.label());
        }
    };
    for (const Channel &channel : trend.channelDataMap.channels) {
        addEvents(channel.dataLabel, channel.ownEvents);
        for (const PlacedEvent &event : channel.manualEventList)
            lines << QStringLiteral("Manual: %1 %2").arg(secondsText(event.timeMs), event.label());
        for (const Parameter *param : channel.allParams()) {
            addEvents(param->dataLabel, param->events);
            for (const Sample &sample : param->samples) {
                lines << QStringLiteral("%1: %2 = %3")
                             .arg(param->label(), secondsText(sample.ms), numberText(sample.value));
            }
        }
    }
    return lines.join(QLatin1Char('\n'));
}

} // namespace

class TavrekEventsTest : public QObject {
    Q_OBJECT

private slots:
    void recordsBecomeEventsAndSamples_data()
    {
        QTest::addColumn<TavrekChannel>("channel");
        QTest::addColumn<QString>("trend");
        const auto row = [](const char *name, const TavrekChannel &channel, const char *lines) {
            QTest::newRow(name) << channel << QString::fromUtf8(lines);
        };
        const auto tandel = [&row](const char *name, const std::vector<TavrekEvent> &events,
                                   const char *lines) {
            row(name, {.key = TAVREK_KEY_CORVIN_4_TANDEL, .events = events}, lines);
        };
        const auto tenths = [](TavrekEvent event) {
            event.payloadType = TrendDBDataTypeEnum::FIXED16_10;
            return event;
        };
        const auto withText = [](TavrekEvent event) {
            event.payloadType = TrendDBDataTypeEnum::STRING;
            event.type = EventTypeEnum::ALERT;
            return event;
        };

        tandel("an alarm and its end", {at(10, LOW, ACTIVE, 85), at(31, LOW, INACTIVE, 85)},
               "SpO₂: 10 Active SpO₂ Alarm Low Audible (85)\n"
               "SpO₂: 31 Inactive SpO₂ Alarm Low Audible (85)");
        tandel("around the ends of the trend",
               {at(-4, LOW, ACTIVE), at(-3, HIGH, ACTIVE), at(-2, HIGH, ONE_SHOT),
                at(139'998, HIGH, ONE_SHOT), at(139'999, LOW, ONE_SHOT)},
               "SpO₂: 0 Active SpO₂ Alarm High Audible\n"
               "SpO₂: -2 OneShot SpO₂ Alarm High Audible\n"
               "SpO₂: 139998 OneShot SpO₂ Alarm High Audible");

        const TavrekEvent oldest = at(-900, NAMED, ONE_SHOT);
        TavrekEvent early = tenths(at(-100, LOW, ACTIVE, 905));
        early.status = EventStatusEnum::VISUAL;
        tandel("repeated after it began before the trend",
               {oldest, early, tenths(at(600, LOW, ACTIVE, 850, 1)), tenths(at(610, LOW, ACTIVE, 800, 2))},
               "SpO₂: 0 Active SpO₂ Alarm Low Visual (90.5)\n"
               "SpO₂: 600 Active SpO₂ Alarm Low Audible (85.0)\n"
               "SpO₂: 610 Active SpO₂ Alarm Low Audible (80.0)");
        tandel("repeated as it was", {oldest, at(-100, LOW, ACTIVE, 90), at(60, LOW, ACTIVE, 85, 1)},
               "SpO₂: 0 Active SpO₂ Alarm Low Audible (90)\n"
               "SpO₂: 60 Active SpO₂ Alarm Low Audible (85)");
        tandel("changed where the trend starts",
               {oldest, early, tenths(at(0, LOW, ACTIVE, 850, 1)), tenths(at(60, LOW, INACTIVE, 0, 1))},
               "SpO₂: 0 Active SpO₂ Alarm Low Audible (85.0)\n"
               "SpO₂: 60 Inactive SpO₂ Alarm Low Audible");
        tandel("ended after it began before the trend", {oldest, early, tenths(at(60, LOW, INACTIVE, 0, 1))},
               "SpO₂: 0 Active SpO₂ Alarm Low Visual (90.5)\n"
               "SpO₂: 60 Inactive SpO₂ Alarm Low Audible");
        tandel("repeated too late", {oldest, early, tenths(at(601, LOW, ACTIVE, 850, 1))},
               "SpO₂: 601 Active SpO₂ Alarm Low Audible (85.0)");
        tandel("repeated after its end", {oldest, at(-100, LOW, INACTIVE), at(60, LOW, ACTIVE, 85, 1)},
               "SpO₂: 60 Active SpO₂ Alarm Low Audible (85)");
        tandel("distances that lead astray",
               {at(-100, LOW, ACTIVE), at(-90, HIGH, ACTIVE), at(60, LOW, ACTIVE, 85, 1),
                at(70, LOW, ACTIVE, 84, 3), at(80, LOW, ACTIVE, 83, 30'000), at(90, LOW, ACTIVE, 82, -1)},
               "SpO₂: 60 Active SpO₂ Alarm Low Audible (85)\n"
               "SpO₂: 70 Active SpO₂ Alarm Low Audible (84)\n"
               "SpO₂: 80 Active SpO₂ Alarm Low Audible (83)\n"
               "SpO₂: 90 Active SpO₂ Alarm Low Audible (82)");

        constexpr quint32 RR_HIGH = INFOTYPE_EVENT_QUALIFIED_ALARM_RR_HI;
        tandel("respiration alarms of either source",
               {at(10, RR_HIGH, ONE_SHOT), at(20, INFOTYPE_EVENT_RR_ACTIVE_CHANNEL, ACTIVE, 2),
                at(30, RR_HIGH, ONE_SHOT)},
               "RR: 10 OneShot RR Alarm High Audible\n"
               "RR: 30 OneShot RR Alarm High Audible");

        row("settings of the position sensor",
            {.key = TAVREK_KEY_ARBEL_ORVANE,
             .events = {oldest, at(-100, INFOTYPE_EVENT_ORVANE_SETTINGS, ACTIVE, 1),
                        at(60, INFOTYPE_EVENT_ORVANE_SETTINGS, ACTIVE, -1, 1),
                        at(70, INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_ZONE_RESTRICTED, ACTIVE, 5)}},
            "Position: 0 Active Orvane Settings Audible (1)\n"
            "Position: 60 Active Orvane Settings Audible (4294967295)\n"
            "Position: 70 Active Restricted Zone Violated (5) ");

        row("presentations of the position sensor, one before the trend",
            {.key = TAVREK_KEY_ARBEL_ORVANE,
             .events = {oldest, at(-100, INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION, ACTIVE, 1),
                        at(60, INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION, ACTIVE, 2, 1)}},
            "Position: 60 Active Monitor Presentation Audible (2)");

        row("an alarm written before its measurement",
            {.key = TAVREK_KEY_ARBEL_NIBP,
             .events = {at(10, INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_SYSTOLIC_HI, ONE_SHOT, 180),
                        at(10, INFOTYPE_EVENT_NIBP_SYS_MEASUREMENT_READY, ONE_SHOT, 180)}},
            "SYS: 10 OneShot SYS Alarm High Audible (180)\n"
            "SYS mmHg: 10 = 180.0");
        constexpr quint32 CELSIUS = INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY_CEL;
        constexpr quint32 FAHRENHEIT = INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY_FAH;
        constexpr qint32 INVALID = std::numeric_limits<qint32>::min();
        row("temperatures after a change to °F",
            {.key = TAVREK_KEY_VELTO_31_TEMPERATURE,
             .events = {tenths(at(10, CELSIUS, ONE_SHOT, 365)), at(20, CELSIUS, ONE_SHOT, INVALID + 370),
                        at(30, FAHRENHEIT, ONE_SHOT, 1004),
                        tenths(at(40, INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY, ONE_SHOT, 375))}},
            "Temp °C: 10 = 36.5\n"
            "Temp °C: 30 = 38.0\n"
            "Temp °C: 40 = 37.5");
        row("temperatures after a change to °C",
            {.key = TAVREK_KEY_VELTO_31_TEMPERATURE,
             .events = {at(10, FAHRENHEIT, ONE_SHOT, 986), at(20, CELSIUS, ONE_SHOT, 380)}},
            "Temp °F: 10 = 98.6\n"
            "Temp °F: 20 = 100.4");

        row("early-warning scores",
            {.key = TAVREK_KEY_ARBEL_SYSTEM,
             .events = {at(10, INFOTYPE_EVENT_EWS_SCORE, ONE_SHOT, 0xFE03),
                        at(20, INFOTYPE_EVENT_EWS_SCORE, ONE_SHOT, 0x0502)}},
            "Score: 10 = 254.0\n"
            "Score: 20 = 5.0\n"
            "Risk: 10 = 254.0\n"
            "Risk: 20 = 2.0");
        row("events that people placed",
            {.key = TAVREK_KEY_ARBEL_SYSTEM,
             .events = {at(10, INFOTYPE_EVENT_USER_DEF, ONE_SHOT, 44),
                        at(20, INFOTYPE_EVENT_USER_DEF, ONE_SHOT, 181)}},
            "Manual: 10 ICU Routine Extubated");
        row("events of the device",
            {.key = TAVREK_KEY_ARBEL_SYSTEM,
             .events = {at(10, NAMED, ONE_SHOT, 7), at(20, NAMELESS, ONE_SHOT, 7),
                        withText(at(30, INFOTYPE_EVENT_INST_PATIENT_ADMIT_STATE, ONE_SHOT, 128)),
                        withText(at(40, INFOTYPE_EVENT_INST_PATIENT_ADMIT_STATE, ONE_SHOT, 128'000)),
                        withText(at(50, INFOTYPE_EVENT_INST_PATIENT_ADMIT_STATE, ONE_SHOT, 256))},
             .payloadTexts = {"Bed 1", "Bed 2"}},
            "System: 10 OneShot PROBE Audible (7)\n"
            "System: 30 OneShot Patient Admitted: Bed 2\n"
            "System: 40 OneShot Patient Admitted: Bed 1\n"
            "System: 50 OneShot Patient Admitted:");
    }
    void recordsBecomeEventsAndSamples()
    {
        QFETCH(TavrekChannel, channel);
        const QTemporaryDir folder;
        ParsedTrend trend = trendWithChannel(channel.key);
        DeviceChannel record = recordOf(channel.key, static_cast<quint32>(channel.events.size()));
        readChannelEvents(deviceOf(), write(folder, channel), record, trend);
        QTEST(describe(trend), "trend");
    }

    // From second 100 to 200, and for the last time from 300 on.
    void whatHappenedWithOthersIsLeftOut_data()
    {
        QTest::addColumn<TavrekChannel>("channel");
        QTest::addColumn<QString>("trend");
        const auto setting = [](TavrekEvent event) {
            event.type = EventTypeEnum::MODIFIER;
            return event;
        };
        QTest::newRow("alarms") << TavrekChannel{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                                                 .events = {at(50, LOW, ACTIVE), at(100, HIGH, ACTIVE),
                                                            at(150, LOW, ONE_SHOT), at(210, HIGH, INACTIVE),
                                                            at(220, LOW, ACTIVE), at(230, LOW, INACTIVE),
                                                            at(300, LOW, ACTIVE)}}
                                << "SpO₂: 50 Active SpO₂ Alarm Low Audible\n"
                                   "SpO₂: 210 Inactive SpO₂ Alarm High Audible\n"
                                   "SpO₂: 220 Active SpO₂ Alarm Low Audible\n"
                                   "SpO₂: 230 Inactive SpO₂ Alarm Low Audible";
        QTest::newRow("settings")
            << TavrekChannel{.key = TAVREK_KEY_ARBEL_SYSTEM,
                             .events = {setting(at(10, NAMED, ACTIVE, 1)), setting(at(150, NAMED, ACTIVE, 2)),
                                        at(160, INFOTYPE_EVENT_INST_PATIENT_ADMIT_STATE, ACTIVE)}}
            << "System: 10 Active PROBE (1)\n"
               "System: 200 Active PROBE (2)";
        QTest::newRow("measurements and what people placed")
            << TavrekChannel{.key = TAVREK_KEY_ARBEL_SYSTEM,
                             .events = {at(99, INFOTYPE_EVENT_USER_DEF, ONE_SHOT, 44),
                                        at(150, INFOTYPE_EVENT_USER_DEF, ONE_SHOT, 44),
                                        at(150, INFOTYPE_EVENT_EWS_SCORE, ONE_SHOT, 0x0502),
                                        at(200, INFOTYPE_EVENT_EWS_SCORE, ONE_SHOT, 0x0301)}}
            << "Manual: 99 ICU Routine Extubated\n"
               "Score: 200 = 3.0\n"
               "Risk: 200 = 1.0";
    }
    void whatHappenedWithOthersIsLeftOut()
    {
        QFETCH(TavrekChannel, channel);
        const QTemporaryDir folder;
        ParsedTrend trend = trendWithChannel(channel.key);
        DeviceChannel record = recordOf(channel.key, static_cast<quint32>(channel.events.size()));
        TavrekDevice device = deviceOf();
        device.stays = {{START_MS, START_MS + 100'000, START_MS + 98'000},
                        {START_MS + 200'000, START_MS + 300'000, START_MS + 298'000}};
        readChannelEvents(device, write(folder, channel), record, trend);
        QTEST(describe(trend), "trend");
    }

    void theRingIsReadFromTheOldestRecord_data()
    {
        QTest::addColumn<quint32>("next");
        QTest::addColumn<bool>("hasWrapped");
        QTest::addColumn<int>("count");
        QTest::addColumn<int>("firstSlot");
        QTest::addColumn<int>("lastSlot");
        QTest::newRow("5 records") << quint32(5) << false << 5 << 0 << 4;
        QTest::newRow("just filled") << quint32(60'000) << false << 60'000 << 0 << 59'999;
        QTest::newRow("one more") << quint32(1) << true << 60'000 << 1 << 0;
    }
    void theRingIsReadFromTheOldestRecord()
    {
        QFETCH(quint32, next);
        QFETCH(bool, hasWrapped);
        std::vector<TavrekEvent> ring(MAX_EVENT_RECORD_INDEX, at(100, LOW, ONE_SHOT));
        for (int slot = 0; slot < MAX_EVENT_RECORD_INDEX; ++slot)
            ring[slot].payload = slot;
        const QTemporaryDir folder;
        const QString path = write(folder, {.key = TAVREK_KEY_CORVIN_4_TANDEL, .events = ring});

        ParsedTrend trend = trendWithChannel(TAVREK_KEY_CORVIN_4_TANDEL);
        DeviceChannel record = recordOf(TAVREK_KEY_CORVIN_4_TANDEL, next);
        record.eventsHaveWrapped = hasWrapped;
        readChannelEvents(deviceOf(), path, record, trend);
        const auto &events = trend.channelDataMap.findParam(TandelConstants::SPO2_ID)->events;
        QTEST(static_cast<int>(events.size()), "count");
        QTEST(events.front().payload.toInt(), "firstSlot");
        QTEST(events.back().payload.toInt(), "lastSlot");
    }

    void onlyNewerDevicesLeaveFilesOut()
    {
        const QTemporaryDir folder;
        const QString path = write(folder, {.key = TAVREK_KEY_CORVIN_4_TANDEL, .hasEventFiles = false});
        const auto statusOf = [&path](int version) {
            ParsedTrend trend = trendWithChannel(TAVREK_KEY_CORVIN_4_TANDEL);
            DeviceChannel record = recordOf(TAVREK_KEY_CORVIN_4_TANDEL, 1);
            try {
                readChannelEvents(deviceOf(version), path, record, trend);
            } catch (const ParserError &error) {
                return error.status;
            }
            return ParseStatusEnum::COMPLETE;
        };
        QVERIFY(statusOf(TREND_VERSION_1008) == ParseStatusEnum::COMPLETE);
        QVERIFY(statusOf(TREND_VERSION_1007) == ParseStatusEnum::EVENTS_INFO_FILE_MISSING);
        writeBytesToFile(path + QStringLiteral("/EventsInfo.dat"), {});
        QVERIFY(statusOf(TREND_VERSION_1007) == ParseStatusEnum::EVENTS_FILE_MISSING);
        writeBytesToFile(path + QStringLiteral("/Events.dat"), {});
        QVERIFY(statusOf(TREND_VERSION_1008) ==
                ParseStatusEnum::TREND_DB_DIRECTORY_PARSING_FAILED); // no Payload.dat
    }

    void cutFilesKeepWhatTheyHold_data()
    {
        QTest::addColumn<QString>("file");
        QTest::addColumn<int>("recordSize"); // what each event needs of the file
        QTest::newRow("kinds") << "EventsInfo.dat" << EVENT_INFO_FILE_STRUCTURE_LENGTH;
        QTest::newRow("records") << "Events.dat" << EVENT_FILE_STRUCTURE_LENGTH;
        QTest::newRow("texts") << "Payload.dat" << 0;
    }
    void cutFilesKeepWhatTheyHold()
    {
        QFETCH(QString, file);
        QFETCH(int, recordSize);
        const QTemporaryDir folder;
        const QString path = write(folder, {.key = TAVREK_KEY_CORVIN_4_TANDEL,
                                            .events = {at(10, LOW, ONE_SHOT), at(20, HIGH, ONE_SHOT)},
                                            .payloadTexts = {"text"}});
        QFile cut(path + QLatin1Char('/') + file);
        for (qint64 length = cut.size(); length >= 0; --length) {
            QVERIFY(cut.resize(length));
            ParsedTrend trend = trendWithChannel(TAVREK_KEY_CORVIN_4_TANDEL);
            DeviceChannel record = recordOf(TAVREK_KEY_CORVIN_4_TANDEL, 2);
            readChannelEvents(deviceOf(), path, record, trend);
            const auto &events = trend.channelDataMap.findParam(TandelConstants::SPO2_ID)->events;
            QCOMPARE(static_cast<qint64>(events.size()), recordSize ? length / recordSize : 2);
        }
    }
};

QTEST_GUILESS_MAIN(TavrekEventsTest)
#include "TavrekEventsTest.moc"
