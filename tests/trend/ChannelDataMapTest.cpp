/*
 * Exercises the map that leads from ids to channels and their parameters, as it is filled and then
 * reshaped for display. Creating goes in two steps, the channel first and then its parameters; a
 * find only looks. Later steps work on the filled map: combining two channels, filtering, and
 * pairing gases. Each test builds its own map, and most compare the joined labels, which shows in
 * one go what is there and in which order.
 */
#include "trend/ChannelDataMap.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using namespace ChannelConstants;

namespace {

// Keeps the order of allParams(), so a comparison with this text fails on a wrong order as well as
// on a wrong content.
QString labelsOf(const Channel &channel)
{
    QStringList labels;
    for (const Parameter *param : channel.allParams())
        labels << param->label();
    return labels.join(QStringLiteral(", "));
}

} // namespace

class ChannelDataMapTest : public QObject {
    Q_OBJECT

private slots:
    // Walks by order index and not by key: b with 5 comes before a and c, which share 13.
    // Replacing the item of key 1 with one of the same index leaves it in its place before c.
    void orderedMapIsWalkedInDisplayOrder()
    {
        struct Item {
            int orderIndex;
            QString name;
        };
        const auto names = [](const OrderedMap<int, Item> &map) {
            QString joined;
            for (const Item &item : map)
                joined += item.name;
            return joined;
        };
        OrderedMap<int, Item> map;
        for (const auto &[key, order, name] : {std::tuple{1, 13, "a"}, {2, 5, "b"}, {3, 13, "c"}})
            map.put(key, std::make_shared<Item>(Item{order, QString::fromLatin1(name)}));
        QCOMPARE(names(map), QStringLiteral("bac"));
        map.put(1, std::make_shared<Item>(Item{13, QStringLiteral("A")}));
        QCOMPARE(names(map), QStringLiteral("bAc"));

        // A maker that returns null leaves no entry behind, so the same key can still be filled by
        // the next call.
        QVERIFY(!map.getOrCreate(4, [] { return std::shared_ptr<Item>(); }));
        QCOMPARE(map.length(), 3);
        Item *made = map.getOrCreate(4, [] { return std::make_shared<Item>(Item{1, QStringLiteral("d")}); });
        // With the key taken, the item that is there is returned at the same address and the
        // maker's result doesn't replace it. Its index of 1 puts it in front of the others.
        QCOMPARE(map.getOrCreate(4, [] { return std::make_shared<Item>(); }), made);
        QCOMPARE(names(map), QStringLiteral("dbAc"));
    }

    void onlyParsersCreate()
    {
        ChannelDataMap map;
        QVERIFY(!map.findParam(TandelConstants::SPO2_ID));
        // A parameter is not created as long as its channel is absent, so whoever fills the map
        // has to create the channel first.
        QVERIFY(!map.getOrCreateParam(TandelConstants::SPO2_ID));
        // The last of these is the id of a connectivity device, but this map was given no table of
        // devices that could describe it.
        for (const int unknown : {CHANNEL_CUSTOM_ID, 12, CHANNEL_ZRA_BASE_ID})
            QVERIFY(!map.getOrCreateChannel(unknown));
        // The refused calls above must not leave empty channels behind.
        QVERIFY(map.channels.isEmpty());

        const Channel *channel = map.getOrCreateChannel(CHANNEL_TANDEL_ID);
        QCOMPARE(map.getOrCreateChannel(CHANNEL_TANDEL_ID), channel);
        const Parameter *spo2 = map.getOrCreateParam(TandelConstants::SPO2_ID);
        QCOMPARE(map.getOrCreateParam(TandelConstants::SPO2_ID), spo2);
        QVERIFY(map.getOrCreateParam(TandelConstants::SORRIT_ID));
        // Creating a parameter brings none of the others of its channel with it.
        QVERIFY(!map.findParam(TandelConstants::PR_ID));
        // Sorrit was created last and still comes first, since the order is that of display and
        // not of creation.
        QCOMPARE(labelsOf(*channel), QStringLiteral("Sorrit, SpO₂ %"));
    }

    void regionalOximetryIsReachedByEveryId()
    {
        ChannelDataMap map;
        Channel *channel = map.getOrCreateChannel(CHANNEL_REGOX_ID);
        QVERIFY(map.getOrCreateParam(regOxParamId(RegOxKind::SPO2, 4)));
        QVERIFY(map.getOrCreateParam(regOxParamId(RegOxKind::RSO2_BASELINE_DELTA, 2)));
        QVERIFY(map.getOrCreateParam(regOxParamId(RegOxKind::RSO2, 2)));
        // This id belongs to another channel. The channel refuses it, although its sensors have an
        // SpO₂ under ids of their own.
        QVERIFY(!channel->getOrCreateParam(TandelConstants::SPO2_ID));
        QCOMPARE(labelsOf(*channel),
                 QStringLiteral("rSO₂ % (sensor 2), Δbase % (sensor 2), SpO₂ % (sensor 4)"));
        // No pod was created by hand: the parameters of sensors 2 and 4 brought pods 1 and 2 with
        // them.
        QCOMPARE(channel->pods.keys(), (std::vector{RegOxConstants::POD_1_ID, RegOxConstants::POD_2_ID}));

        map.findParam(regOxParamId(RegOxKind::RSO2, 2))->samples = {{2000, 60}};
        // A sample exactly at the end of the range counts as inside it.
        QVERIFY(!channel->isEmptyIn({0, 2000}));
        QVERIFY(channel->isEmptyIn({3000, 9000}));

        // Takes ids of different levels: that of a parameter removes it alone and leaves the
        // baseline difference of sensor 2, while that of a sensor removes all its parameters.
        channel->remove(regOxParamId(RegOxKind::RSO2, 2));
        channel->remove(RegOxConstants::SENSOR_4_ID);
        QCOMPARE(labelsOf(*channel), QStringLiteral("Δbase % (sensor 2)"));
    }

    // The events carry no content here, only their number matters. Both channels have to exist for
    // a combination, so the first call changes nothing and the pressure channel keeps its id.
    void bloodPressureAndTemperatureAreCombined()
    {
        ChannelDataMap map;
        map.getOrCreateChannel(CHANNEL_NIBP_ID)->ownEvents.resize(2);
        for (const int id :
             {NiBPConstants::HR_ID, NiBPConstants::MAP_ID, NiBPConstants::DIA_ID, NiBPConstants::SYS_ID})
            map.getOrCreateParam(id);
        map.combinePressureAndTemperature();
        QCOMPARE(map.channels.keys(), std::vector{CHANNEL_NIBP_ID});

        map.getOrCreateChannel(CHANNEL_TEMP_ID)->ownEvents.resize(1);
        const Parameter *temperature = map.getOrCreateParam(TemperatureConstants::TEMP_ID);
        map.combinePressureAndTemperature();
        QCOMPARE(map.channels.keys(), std::vector{CHANNEL_NIBPTEMP_ID});
        const Channel *combined = map.channels.find(CHANNEL_NIBPTEMP_ID);
        QCOMPARE(combined->dataLabel, QStringLiteral("NiBP/Temp"));
        QCOMPARE(labelsOf(*combined), QStringLiteral("Temp, SYS mmHg, DIA mmHg, MAP mmHg, PR bpm"));
        // The combined channel holds the same object as before, so pointers to a parameter outlast
        // the step. The events of both channels are added up: 2 + 1 = 3.
        QCOMPARE(combined->findParam(TemperatureConstants::TEMP_ID), temperature);
        QCOMPARE(combined->ownEvents.size(), size_t(3));
    }

    void connectivityDevicesKeepTheirOwnFacts()
    {
        const auto device = [](quint32 key, const char *label, const char *unit, quint32 color) {
            return ZraParameter{.key = key,
                                .infotype = 0,
                                .manufacturer = QStringLiteral("Maker"),
                                .modelNumber = {},
                                .channelLabel = {},
                                .paramLabel = QString::fromUtf8(label),
                                .paramUnit = QString::fromUtf8(unit),
                                .paramPrecision = 1,
                                .paramColor = color};
        };
        // The table has to be there before the channels, as it assigns their ids. It does so by
        // ascending key and not by position: key 5 gets channel 50, and key 9 gets 51.
        ChannelDataMap map{
            ZraParameterTable({device(9, "Urine", "mL", 0x00FF00), device(5, "Flow", "L/min", 0xFF0000)})};
        for (const quint32 key : {9, 5})
            QVERIFY(map.getOrCreateChannel(map.zraParameters.channelForKey(key).value()));

        // The channels are not walked by their number: 51 comes first, as its device does in the
        // table and in the loop above.
        QCOMPARE(map.channels.keys(), (std::vector{51, 50}));
        QCOMPARE(map.channels.find(50)->manufacturer, QStringLiteral("Maker"));
        QCOMPARE(map.getOrCreateParam(50'000)->label(), QStringLiteral("Flow L/min"));
        QCOMPARE(map.findParam(50'000)->color, 0xFF0000u);
        // No call has asked to create this parameter. It came with the channel of its device.
        QCOMPARE(map.findParam(50'001)->label(), QStringLiteral("Urine mL"));
        QCOMPARE(map.findParam(50'001)->color, 0x00FF00u);
    }

    void aFilteredMapSharesItsParameters()
    {
        ChannelDataMap map;
        for (const int id : {CHANNEL_TANDEL_ID, CHANNEL_REGOX_ID, CHANNEL_ECG_ID})
            map.getOrCreateChannel(id);
        const int rso2 = regOxParamId(RegOxKind::RSO2, 1);
        const int otherPod = regOxParamId(RegOxKind::RSO2, 3);
        for (const int id : {TandelConstants::PR_ID, TandelConstants::SPO2_ID, EcgConstants::HR_ID, rso2,
                             regOxParamId(RegOxKind::PR, 2), otherPod})
            map.getOrCreateParam(id);

        // The pulse rate of sensor 2 stays although the predicate turns it down, while the rSO₂ of
        // sensor 3 goes. The ECG channel loses its only parameter and is left out altogether.
        const ChannelDataMap shown = map.filtered(
            [&](const Parameter &param) { return param.id == rso2 || param.id == TandelConstants::PR_ID; });
        QCOMPARE(shown.channels.keys(), (std::vector{CHANNEL_TANDEL_ID, CHANNEL_REGOX_ID}));
        QCOMPARE(labelsOf(*shown.channels.find(CHANNEL_TANDEL_ID)), QStringLiteral("PR bpm"));
        QCOMPARE(labelsOf(*shown.channels.find(CHANNEL_REGOX_ID)),
                 QStringLiteral("rSO₂ % (sensor 1), PR (sensor 2)"));
        // The same address on both sides: a filtered map shares the parameters with its source, so
        // a change to one shows in both. as_const makes both calls return the same pointer type,
        // and the source still has what was filtered out.
        QCOMPARE(shown.findParam(rso2), std::as_const(map).findParam(rso2));
        QVERIFY(map.findParam(otherPod));
    }

    void gasesAreShownInPairs()
    {
        using namespace CapnographyConstants;
        ChannelDataMap map;
        Channel *channel = map.getOrCreateChannel(CHANNEL_CAPNOGRAPHY_ID);
        for (const int id : {CAPNO_RR_ID, FIO2_ID, ETCO2_ID, FICO2_ID})
            map.getOrCreateParam(id);
        // Only groups with at least one parameter are returned. The two CO₂ values form a pair;
        // the other two parameters have no partner here and leave one side of their group null, so
        // callers have to check both sides.
        const auto groups = capnographyGroups(*channel);
        QCOMPARE(groups.size(), size_t(3));
        QCOMPARE(groups[0].lower, map.findParam(FICO2_ID));
        QCOMPARE(groups[0].higher, map.findParam(ETCO2_ID));
        QVERIFY(!groups[1].lower && groups[1].higher);
        QVERIFY(groups[2].lower && !groups[2].higher);
    }
};

QTEST_GUILESS_MAIN(ChannelDataMapTest)
#include "ChannelDataMapTest.moc"
