/*
 * Checks the lookups that turn the numbers of a record, its info type and channel key, into an
 * event kind, a parameter, a channel or a readable payload. Most tests are tables: a _data slot
 * fills the rows and the slot of the same name runs once for each of them. The info type alone is
 * often not enough, so many rows repeat one info type with another key or another isWendoActive to
 * pin down what decides. Lookups that may fail return an empty optional or a null pointer, and the
 * tables write an empty optional as NONE.
 */
#include "trend/InfoTypeLookup.h"

#include "foundation/NumberText.h"
#include "trend/catalogue/DeviceManualEvents.h"
#include "trend/catalogue/InfoTypes.h"

#include <QtTest>
#include <set>

using namespace TrendDBConstants;

namespace {
// Stands for an empty optional in the int columns. It cannot be 0, because 0 is a parameter of its
// own, as the row "placed by people" shows.
constexpr int NONE = -1;
constexpr quint32 NO_KEY = 0;
// An info type without a translation. The lookup then returns the info type itself as the kind's
// value, which is why the value column is qint64: the number does not fit a signed 32-bit int.
constexpr quint32 UNKNOWN_EVENT = 0x8199AA00;
constexpr quint32 ZRA_KEY = 0x10909010;
} // namespace

class InfoTypeLookupTest : public QObject {
    Q_OBJECT

private slots:
    void eventsHaveAKindAndAParameter_data()
    {
        QTest::addColumn<quint32>("infoType");
        QTest::addColumn<quint32>("key");
        QTest::addColumn<bool>("isWendoActive");
        QTest::addColumn<qint64>("value");
        QTest::addColumn<QString>("label");
        QTest::addColumn<int>("paramId");
        // Typed arguments convert the constants to the types of the columns, which Qt Test checks
        // for each cell. isWendoActive comes last here so that it can have a default, although its
        // column is the third.
        const auto row = [](const char *name, quint32 infoType, quint32 key, qint64 value, const char *label,
                            int paramId, bool isWendoActive = true) {
            QTest::newRow(name) << infoType << key << isWendoActive << value << QString::fromUtf8(label)
                                << paramId;
        };
        const quint32 tandel = TAVREK_KEY_CORVIN_4_TANDEL;
        row("alarm", INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO, tandel, 104, "SpO₂ Alarm Low", 101);
        row("QZ flag", INFOTYPE_EVENT_PI_LOW_CONFIDENCE, NO_KEY, 101, "Low Pi VQS", 111, false);
        row("no parameter", INFOTYPE_EVENT_SYSTEM_MODE, TAVREK_KEY_ARBEL_SYSTEM, 1, "System Mode", NONE);
        row("placed by people", INFOTYPE_EVENT_USER_DEF, TAVREK_KEY_ARBEL_SYSTEM, 300, "Manual Event", 0);

        const quint32 rrHigh = INFOTYPE_EVENT_QUALIFIED_ALARM_RR_HI;
        // The same info type and key lead to label and parameter RR (104) or Brenn (105),
        // depending on isWendoActive alone. The value stays 105 in both rows.
        row("RR, Wendo", rrHigh, tandel, 105, "RR Alarm High", 104, true);
        row("RR, Brenn", rrHigh, tandel, 105, "Brenn Alarm High", 105, false);
        // Here the label follows the info type and still says Brenn, while the parameter follows
        // isWendoActive and is 104.
        row("Brenn, Wendo", INFOTYPE_EVENT_BRENN_LOW_CONFIDENCE, tandel, 101, "Low Brenn VQS", 104, true);

        const quint32 rso2Low = INFOTYPE_EVENT_QUALIFIED_ALARM_RSO2_LO;
        const quint32 deltaHigh = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_RSO2_DELTA_HI;
        // For these info types the key picks the sensor, which shows both in the label and in the
        // parameter. A key without a sensor, as in "no sensor", leaves the label without a suffix
        // and gives no parameter.
        row("sensor 3", rso2Low, 0x10208010, 104, "rSO₂ Alarm Low Sensor3", 722);
        row("sensor 4", deltaHigh, TAVREK_KEY_ARBEL_REGOX_B2, 105, "ΔSpO₂ Alarm High Sensor4", 835);
        row("no sensor", deltaHigh, TAVREK_KEY_ARBEL_SYSTEM, 105, "ΔSpO₂ Alarm High", NONE);
        // Kind and parameter are looked up apart: the kind is not translated and keeps the given
        // name with a sensor suffix, yet the parameter 536 is found.
        row("sensor, untranslated", INFOTYPE_EVENT_EFFECTIVE_SPO2_LOW_CONFIDENCE, TAVREK_KEY_ARBEL_REGOX_A1,
            INFOTYPE_EVENT_EFFECTIVE_SPO2_LOW_CONFIDENCE, "NAME_SENSOR1", 536);

        const quint32 lowBattery = INFOTYPE_EVENT_QUALIFIED_ALARM_LOW_BATTERY;
        const quint32 thermometer = TAVREK_KEY_VELTO_31_TEMPERATURE;
        // A low battery is told apart by its key. The thermometer and the position sensor have
        // labels of their own with the value 0; with another key the info type counts as
        // untranslated.
        row("battery, thermometer", lowBattery, thermometer, 0, "Temperature Low Battery", NONE);
        row("battery, position", lowBattery, TAVREK_KEY_ARBEL_ORVANE, 0, "Orvane Sensor Low Battery", NONE);
        row("battery, other", lowBattery, TAVREK_KEY_ARBEL_SYSTEM, lowBattery, "NAME", NONE);

        row("unknown", UNKNOWN_EVENT, tandel, UNKNOWN_EVENT, "NAME", NONE);
        // An untranslated event would look the same for each sensor, so the key adds a suffix to
        // the name. Keys without a suffix, as in the row above, leave the name as it is.
        row("unknown, sensor 2", UNKNOWN_EVENT, TAVREK_KEY_ARBEL_REGOX_A2, UNKNOWN_EVENT, "NAME_SENSOR2",
            NONE);
        row("board expired", INFOTYPE_EVENT_QUALIFIED_ALARM_BOARD_EXPIRED, thermometer,
            INFOTYPE_EVENT_QUALIFIED_ALARM_BOARD_EXPIRED, "NAME_TEMPERATURE", NONE);
    }
    void eventsHaveAKindAndAParameter()
    {
        QFETCH(quint32, infoType);
        QFETCH(quint32, key);
        QFETCH(bool, isWendoActive);
        // "NAME" is the fallback name, so a label that contains it shows that no translation was
        // found.
        const EventKind kind = getEventFromInfoType(infoType, key, isWendoActive, QStringLiteral("NAME"));
        QTEST(kind.value, "value");
        QTEST(kind.label, "label");
        QTEST(getParamIdForGivenEventInfoType(infoType, key, isWendoActive).value_or(NONE), "paramId");
    }

    void everyTranslatedEventHasALabel()
    {
        // Walks 0x600 = 1536 info types in steps of 0x100, each without a key and with that of a
        // sensor. A kind passes if it is untranslated, which its value tells, or if it has a
        // label.
        for (quint32 infoType = 0x81600000; infoType <= 0x8165FF00; infoType += 0x100) {
            for (const quint32 key : {NO_KEY, quint32(TAVREK_KEY_ARBEL_REGOX_A1)}) {
                // The fallback name is empty, so a translated kind without a text of its own
                // cannot hide behind it.
                const EventKind kind = getEventFromInfoType(infoType, key, true, {});
                QVERIFY2(kind.value == infoType || !kind.label.isEmpty(), qPrintable(hexText(infoType)));
            }
        }
    }

    void recordsHaveAParameter_data()
    {
        QTest::addColumn<quint32>("infoType");
        QTest::addColumn<quint32>("key");
        QTest::addColumn<int>("paramId");
        const quint32 tandel = TAVREK_KEY_CORVIN_4_TANDEL;
        // The casts are needed because a cell streamed directly must have exactly the type of its
        // column.
        QTest::newRow("RR") << quint32(INFOTYPE_PARAM_RR) << tandel << 104;
        QTest::newRow("aggregated RR") << quint32(INFOTYPE_RR) << tandel << 113;
        QTest::newRow("not shown") << quint32(INFOTYPE_PARAM_PI_DELTA) << tandel << NONE;
        // Info types of events can carry a measurement too, and then lead to the parameter
        // measured.
        QTest::newRow("measured by an event")
            << quint32(INFOTYPE_EVENT_NIBP_MAP_MEASUREMENT_READY) << quint32(TAVREK_KEY_ARBEL_NIBP) << 702;
        QTest::newRow("sensor 3") << quint32(INFOTYPE_RSO2) << quint32(TAVREK_KEY_ARBEL_REGOX_B1) << 722;
        QTest::newRow("no sensor") << quint32(INFOTYPE_RSO2) << ZRA_KEY << NONE;
        QTest::newRow("connectivity") << quint32(0x84000100) << ZRA_KEY << 50001;
        // The key is in the device table, but the record is about the channel itself, so it
        // belongs to no parameter.
        QTest::newRow("connectivity, about the channel")
            << quint32(INFOTYPE_TREND_CH_ZRA_NONCLINICAL) << ZRA_KEY << NONE;
    }
    void recordsHaveAParameter()
    {
        QFETCH(quint32, infoType);
        QFETCH(quint32, key);
        ZraParameter device{};
        device.key = ZRA_KEY;
        ZraParameter earlierDevice{};
        earlierDevice.key = ZRA_KEY - 1;
        // Two devices with neighbouring keys, the higher one first, so that the rows with ZRA_KEY
        // do not run against a table of one entry or one sorted by key.
        const ZraParameterTable table({device, earlierDevice});
        QTEST(getParamIdFromInfoType(infoType, key, table).value_or(NONE), "paramId");
    }

    void channelKeysLeadToChannelsAndBack()
    {
        QCOMPARE(getChannelIdFromInfoType(TAVREK_OFF_KEY_BRONTEL_4_TANDEL), std::optional(1));
        // Channel 0 is a real answer, so an unknown key has to give an empty optional, as the next
        // check shows.
        QCOMPARE(getChannelIdFromInfoType(TAVREK_KEY_ARBEL_SYSTEM), std::optional(0));
        QVERIFY(!getChannelIdFromInfoType(0x10999000));
        QCOMPARE(getRegoxSensorIdFromChannelInfoType(TAVREK_KEY_ARBEL_REGOX_B2), std::optional(413));
        QVERIFY(!getRegoxSensorIdFromChannelInfoType(TAVREK_KEY_ARBEL_ORVANE));

        QCOMPARE(getInfoTypesFromChannelId(1).size(), size_t(12));
        const std::vector<quint32> combined = getInfoTypesFromChannelId(5);
        // Channel 5 gathers the keys of blood pressure and temperature. Comparing sets leaves
        // their order open. The extra brackets keep the commas from splitting the macro's
        // arguments.
        QCOMPARE(std::set(combined.begin(), combined.end()),
                 (std::set<quint32>{TAVREK_KEY_ARBEL_NIBP, TAVREK_KEY_VELTO_31_NIBP, TAVREK_KEY_ZM_NIBP,
                                    TAVREK_KEY_ARBEL_TEMPERATURE, TAVREK_KEY_VELTO_31_TEMPERATURE,
                                    TAVREK_KEY_ZM_TEMPERATURE}));
        // The way back is not symmetric: the system key leads to channel 0, but channel 0 lists no
        // keys.
        QVERIFY(getInfoTypesFromChannelId(0).empty());
    }

    void payloadsAreReadable_data()
    {
        QTest::addColumn<quint32>("infoType");
        QTest::addColumn<qint64>("payload");
        QTest::addColumn<int>("divisor");
        QTest::addColumn<QString>("text");
        // The row is named after its input, because the expected text may be empty.
        const auto row = [](const char *text, quint32 infoType, qint64 payload, int divisor = 1) {
            QTest::addRow("%x: %lld / %d", infoType, payload, divisor)
                << infoType << payload << divisor << QString::fromUtf8(text);
        };
        row("Wendo", INFOTYPE_EVENT_RR_ACTIVE_CHANNEL, 1);
        row("g/dL", INFOTYPE_EVENT_ZORB_UNIT_OF_MEASURE, 0);
        row("mmol/L", INFOTYPE_EVENT_ZORB_UNIT_OF_MEASURE, 1);
        row("1 second", INFOTYPE_EVENT_HW_TIME_CHANGED, 1);
        row("0 seconds", INFOTYPE_EVENT_HW_TIME_CHANGED, 0);
        row("Brontel-T", INFOTYPE_EVENT_DEVICE_CONNECT_STATUS, 260);
        row("Vital Signs Check Mode", INFOTYPE_EVENT_SYSTEM_MODE, 3);
        // A mode without a name falls back on its number, unlike 3 in the row above.
        row("6", INFOTYPE_EVENT_SYSTEM_MODE, 6);
        // A payload of 0 is shown for this info type, but for an unknown one, in the next row, it
        // gives an empty text.
        row("0", INFOTYPE_EVENT_ORVANE_SETTINGS, 0);
        row("", UNKNOWN_EVENT, 0);
        row("-5", UNKNOWN_EVENT, -5);
        // A divisor above 1 gives one decimal: 370 / 10 is "37.0" and 100 / 1000 is "0.1". With a
        // divisor of 1 the number stays whole.
        row("37.0", UNKNOWN_EVENT, 370, 10);
        row("0.1", UNKNOWN_EVENT, 100, 1000);
    }
    void payloadsAreReadable()
    {
        QFETCH(quint32, infoType);
        QFETCH(qint64, payload);
        QFETCH(int, divisor);
        QTEST(getPayloadString(infoType, payload, divisor), "text");
    }

    void manualEventsOfTheDevice()
    {
        // The numbers 1 to 180 have no gap, and their neighbours on both sides give a null
        // pointer.
        for (int id = 1; id <= 180; ++id)
            QVERIFY2(getManualEventFromId(id), qPrintable(QString::number(id)));
        for (const int id : {-1, 0, 181})
            QVERIFY(!getManualEventFromId(id));

        const DeviceManualEvent *event = getManualEventFromId(168);
        QVERIFY(event->type == ManualEventTypeEnum::VASCULAR);
        QVERIFY(event->category == ManualEventCategoryEnum::ROUTINE);
        QVERIFY(event->event == ManualEventEnum::INCREASE_FIO2);
        // The two spellings are separate enumerators with separate numbers, so they must not be
        // merged.
        QVERIFY(getManualEventFromId(43)->event == ManualEventEnum::ENTERNAL_FEEDING);
        QVERIFY(getManualEventFromId(122)->event == ManualEventEnum::ENTERAL_FEEDING);
    }
};

QTEST_GUILESS_MAIN(InfoTypeLookupTest)
#include "InfoTypeLookupTest.moc"
