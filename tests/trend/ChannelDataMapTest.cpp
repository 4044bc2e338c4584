#include "trend/ChannelDataMap.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using namespace ChannelConstants;

namespace {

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

        QVERIFY(!map.getOrCreate(4, [] { return std::shared_ptr<Item>(); }));
        QCOMPARE(map.length(), 3);
        Item *made = map.getOrCreate(4, [] { return std::make_shared<Item>(Item{1, QStringLiteral("d")}); });
        QCOMPARE(map.getOrCreate(4, [] { return std::make_shared<Item>(); }), made);
        QCOMPARE(names(map), QStringLiteral("dbAc"));
    }

    void onlyParsersCreate()
    {
        ChannelDataMap map;
        QVERIFY(!map.findParam(TandelConstants::SPO2_UUID));
        QVERIFY(!map.getOrCreateParam(TandelConstants::SPO2_UUID));
        for (const int unknown : {CHANNEL_CUSTOM_UUID, 12, CHANNEL_ZRA_BASE_UUID})
            QVERIFY(!map.getOrCreateChannel(unknown));
        QVERIFY(map.channels.isEmpty());

        const Channel *channel = map.getOrCreateChannel(CHANNEL_TANDEL_UUID);
        QCOMPARE(map.getOrCreateChannel(CHANNEL_TANDEL_UUID), channel);
        const Parameter *spo2 = map.getOrCreateParam(TandelConstants::SPO2_UUID);
        QCOMPARE(map.getOrCreateParam(TandelConstants::SPO2_UUID), spo2);
        QVERIFY(map.getOrCreateParam(TandelConstants::SORRIT_UUID));
        QVERIFY(!map.findParam(TandelConstants::PR_UUID));
        QCOMPARE(labelsOf(*channel), QStringLiteral("Sorrit, SpO₂ %"));
    }

    void regionalOximetryIsReachedByEveryId()
    {
        ChannelDataMap map;
        Channel *channel = map.getOrCreateChannel(CHANNEL_REGOX_UUID);
        QVERIFY(map.getOrCreateParam(regOxParamId(RegOxKind::SPO2, 4)));
        QVERIFY(map.getOrCreateParam(regOxParamId(RegOxKind::RSO2_BASELINE_DELTA, 2)));
        QVERIFY(map.getOrCreateParam(regOxParamId(RegOxKind::RSO2, 2)));
        QVERIFY(!channel->getOrCreateParam(TandelConstants::SPO2_UUID));
        QCOMPARE(labelsOf(*channel),
                 QStringLiteral("rSO₂ % (sensor 2), Δbase % (sensor 2), SpO₂ % (sensor 4)"));
        QCOMPARE(channel->pods.keys(), (std::vector{RegOxConstants::POD_1_UUID, RegOxConstants::POD_2_UUID}));

        map.findParam(regOxParamId(RegOxKind::RSO2, 2))->samples = {{2000, 60}};
        QVERIFY(!channel->isEmptyIn({0, 2000}));
        QVERIFY(channel->isEmptyIn({3000, 9000}));

        channel->remove(regOxParamId(RegOxKind::RSO2, 2));
        channel->remove(RegOxConstants::SENSOR_4_UUID);
        QCOMPARE(labelsOf(*channel), QStringLiteral("Δbase % (sensor 2)"));
    }

    void bloodPressureAndTemperatureAreCombined()
    {
        ChannelDataMap map;
        map.getOrCreateChannel(CHANNEL_NIBP_UUID)->ownEvents.resize(2);
        for (const int id : {NiBPConstants::HR_UUID, NiBPConstants::MAP_UUID, NiBPConstants::DIA_UUID,
                             NiBPConstants::SYS_UUID})
            map.getOrCreateParam(id);
        map.combinePressureAndTemperature();
        QCOMPARE(map.channels.keys(), std::vector{CHANNEL_NIBP_UUID});

        map.getOrCreateChannel(CHANNEL_TEMP_UUID)->ownEvents.resize(1);
        const Parameter *temperature = map.getOrCreateParam(TemperatureConstants::TEMP_UUID);
        map.combinePressureAndTemperature();
        QCOMPARE(map.channels.keys(), std::vector{CHANNEL_NIBPTEMP_UUID});
        const Channel *combined = map.channels.find(CHANNEL_NIBPTEMP_UUID);
        QCOMPARE(combined->dataLabel, QStringLiteral("NiBP/Temp"));
        QCOMPARE(labelsOf(*combined), QStringLiteral("Temp, SYS mmHg, DIA mmHg, MAP mmHg, PR bpm"));
        QCOMPARE(combined->findParam(TemperatureConstants::TEMP_UUID), temperature);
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
        ChannelDataMap map{
            ZraParameterTable({device(9, "Urine", "mL", 0x00FF00), device(5, "Flow", "L/min", 0xFF0000)})};
        for (const quint32 key : {9, 5})
            QVERIFY(map.getOrCreateChannel(map.zraParameters.channelForKey(key).value()));

        QCOMPARE(map.channels.keys(), (std::vector{51, 50}));
        QCOMPARE(map.channels.find(50)->manufacturer, QStringLiteral("Maker"));
        QCOMPARE(map.getOrCreateParam(50'000)->label(), QStringLiteral("Flow L/min"));
        QCOMPARE(map.findParam(50'000)->color, 0xFF0000u);
        QCOMPARE(map.findParam(50'001)->label(), QStringLiteral("Urine mL"));
        QCOMPARE(map.findParam(50'001)->color, 0x00FF00u);
    }

    void aFilteredMapSharesItsParameters()
    {
        ChannelDataMap map;
        for (const int id : {CHANNEL_TANDEL_UUID, CHANNEL_REGOX_UUID, CHANNEL_ECG_UUID})
            map.getOrCreateChannel(id);
        const int rso2 = regOxParamId(RegOxKind::RSO2, 1);
        const int otherPod = regOxParamId(RegOxKind::RSO2, 3);
        for (const int id : {TandelConstants::PR_UUID, TandelConstants::SPO2_UUID, EcgConstants::HR_UUID,
                             rso2, regOxParamId(RegOxKind::PR, 2), otherPod})
            map.getOrCreateParam(id);

        const ChannelDataMap shown = map.filtered(
            [&](const Parameter &param) { return param.id == rso2 || param.id == TandelConstants::PR_UUID; });
        QCOMPARE(shown.channels.keys(), (std::vector{CHANNEL_TANDEL_UUID, CHANNEL_REGOX_UUID}));
        QCOMPARE(labelsOf(*shown.channels.find(CHANNEL_TANDEL_UUID)), QStringLiteral("PR bpm"));
        QCOMPARE(labelsOf(*shown.channels.find(CHANNEL_REGOX_UUID)),
                 QStringLiteral("rSO₂ % (sensor 1), PR (sensor 2)"));
        QCOMPARE(shown.findParam(rso2), std::as_const(map).findParam(rso2));
        QVERIFY(map.findParam(otherPod));
    }

    void gasesAreShownInPairs()
    {
        using namespace CapnographyConstants;
        ChannelDataMap map;
        Channel *channel = map.getOrCreateChannel(CHANNEL_CAPNOGRAPHY_UUID);
        for (const int id : {CAPNO_RR_UUID, FIO2_UUID, ETCO2_UUID, FICO2_UUID})
            map.getOrCreateParam(id);
        const auto groups = capnographyGroups(*channel);
        QCOMPARE(groups.size(), size_t(3));
        QCOMPARE(groups[0].lower, map.findParam(FICO2_UUID));
        QCOMPARE(groups[0].higher, map.findParam(ETCO2_UUID));
        QVERIFY(!groups[1].lower && groups[1].higher);
        QVERIFY(groups[2].lower && !groups[2].higher);
    }
};

QTEST_GUILESS_MAIN(ChannelDataMapTest)
#include "ChannelDataMapTest.moc"
